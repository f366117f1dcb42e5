#pragma once

#include "platform/frames.h"
#include "platform/owner.h"

// Managers that exist once, from their first use on and until the process ends: none is ever destroyed, so
// that they may use each other at any time.
template <class T>
class VQSingleton : public Owner {
public:
    static T& Instance() {
        static T& instance = *new T;
        return instance;
    }

    virtual void Dispose() {}
};

// With an initialiser, which is called when the application starts.
template <class T>
class TSingleton : public VQSingleton<T> {
public:
    virtual void Init() {}
};

// With work on every frame.
template <class T>
class VSingleton : public VQSingleton<T> {
protected:
    VSingleton() { Frames::instance().add({this, &VSingleton::Update}); }
    virtual void Update(double seconds) = 0;
};
