#include "platform/worker.h"

#include <QThreadPool>

void runOnWorker(std::function<void()> work) { QThreadPool::globalInstance()->start(std::move(work)); }
