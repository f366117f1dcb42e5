#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <QCoreApplication>
#include <QFile>

#include "goals.h"
#include "platform/folders.h"
#include "platform/text.h"

namespace {

// A program from its start to its end, with the memory that it took at the most.
void runProgram(benchmark::State& state, const QString& name, const QStringList& arguments) {
    QList<QByteArray> words = {QFile::encodeName(QCoreApplication::applicationDirPath() + u'/' + name)};
    for (const QString& argument : arguments) words += QFile::encodeName(argument);
    std::vector<char*> argv;
    for (QByteArray& word : words) argv.push_back(word.data());
    argv.push_back(nullptr);

    for (auto _ : state) {
        pid_t child;
        int status = -1;
        rusage usage = {};
        if (posix_spawn(&child, argv[0], nullptr, nullptr, argv.data(), environ) == 0)
            wait4(child, &status, 0, &usage);
        if (status != 0) state.SkipWithError("the program failed");
        state.counters["memory"] = static_cast<double>(usage.ru_maxrss) * 1024;
    }
}

void startApplication(benchmark::State& state) {
    QString script = Folders::temporary() + u"/quit.drive"_s;
    writeWhole(script, "wait Canvas/AccountPanel\nframes 1\nquit\n");
    runProgram(state, u"drive"_s, {u"--data"_s, Folders::temporary() + u"/tablet"_s, script});
}
BENCHMARK(startApplication)->Iterations(10)->Unit(benchmark::kMillisecond)->UseRealTime();

void startEmptyWindow(benchmark::State& state) { runProgram(state, u"empty-window"_s, {}); }
BENCHMARK(startEmptyWindow)->Iterations(10)->Unit(benchmark::kMillisecond)->UseRealTime();

AddGoal time({"start to the first screen, against an empty window", "startApplication", "startEmptyWindow", 0,
              2});
AddGoal memory({"its memory", "startApplication:memory", "startEmptyWindow:memory", 0, 2});

}  // namespace
