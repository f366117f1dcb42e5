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

    // A new connection answers anew, from the first page on.
    void dropPages() { m_pages.clear(); }

private:
    void addPages(int protocol, Record* model);

    std::unordered_map<int, std::vector<std::unique_ptr<Record>>> m_pages;  // by what completes them
};
