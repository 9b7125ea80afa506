#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace eng {

class Tie;
class Value;
template <class T>
class Ref;
template <class T>
class Weak;

/// The base of all that is shared, owns callbacks or can be tweened. Made by `make<T>()`, held by `Ref<T>`, and freed
/// when the last reference goes.
///
/// Disposing is not deleting: `dispose()` ends what the object has at that moment, and leaves it valid and readable.
/// A plain Object serves as the owner of a group of callbacks.
class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    // Life. An override of dispose() does its own work and then calls the base.
    virtual void dispose();
    bool disposed() const { return _disposed; }
    /// For what must live by itself until its work is done. Disposing and the end of the run let go as well.
    void holdSelf(bool hold);
    /// Keeps it from being freed before the end of this turn.
    void keepForTurn();

    // Properties by name, for tweens and layouts. An unknown name gives false, or undefined.
    virtual bool setProp(std::string_view name, const Value& value);
    virtual Value getProp(std::string_view name) const;

    /// How many objects exist in the process; for tests that look for leaks.
    static std::size_t liveCount();

protected:
    /// The second phase of construction: virtual calls reach the most derived class here.
    virtual void made() {}
    /// Takes back `disposed()`, for a display object that is given a parent again.
    void revive() { _disposed = false; }

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;
    friend class Tie;
    friend class Keeper;

    /// What weak references point at; it outlives the object.
    struct WeakLink {
        Object* object;
        std::uint32_t references;
    };

    void retain() { ++_references; }
    void release() {
        if (--_references == 0)
            destroy();
    }
    void finishMaking();
    void destroy();
    bool dying() const;
    void cutLoose();
    void cutTies();
    WeakLink* weakLink();
    static void dropWeakLink(WeakLink* link);

    std::uint32_t _references = 1; ///< the first is that of make(), so a constructor may lend `this`
    bool _disposed = false;
    bool _holdsSelf = false;
    bool _keptForTurn = false;
    WeakLink* _weakLink = nullptr;
    Tie* _ties = nullptr; ///< a list of what it owns elsewhere
};

} // namespace eng

// Whoever has an object needs the references to it.
#include "engine/base/Ref.h"
