#pragma once

#include "engine/base/Object.h"

#include <functional>
#include <type_traits>
#include <utility>

namespace eng {

template <class T, class... Args>
Ref<T> make(Args&&... args);

/// A counted reference. It converts to and from `T*`, and so compares like a pointer.
/// It can be a member, be copied and be destroyed where T is only declared.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* pointer) : Ref(pointer, const_cast<std::remove_const_t<T>*>(pointer)) {}
    Ref(const Ref& other) : Ref(other._pointer, other._object) {}
    Ref(Ref&& other) noexcept { swap(other); }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other._pointer, other._object) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Weak<U>& other) : Ref(other.get(), other.object()) {}
    ~Ref() {
        if (_object)
            _object->release();
    }

    Ref& operator=(Ref other) noexcept {
        swap(other);
        return *this;
    }
    void reset() { *this = nullptr; }
    void swap(Ref& other) noexcept {
        std::swap(_pointer, other._pointer);
        std::swap(_object, other._object);
    }

    T* get() const { return _pointer; }
    T* operator->() const { return _pointer; }
    T& operator*() const { return *_pointer; }
    operator T*() const { return _pointer; }
    /// The same object as a U; none when it is no U.
    template <class U>
    U* as() const {
        return dynamic_cast<U*>(_pointer);
    }

private:
    template <class U>
    friend class Ref;
    template <class U>
    friend class Weak;
    template <class U, class... Args>
    friend Ref<U> make(Args&&... args);

    Ref(T* pointer, Object* object) : _pointer(pointer), _object(object) {
        if (object)
            object->retain();
    }
    static Ref adopt(T* fresh) {
        Ref result;
        result._pointer = fresh;
        result._object = fresh;
        result._object->finishMaking();
        return result;
    }

    T* _pointer = nullptr;
    Object* _object = nullptr;
};

/// A reference that keeps nothing alive: it reads as none once the object is freed (not when it is only disposed).
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* pointer) : Weak(pointer, const_cast<std::remove_const_t<T>*>(pointer)) {}
    Weak(const Weak& other) : Weak(other.get(), other.object()) {}
    Weak(Weak&& other) noexcept { swap(other); }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Weak(const Ref<U>& other) : Weak(other._pointer, other._object) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Weak(const Weak<U>& other) : Weak(other.get(), other.object()) {}
    ~Weak() {
        if (_weakLink)
            Object::dropWeakLink(_weakLink);
    }

    Weak& operator=(Weak other) noexcept {
        swap(other);
        return *this;
    }
    void reset() { *this = nullptr; }
    void swap(Weak& other) noexcept {
        std::swap(_pointer, other._pointer);
        std::swap(_weakLink, other._weakLink);
    }

    T* get() const { return object() ? _pointer : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    operator T*() const { return get(); }
    Ref<T> lock() const { return *this; }

private:
    template <class U>
    friend class Ref;
    template <class U>
    friend class Weak;

    Weak(T* pointer, Object* object) : _pointer(pointer), _weakLink(object ? object->weakLink() : nullptr) {}
    Object* object() const { return _weakLink ? _weakLink->object : nullptr; }

    T* _pointer = nullptr;
    Object::WeakLink* _weakLink = nullptr;
};

/// The only way to create an Object: constructs it, then calls its `made()`. An exception from there disposes the
/// object and passes on.
template <class T, class... Args>
Ref<T> make(Args&&... args) {
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

/// Disposes the object, if there is one, and forgets it. The reference is empty before the disposal begins.
template <class T>
void discard(Ref<T>& reference) {
    if (const Ref<T> gone = std::exchange(reference, nullptr))
        gone->dispose();
}

} // namespace eng

template <class T>
struct std::hash<eng::Ref<T>> {
    std::size_t operator()(const eng::Ref<T>& ref) const { return std::hash<T*>()(ref.get()); }
};
