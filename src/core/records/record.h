#pragma once

#include <QList>
#include <QString>
#include <memory>
#include <span>
#include <tuple>
#include <vector>

#include "core/records/foreach.h"

// Records declare their fields once. The bytes on the wire, the JSON, the columns of a row and the log line
// all come from that one list, through a table made at run time for each record type.
//
//     RECORD(REQ_cmd_login_req, TcpRequest,
//            (String32, Account), (Secret, SzPassword), (String32, DeviceInf));
//
// declares a struct with those members after the base's. With members beyond the fields, write the struct
// and put FIELDS(Name, Base, groups...) first in it. A group is a type and the fields that have it:
//
//     a number, bool, QString     itself
//     Int32, SInt32, String32...  the same, by the names of the wire formats
//     Secret                      a text that no log and no cache may show
//     Unsent<T>                   a T that isn't part of the bytes on the wire
//     another record, QList<T>    nested in JSON; on the wire a list runs to the end of the body
//     Counted<QList<T>>           a list whose length travels in front of it
//
// Fields travel in the order of their declaration, unless the struct says which ones move:
//     static constexpr WireMove wireMoves[] = {{"npicsize", "stepspan"}};  // npicsize follows stepspan

using Int16 = quint16;
using SInt16 = qint16;
using Int32 = quint32;
using SInt32 = qint32;
using UInt64 = quint64;
using SInt64 = qint64;
using Float = float;
using String32 = QString;
struct Secret;
template <class T>
struct Unsent;
template <class T>
struct Counted;

struct WireMove {
    const char* field;
    const char* after;  // empty: to the front
};

class RecordType;

struct Record {
    virtual ~Record() = default;
    virtual const RecordType& recordType() const = 0;
    static const RecordType* staticType() { return nullptr; }
};

enum class ValueKind : quint8 {
    Bool,
    Int16,
    SInt16,
    Int32,
    SInt32,
    Int64,
    SInt64,
    Float,
    Double,
    Text,
    Record,  // not plain, nor is what follows
    List,
};

struct ListAccess;

// What a field or an element of a list holds.
struct ValueType {
    ValueKind kind;
    const RecordType* (*record)() = nullptr;
    const ListAccess* list = nullptr;

    bool isPlain() const { return kind < ValueKind::Record; }
};

// Calls the function with a plain value, as the number, bool or text that it is.
template <class Function>
auto visitPlain(ValueKind kind, void* value, Function function) {
    switch (kind) {
        case ValueKind::Bool: return function(*static_cast<bool*>(value));
        case ValueKind::Int16: return function(*static_cast<quint16*>(value));
        case ValueKind::SInt16: return function(*static_cast<qint16*>(value));
        case ValueKind::Int32: return function(*static_cast<quint32*>(value));
        case ValueKind::SInt32: return function(*static_cast<qint32*>(value));
        case ValueKind::Int64: return function(*static_cast<quint64*>(value));
        case ValueKind::SInt64: return function(*static_cast<qint64*>(value));
        case ValueKind::Float: return function(*static_cast<float*>(value));
        case ValueKind::Double: return function(*static_cast<double*>(value));
        case ValueKind::Text: return function(*static_cast<QString*>(value));
        case ValueKind::Record:
        case ValueKind::List: break;
    }
    Q_UNREACHABLE();
}
template <class Function>
auto visitPlain(ValueKind kind, const void* value, Function function) {
    return visitPlain(kind, const_cast<void*>(value), [&](const auto& plain) { return function(plain); });
}

struct ListAccess {
    ValueType element;
    qsizetype (*size)(const void* list);
    const void* (*at)(const void* list, qsizetype index);
    void* (*append)(void* list);
    void (*removeLast)(void* list);
    void (*clear)(void* list);
    void (*take)(void* list, void* other);  // appends the other's elements and leaves it empty
};

struct Field {
    const char* name;
    ValueType type;
    quint32 offset;  // from the Record
    bool secret;
    bool sent;
    bool counted;

    const void* in(const Record& record) const { return reinterpret_cast<const char*>(&record) + offset; }
    void* in(Record& record) const { return reinterpret_cast<char*>(&record) + offset; }
};

class RecordType {
public:
    using Make = std::unique_ptr<Record> (*)();

    RecordType(const char* name, const RecordType* base, std::vector<Field> own,
               std::span<const WireMove> moves, Make make);

    const char* name() const { return m_name; }
    const std::vector<Field>& fields() const { return m_fields; }  // as declared, the base's first
    const std::vector<Field>& wire() const { return m_wire; }      // as they travel
    const Field* field(QStringView name, Qt::CaseSensitivity letterCase = Qt::CaseInsensitive) const;
    bool hasSecret() const { return m_hasSecret; }  // itself or in a record that it holds
    std::unique_ptr<Record> make() const { return m_make ? m_make() : nullptr; }

private:
    const char* m_name;
    std::vector<Field> m_fields;
    std::vector<Field> m_wire;
    Make m_make;
    bool m_hasSecret = false;
};

