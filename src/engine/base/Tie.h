#pragma once

namespace eng {

class Object;

/// The base of whatever an object can own elsewhere: a timer, a listener, a tween, a request. It is told when its
/// owner is disposed or freed, and does not keep the owner alive.
///
/// A tie that keeps functions of the game unties in its own destructor, before they go: what they captured may be the
/// last reference to the owner.
class Tie {
public:
    Tie() = default;
    Tie(const Tie&) = delete;
    Tie& operator=(const Tie&) = delete;

    /// Replaces the owner; none only unties.
    void tieTo(Object* owner);
    /// None when it never had one, or no longer has.
    Object* tiedTo() const { return _owner; }

protected:
    ~Tie() { untie(); }
    /// Called once, already untied. It may destroy the tie, and must not call the game back.
    virtual void ownerGone() = 0;

private:
    friend class Object;

    void untie();

    Object* _owner = nullptr;
    Tie* _previous = nullptr;
    Tie* _next = nullptr;
};

} // namespace eng
