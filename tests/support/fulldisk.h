#pragma once

#include <sys/resource.h>

#include <QScopeGuard>
#include <csignal>

// Calls the function while files can be made, but no byte can be written to them.
inline auto onFullDisk(auto function) {
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit none = {0, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &none);
    QScopeGuard restore([&] { setrlimit(RLIMIT_FSIZE, &before); });
    return function();
}
