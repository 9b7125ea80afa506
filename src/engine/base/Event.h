#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>

namespace eng {

class Object;

/// What a Dispatcher delivers. A derived class adds fields, and overrides `clone()` and `className()`.
class Event {
public:
    explicit Event(std::string_view type, bool bubbles = false, bool cancelable = false, std::any data = {});
    Event(const Event&) = default;
    Event& operator=(const Event&) = default;
    virtual ~Event() = default;

    virtual std::unique_ptr<Event> clone() const;
    virtual std::string_view className() const { return "Event"; }

    /// Asks the sender to leave out what it would do next; only a cancelable event listens to that.
    void prevent() { _prevented = cancelable; }
    bool prevented() const { return _prevented; }
    /// No later listener and no ancestor hears it.
    void stop() { _stopped = true; }
    bool stopped() const { return _stopped; }

    /// The data when it is exactly a T; otherwise none.
    template <class T>
    const T* dataAs() const {
        return std::any_cast<T>(&data);
    }

    std::string type;
    bool bubbles;
    bool cancelable;
    std::any data;
    Object* target = nullptr;  ///< where it was dispatched
    Object* current = nullptr; ///< whose listeners hear it now

protected:
    /// Forgets `stop()` and `prevent()`, before the event goes out again.
    void rearm() { _stopped = _prevented = false; }

private:
    friend class Dispatcher;

    bool _prevented = false;
    bool _stopped = false;
};

/// `[Event type="t" bubbles=false cancelable=false]`
std::string toText(const Event& event);

} // namespace eng