namespace detail {

template <class T>
struct FieldOf {
    using Type = T;
    static constexpr bool secret = false, sent = true, counted = false;
};
template <>
struct FieldOf<Secret> : FieldOf<QString> {
    static constexpr bool secret = true;
};
template <class T>
struct FieldOf<Unsent<T>> : FieldOf<T> {
    static constexpr bool sent = false;
};
template <class T>
struct FieldOf<Counted<T>> : FieldOf<T> {
    static constexpr bool counted = true;
};

template <class T>
constexpr ValueType valueType();

template <class T>
constexpr ListAccess listAccess = {
    valueType<T>(),
    [](const void* list) { return static_cast<const QList<T>*>(list)->size(); },
    [](const void* list, qsizetype i) -> const void* { return &static_cast<const QList<T>*>(list)->at(i); },
    [](void* list) -> void* { return &static_cast<QList<T>*>(list)->emplaceBack(); },
    [](void* list) { static_cast<QList<T>*>(list)->removeLast(); },
    [](void* list) { static_cast<QList<T>*>(list)->clear(); },
    [](void* list, void* other) {
        *static_cast<QList<T>*>(list) += std::exchange(*static_cast<QList<T>*>(other), {});
    },
};

template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<QList<T>> : std::true_type {
    using Element = T;
};

template <class T>
constexpr ValueType valueType() {
    if constexpr (std::is_same_v<T, bool>)
        return {ValueKind::Bool};
    else if constexpr (std::is_same_v<T, quint16>)
        return {ValueKind::Int16};
    else if constexpr (std::is_same_v<T, qint16>)
        return {ValueKind::SInt16};
    else if constexpr (std::is_same_v<T, quint32>)
        return {ValueKind::Int32};
    else if constexpr (std::is_same_v<T, qint32>)
        return {ValueKind::SInt32};
    else if constexpr (std::is_same_v<T, quint64>)
        return {ValueKind::Int64};
    else if constexpr (std::is_same_v<T, qint64>)
        return {ValueKind::SInt64};
    else if constexpr (std::is_same_v<T, float>)
        return {ValueKind::Float};
    else if constexpr (std::is_same_v<T, double>)
        return {ValueKind::Double};
    else if constexpr (std::is_same_v<T, QString>)
        return {ValueKind::Text};
    else if constexpr (IsList<T>::value)
        return {ValueKind::List, nullptr, &listAccess<typename IsList<T>::Element>};
    else {
        static_assert(std::is_base_of_v<Record, T>, "no record field can have this type");
        return {ValueKind::Record, &T::staticType};
    }
}

template <class Group>
constexpr Field field(const char* name, quint32 offset) {
    using Of = FieldOf<Group>;
    return {name, valueType<typename Of::Type>(), offset, Of::secret, Of::sent, Of::counted};
}

template <class T>
std::span<const WireMove> wireMoves() {
    if constexpr (requires { T::wireMoves; }) return T::wireMoves;
    return {};
}

template <class T>
constexpr RecordType::Make makeOf() {
    if constexpr (std::is_default_constructible_v<T>) return [] { return std::unique_ptr<Record>(new T); };
    return nullptr;
}

}  // namespace detail

#define FIELDS(Name, Base, ...)                                                                              \
    FOR_EACH_GROUP(RECORD_MEMBER, __VA_ARGS__)                                                               \
    static const RecordType* staticType() {                                                                  \
        using Self [[maybe_unused]] = Name;                                                                  \
        static const RecordType type(#Name, Base::staticType(), {FOR_EACH_GROUP(RECORD_FIELD, __VA_ARGS__)}, \
                                     detail::wireMoves<Name>(), detail::makeOf<Name>());                     \
        return &type;                                                                                        \
    }                                                                                                        \
    const RecordType& recordType() const override { return *staticType(); }                                  \
    /* Sets the fields of this declaration, all of them, in their order. */                                  \
    template <class... Values>                                                                               \
    void set(Values&&... values) {                                                                           \
        std::tie(FOR_EACH_GROUP(RECORD_NAME, __VA_ARGS__) std::ignore) =                                     \
            std::forward_as_tuple(std::forward<Values>(values)..., 0);                                       \
    }

#define RECORD(Name, Base, ...)                       \
    struct Name : Base {                              \
        FIELDS(Name, Base __VA_OPT__(, ) __VA_ARGS__) \
    }

#define RECORD_MEMBER(Group, name) typename detail::FieldOf<Group>::Type name{};
#define RECORD_FIELD(Group, name) detail::field<Group>(#name, offsetof(Self, name)),
#define RECORD_NAME(Group, name) name,
