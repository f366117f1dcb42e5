#pragma once

#include <optional>
#include <unordered_map>

#include "core/singleton.h"
#include "net/resp.h"

// Decodes the bodies that arrive and dispatches what they say. The pages of a list wait for the message that
// completes it, which then has all their items.
class ProtoManager : public VQSingleton<ProtoManager> {
public:
    // Nothing for the server's sign of life and for what no table knows. Pages come without their model.
    std::optional<Resp> TryDeserialize(const QByteArray& body);

    // For a new connection: the server answers anew, from the first page on.
    void dropServerPages();

private:
    struct Page {
        std::unique_ptr<Record> model;
        bool isLocal;
        quint16 index;
    };
    void addPages(const Resp& last, Record* model);

    std::unordered_map<int, std::vector<Page>> m_pages;  // by the protocol of the message that completes them
};
