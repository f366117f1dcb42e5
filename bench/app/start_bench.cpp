// The start to the login screen, against the least that a window costs.

#include <benchmark/benchmark.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFile>
#include <algorithm>

#include "goals.h"
#include "platform/folders.h"
#include "platform/text.h"

namespace {

// A program beside this one, and what its runs took from start to end.
class TimedProgram {
public:
    // Looks for the program in the directory of this one. Its path is the first word, as argv[0]
    // has to be, and the arguments follow, all in the encoding of file names.
    TimedProgram(const QString& name, const QStringList& arguments = {})
        : m_words{QFile::encodeName(QCoreApplication::applicationDirPath() + u'/' + name)} {
        for (const QString& argument : arguments) m_words += QFile::encodeName(argument);
    }

    bool run() {
        // These pointers lead into the bytes of m_words, which must stay unchanged until the
        // spawn. The null pointer marks the end of the list.
        std::vector<char*> argv;
        for (QByteArray& word : m_words) argv.push_back(word.data());
        argv.push_back(nullptr);

        QElapsedTimer timer;
        timer.start();
        pid_t child;
        // Stays -1 if the spawn fails, so that counts as a failed run, like an exit code other
        // than 0.
        int status = -1;
        if (posix_spawn(&child, argv[0], nullptr, nullptr, argv.data(), environ) == 0)
            wait4(child, &status, 0, &m_usage);
        m_seconds.push_back(static_cast<double>(timer.nsecsElapsed()) / 1e9);
        return status == 0;
    }

    double medianSeconds() {
        // Sorts in place, so the order of the runs is lost. There must have been a run: with 15 of
        // them, index 7 is the middle one.
        std::ranges::sort(m_seconds);
        return m_seconds[m_seconds.size() / 2];
    }

    // Linux counts ru_maxrss in units of 1024 bytes. Each run overwrites m_usage, so this speaks
    // of the last one.
    double mostMemory() const { return static_cast<double>(m_usage.ru_maxrss) * 1024; }

private:
    QList<QByteArray> m_words;
    std::vector<double> m_seconds;
    rusage m_usage = {};
};

// In turns, so that both meet the same load.
void start(benchmark::State& state) {
    QString script = Folders::temporary() + u"/quit.drive"_s;
    writeWhole(script, "wait Canvas/AccountPanel\nquit\n");  // a script begins behind the first drawn frame
    TimedProgram application(u"drive"_s, {u"--data"_s, Folders::temporary() + u"/tablet"_s, script});
    TimedProgram window(u"empty-window"_s);
    for (auto _ : state)
        if (!application.run() || !window.run()) return state.SkipWithError("a program failed");
    state.counters["application"] = application.medianSeconds();
    state.counters["window"] = window.medianSeconds();
    state.counters["applicationMemory"] = application.mostMemory();
    state.counters["windowMemory"] = window.mostMemory();
}
BENCHMARK(start)->Iterations(15)->Unit(benchmark::kMillisecond)->UseRealTime();

// If the empty window takes 0.5 s, the application may take 0.8 s.
AddGoal time({"start to the first screen, against an empty window", "start:application", "start:window", 0,
              1.6});
AddGoal memory({"its memory", "start:applicationMemory", "start:windowMemory", 0, 2});

}  // namespace
