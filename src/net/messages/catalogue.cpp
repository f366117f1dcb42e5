/*
 * Gathers the message tables of all subjects into one and indexes it by protocol number and by
 * request class.
 */
#include "net/messages/catalogue.h"

#include <QHash>

namespace {

struct Table {
    std::vector<const MessageType*> all;
    QHash<int, const MessageType*> byProtocol;
    QHash<const RecordType*, const MessageType*> byRequest;

    // Runs at the first use of table(), so the built-in messages stand before those that
    // addMessageTypes brings.
    Table() {
        for (auto types :
             {accountMessages(), patientMessages(), planMessages(), trainingMessages(), examinationMessages(),
              trendMessages(), checkTemplateMessages(), deviceLinkMessages()})
            add(types);
    }

    void add(std::span<const MessageType> types) {
        for (const MessageType& type : types) {
            // Keeps the row's address, so the rows must live as long as the program.
            all.push_back(&type);
            byProtocol.insert(type.protocol, &type);
            if (type.kind == MessageKind::Request) byRequest.insert(type.record(), &type);
        }
    }
};

Table& table() {
    static Table table;
    return table;
}

}  // namespace

// QHash gives a null pointer for a number it doesn't know.
const MessageType* messageType(int protocol) { return table().byProtocol.value(protocol); }
const MessageType* messageType(const RecordType& request) { return table().byRequest.value(&request); }
const std::vector<const MessageType*>& messageTypes() { return table().all; }
void addMessageTypes(std::span<const MessageType> types) { table().add(types); }
