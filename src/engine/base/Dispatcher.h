#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handler.h"
#include "engine/base/Object.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

/// Names one listener. Later listeners have greater tokens; 0 names none.
using Token = std::uint64_t;

/// Sends events to listeners, at once: highest priority first, then in the order of adding. The receivers are fixed
/// when a delivery starts; only one whose owner was disposed meanwhile is skipped. It holds no listener's owner.
///
/// A handler takes nothing, `Event&`, or a class derived from it (`TouchEvent&`; it then hears only such events).
class Dispatcher : public Object {
public:
    Dispatcher();
    ~Dispatcher() override;
    void dispose() override;

    // Listening. The same type, object and method a second time change nothing; each function is a new listener.
    template <class O, class M, class C>
    void on(std::string_view type, const O& object, M C::*method, int priority = 0) {
        C* receiver = &*object;
        addEntry(type, &*object, methodHandler(receiver, method), MethodId(method), priority);
    }
    Token on(std::string_view type, Object* owner, Handler handler, int priority = 0);

    // Ending that.
    template <class O, class M, class C>
    void off(std::string_view type, const O& object, M C::*method) {
        removeMethod(type, &*object, MethodId(method));
    }
    void off(Token token);
    void offAll(std::string_view type);
    void offAll();
    bool has(std::string_view type) const;

    // Sending. False when a cancelable event was prevented.
    bool dispatch(Event& event);
    bool dispatch(Event&& event) { return dispatch(event); }
    /// A plain event that does not bubble; it costs next to nothing when nobody listens.
    void emit(std::string_view type, std::any data = {});

    // For who walks a chain of its own (touches, frames): no bubbling, and `event.target` stays as it is.
    void deliver(Event& event);
    void deliverTo(Token listener, Event& event);
    /// The token of the latest listener on any dispatcher.
    static Token newestToken();

protected:
    /// Where a bubbling event goes next.
    virtual Dispatcher* bubbleParent() const { return nullptr; }
    // Told after the change, whatever caused it; not when the dispatcher itself is freed.
    virtual void listenerAdded(std::string_view /*type*/, Token) {}
    virtual void listenerRemoved(std::string_view /*type*/, Token) {}

private:
    class ListenerEntry;
    struct ListenerList;

    Token addEntry(std::string_view type, Object* owner, Handler handler, MethodId method, int priority);
    void removeMethod(std::string_view type, const Object* owner, MethodId method);
    ListenerList* listenersOf(std::string_view type) const;
    void removeEntry(ListenerEntry& listener);
    void deliverUpward(Event& event);

    std::vector<std::unique_ptr<ListenerList>> _listenerLists; ///< one for each type that was ever listened to
};

} // namespace eng
