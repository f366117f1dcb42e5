#pragma once

// What a measurement is held against: another one of the same run, or a time. They are printed as a table of
// ratios at the end. Declare one beside the benchmarks it speaks of.
struct Goal {
    const char* what;
    const char* measured;         // names of benchmarks, "NAME:COUNTER" for a counter of theirs
    const char* floor = nullptr;  // the other one...
    double seconds = 0;           // ...or the time
    double most;                  // the ratio that is still good
};

struct AddGoal {
    explicit AddGoal(const Goal& goal);
};
