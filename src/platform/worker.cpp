#include "platform/worker.h"

#include <QCoreApplication>
#include <QThreadPool>

void runOnWorker(std::function<void()> work) { QThreadPool::globalInstance()->start(std::move(work)); }

// Never destroyed, for what is still waiting when the process ends.
static std::stop_source& endOfWork = *new std::stop_source;

static QThreadPool& waitingThreads() {
    static QThreadPool& threads = *[] {
        auto* pool = new QThreadPool;
        pool->setMaxThreadCount(64);
        qAddPostRoutine([] {
            endOfWork.request_stop();
            waitingThreads().waitForDone(500);  // what hears of the end needs far less
        });
        return pool;
    }();
    return threads;
}

void runWaitingWork(std::function<void()> work) { waitingThreads().start(std::move(work)); }

std::stop_token applicationEnd() { return endOfWork.get_token(); }
