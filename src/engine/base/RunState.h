#pragma once

#include "engine/base/Object.h"

#include <type_traits>

namespace eng {

/// Has `destroy` called when the run ends; the latest first.
void destroyWithRun(void (*destroy)());

/// The place of one class's instance; use `runState<T>()`. A class with a private constructor befriends it.
template <class T>
class RunSlot {
public:
    static T* existing() { return _instance; }
    static T& create() {
        if constexpr (std::is_base_of_v<Object, T>)
            _instance = *(_holder = new Ref<T>(make<T>()));
        else
            _instance = new T();
        destroyWithRun(&destroy);
        return *_instance;
    }

private:
    static void destroy() {
        T* instance = std::exchange(_instance, nullptr);
        if constexpr (std::is_base_of_v<Object, T>)
            delete std::exchange(_holder, nullptr);
        else
            delete instance;
    }

    static inline T* _instance = nullptr;
    static inline Ref<T>* _holder = nullptr;
};

/// The one T of the current run: made at first use (an Object by `make`), destroyed when the run ends, in the
/// reverse order of making. Its constructor and `made()` must not ask for it again.
template <class T>
T& runState() {
    T* instance = RunSlot<T>::existing();
    return instance ? *instance : RunSlot<T>::create();
}

/// None when nobody has asked for it yet, or when it is gone already: the form for destructors.
template <class T>
T* runStateIfMade() {
    return RunSlot<T>::existing();
}

} // namespace eng
