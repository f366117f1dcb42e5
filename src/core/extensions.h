#pragma once

#include <QString>
#include <vector>

// Established, and without a caller here: use isEmpty(), resize() and std::exchange() instead. Small steps
// over texts, arrays and references.

struct CommonExt {
    static bool IsNullOrEmpty(const QString& text) { return text.isEmpty(); }  // blanks are a text

    // The array with `addCount` default values added at its end.
    template <class T>
    static std::vector<T> ArrayExpand(std::vector<T> srcArr, qsizetype addCount) {
        if (addCount > 0) srcArr.resize(srcArr.size() + static_cast<size_t>(addCount));
        return srcArr;
    }
};

struct DisposeExt {
    // Releases and clears in one step: view = DisposeExt::TryDispose(view);
    template <class Reference>
    static Reference TryDispose(const Reference& value) {
        if constexpr (requires { value->Dispose(); })
            if (value) value->Dispose();
        return {};
    }
};
