#pragma once

#include <QString>
#include <functional>
#include <memory>

struct Request;
struct Resp;

// The functions through which messages travel. The message pump (link/) sets them at start-up.
struct NetLink {
    std::function<void(std::shared_ptr<Request>)> send = [](auto) {};  // from any thread

    // For each reply of the clinic server: act on its status code, once its header is read, and settle the
    // request that it answers.
    std::function<void(const Resp&)> dealWithCode = [](auto&) {};
    std::function<void(const Resp&)> settle = [](auto&) {};

    // For each message: may its handlers run?
    std::function<bool(const Resp&)> release = [](auto&) { return true; };

    // Has the device not heard what its live view sent last, although there was time for that?
    std::function<bool(const QString& mac)> isOutOfEarshot = [](auto&) { return false; };
};

inline NetLink netLink;
