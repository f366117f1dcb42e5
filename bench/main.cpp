// The program bench: it counts allocations, runs the measurements and holds them against their goals.

#include <benchmark/benchmark.h>

#include <QGuiApplication>
#include <QTemporaryDir>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <new>
#include <vector>

#include "allocations.h"
#include "goals.h"
#include "platform/folders.h"
#include "platform/log.h"

// Atomic because any thread may allocate. It is zero before constructors of static objects run, so
// their allocations count too.
std::atomic<long> allocations;

// Replaces the global operator for the whole program; the default array form calls it as well.
void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// Memory from malloc has to go back through free, so both forms of delete are replaced along with
// new.
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

// A local static is built at its first use. The AddGoal objects of other source files are
// constructed before main in no fixed order, and each finds the vector ready.
static std::vector<Goal>& goals() {
    static std::vector<Goal> goals;
    return goals;
}

AddGoal::AddGoal(const Goal& goal) { goals().push_back(goal); }

namespace {

// Prints the measurements and keeps them for the table.
class Keeper : public benchmark::ConsoleReporter {
public:
    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs) {
            if (run.error_occurred) continue;
            const std::string& name = run.run_name.function_name;
            // Seconds per iteration, whatever unit the benchmark prints in. The function name
            // comes without suffixes such as the iteration count, so goals can use the plain name.
            m_values[name] = run.real_accumulated_time / static_cast<double>(run.iterations);
            for (const auto& [counter, value] : run.counters) m_values[name + ":" + counter] = value;
        }
    }

    void printRatios() {
        std::printf("\n%-64s %7s %7s\n", "", "ratio", "goal");
        for (const Goal& goal : goals()) {
            auto measured = m_values.find(goal.measured);
            auto floor = goal.floor ? m_values.find(goal.floor) : m_values.end();
            // A goal whose benchmark was filtered out or failed has no value and gets no line.
            if (measured == m_values.end() || (goal.floor && floor == m_values.end())) continue;
            double ratio = measured->second / (goal.floor ? floor->second : goal.seconds);
            std::printf("%-64s %7.2f %7.1f%s\n", goal.what, ratio, goal.most,
                        ratio > goal.most ? "  over" : "");
        }
    }

private:
    std::map<std::string, double> m_values;
};

}  // namespace

int main(int argc, char** argv) {
    // Both variables must be set before the application object, which picks its platform when
    // constructed.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    QGuiApplication application(argc, argv);
    QTemporaryDir folder;
    // Comes before the benchmarks, which ask for their folders when they run.
    Folders::setRoot(folder.path());
    setConsoleLevel(LogKind::Error);
    benchmark::Initialize(&argc, argv);
    Keeper keeper;
    benchmark::RunSpecifiedBenchmarks(&keeper);
    keeper.printRatios();
}
