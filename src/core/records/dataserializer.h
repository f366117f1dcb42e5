#pragma once

#include <stdexcept>

#include "core/records/record.h"

// Records as XML, and the enciphered file that holds the saved logins.

// A saved login of the operator.
RECORD(LoginInfo, Record, (bool, isRememberPassword), (QString, account), (Secret, password));

// XML that isn't a list of the expected records.
struct DocumentError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Lists of records as XML, in files that are enciphered with the setting savedLoginsKey. Tablets in the field
// have such files, so the format has to stay.
struct DataSerializer {
    template <class T>
    static QString SerializeObject(const QList<T>& records) {
        return toXml(&records, detail::listAccess<T>);
    }
    template <class T>
    static QList<T> DeSerializeObject(const QString& text) {  // throws a DocumentError
        QList<T> records;
        fromXml(&records, detail::listAccess<T>, text);
        return records;
    }

    // A file that can't be read or written throws a std::runtime_error, a damaged one a CipherError.
    static void CreateXML(const QString& fileName, const QString& dataString);
    static QString LoadXML(const QString& fileName);

    static QString Encrypt(const QString& text);
    static QString Decrypt(const QString& text);

private:
    static QString toXml(const void* list, const ListAccess& access);
    static void fromXml(void* list, const ListAccess& access, const QString& text);
};
