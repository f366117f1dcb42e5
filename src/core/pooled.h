#pragma once

#include <memory>

#include "core/containers.h"

// A record from the pool of its type. It goes back, reset by its Dispose, when nobody holds it any more.
template <class T>
std::shared_ptr<T> pooled() {
    static auto& pool = *new VQThreadSafePool<T>(5, 5);
    return {pool.Get(), [](T* record) { pool.Put(&record->Dispose()); }};
}
