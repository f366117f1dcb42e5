#include "core/records/record.h"

#include <algorithm>

RecordType::RecordType(const char* name, const RecordType* base, std::vector<Field> own,
                       std::span<const WireMove> moves, Make make)
    : m_name(name), m_make(make) {
    if (base) m_fields = base->m_fields;
    m_fields.insert(m_fields.end(), own.begin(), own.end());
    std::ranges::copy_if(m_fields, std::back_inserter(m_wire), &Field::sent);

    auto place = [this](const char* field) {
        return std::ranges::find_if(m_wire, [&](const Field& f) { return !qstrcmp(f.name, field); });
    };
    for (const WireMove& move : moves) {
        auto from = place(move.field);
        Q_ASSERT(from != m_wire.end());
        Field moved = *from;
        m_wire.erase(from);
        auto after = *move.after ? place(move.after) + 1 : m_wire.begin();
        m_wire.insert(after, moved);
    }
    m_hasSecret = std::ranges::any_of(m_fields, [](const Field& f) {
        const ValueType& held = f.type.list ? f.type.list->element : f.type;
        return f.secret || (held.record && held.record()->hasSecret());
    });
}

const Field* RecordType::field(QStringView name, Qt::CaseSensitivity letterCase) const {
    for (const Field& field : m_fields) {
        if (name.compare(QLatin1StringView(field.name), letterCase) == 0) return &field;
    }
    return nullptr;
}
