#pragma once

#include <gtest/gtest.h>
#include <linux/filter.h>
#include <sys/socket.h>

#include <QTcpSocket>

// Nothing reaches a deaf socket, and the other side isn't told.
inline void setDeaf(const QTcpSocket& socket, bool isDeaf) {
    sock_filter nothing{BPF_RET | BPF_K, 0, 0, 0};
    sock_fprog filter{1, &nothing};
    ASSERT_EQ(setsockopt(static_cast<int>(socket.socketDescriptor()), SOL_SOCKET,
                         isDeaf ? SO_ATTACH_FILTER : SO_DETACH_FILTER, &filter, sizeof filter),
              0);
}
