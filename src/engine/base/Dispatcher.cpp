#include "engine/base/Dispatcher.h"

#include "engine/base/Error.h"
#include "engine/base/Tie.h"

#include <algorithm>

namespace eng {
namespace {

/// It counts on from run to run, so that an old token never names a new listener.
Token lastToken = 0;

/// The copy of a list that a delivery walks while its handlers change the original. All copies of one kind lie on one
/// stack, as their deliveries nest, so making one allocates nothing.
template <class T>
class Snapshot {
public:
    Snapshot() : _begin(stack().size()), _end(_begin) {}
    Snapshot(const Snapshot&) = delete;
    ~Snapshot() {
        while (stack().size() > _begin) {
            const Ref<T> last = std::move(stack().back()); // freed only when the stack is in order again
            stack().pop_back();
        }
    }

    void add(T* item) {
        stack().emplace_back(item);
        ++_end;
    }
    std::size_t size() const { return _end - _begin; }
    T& operator[](std::size_t index) const { return *stack()[_begin + index]; }

private:
    static std::vector<Ref<T>>& stack() {
        static auto& stack = *new std::vector<Ref<T>>();
        return stack;
    }

    std::size_t _begin;
    std::size_t _end;
};

} // namespace

struct Dispatcher::ListenerList {
    std::string type;
    std::vector<Ref<ListenerEntry>> listeners; ///< in the order of delivery
};

/// It stays tied to its owner after it was removed, because a delivery that is under way must still learn of the
/// owner's end.
class Dispatcher::ListenerEntry : public Object, public Tie {
public:
    ListenerEntry(Dispatcher* dispatcher, ListenerList* list, Handler handler, MethodId method, int priority)
        : dispatcher(dispatcher), list(list), method(method), priority(priority), _handler(std::move(handler)) {}

    void hear(Event& event, Dispatcher* current) {
        if (_orphaned)
            return;
        const Ref<Object> owner = tiedTo();
        event.current = current;
        guarded([&] { _handler(event); });
    }
    bool is(const Object* owner, MethodId other) const { return tiedTo() == owner && method == other; }

    Dispatcher* dispatcher; ///< none once it is removed
    ListenerList* const list;
    const Token token = ++lastToken;
    const MethodId method;
    const int priority;

private:
    void ownerGone() override {
        _orphaned = true;
        if (dispatcher)
            dispatcher->removeEntry(*this);
    }

    Handler _handler;
    bool _orphaned = false;
};

Dispatcher::Dispatcher() = default;

Dispatcher::~Dispatcher() {
    // First all of them: what one handler captured may be the owner of the next.
    for (const auto& list : _listenerLists)
        for (ListenerEntry* listener : list->listeners)
            listener->dispatcher = nullptr;
}

void Dispatcher::dispose() {
    keepForTurn();
    offAll();
    Object::dispose();
}

Token Dispatcher::on(std::string_view type, Object* owner, Handler handler, int priority) {
    return addEntry(type, owner, std::move(handler), MethodId(), priority);
}

Token Dispatcher::addEntry(std::string_view type, Object* owner, Handler handler, MethodId method, int priority) {
    ListenerList* found = listenersOf(type);
    if (!found)
        found = _listenerLists.emplace_back(std::make_unique<ListenerList>(ListenerList{std::string(type)})).get();
    auto& listeners = found->listeners;
    if (method != MethodId())
        for (const ListenerEntry* listener : listeners)
            if (listener->is(owner, method))
                return listener->token;

    const auto listener = make<ListenerEntry>(this, found, std::move(handler), method, priority);
    listener->tieTo(owner);
    const auto comesBefore = [&](const Ref<ListenerEntry>& other) { return other->priority >= priority; };
    listeners.insert(std::partition_point(listeners.begin(), listeners.end(), comesBefore), listener);
    listenerAdded(found->type, listener->token);
    return listener->token;
}

void Dispatcher::removeMethod(std::string_view type, const Object* owner, MethodId method) {
    if (ListenerList* found = listenersOf(type))
        for (ListenerEntry* listener : found->listeners)
            if (listener->is(owner, method))
                return removeEntry(*listener);
}

void Dispatcher::off(Token token) {
    for (const auto& list : _listenerLists)
        for (ListenerEntry* listener : list->listeners)
            if (listener->token == token)
                return removeEntry(*listener);
}

void Dispatcher::offAll(std::string_view type) {
    const Ref<Dispatcher> self = this; // a handler may hold the last reference
    if (ListenerList* found = listenersOf(type))
        while (!found->listeners.empty())
            removeEntry(*found->listeners.back());
}

void Dispatcher::offAll() {
    const Ref<Dispatcher> self = this;
    for (std::size_t i = 0; i < _listenerLists.size(); ++i)
        while (!_listenerLists[i]->listeners.empty())
            removeEntry(*_listenerLists[i]->listeners.back());
}

void Dispatcher::removeEntry(ListenerEntry& listener) {
    const Ref<ListenerEntry> held = &listener; // what it captured goes last, when all is in order
    listener.dispatcher = nullptr;
    auto& listeners = listener.list->listeners;
    listeners.erase(std::find(listeners.rbegin(), listeners.rend(), &listener).base() - 1);
    listenerRemoved(listener.list->type, listener.token);
}

Dispatcher::ListenerList* Dispatcher::listenersOf(std::string_view type) const {
    for (const auto& list : _listenerLists)
        if (list->type == type)
            return list.get();
    return nullptr;
}

bool Dispatcher::has(std::string_view type) const {
    const ListenerList* found = listenersOf(type);
    return found && !found->listeners.empty();
}

bool Dispatcher::dispatch(Event& event) {
    const Ref<Dispatcher> self = this;
    event.target = this;
    event.rearm();
    if (event.bubbles)
        deliverUpward(event);
    else
        deliver(event);
    return !event.prevented();
}

void Dispatcher::emit(std::string_view type, std::any data) {
    if (has(type))
        dispatch(Event(type, false, false, std::move(data)));
}

void Dispatcher::deliverUpward(Event& event) {
    Snapshot<Dispatcher> chain;
    for (Dispatcher* link = this; link; link = link->bubbleParent())
        chain.add(link);
    for (std::size_t i = 0; i < chain.size() && !event.stopped(); ++i)
        chain[i].deliver(event);
}

void Dispatcher::deliver(Event& event) {
    const ListenerList* found = listenersOf(event.type);
    if (!found || found->listeners.empty())
        return;
    const Ref<Dispatcher> self = this;
    Snapshot<ListenerEntry> receivers;
    for (ListenerEntry* listener : found->listeners)
        receivers.add(listener);
    for (std::size_t i = 0; i < receivers.size() && !event.stopped(); ++i)
        receivers[i].hear(event, this);
}

void Dispatcher::deliverTo(Token token, Event& event) {
    const ListenerList* found = listenersOf(event.type);
    if (!found)
        return;
    const Ref<Dispatcher> self = this;
    for (ListenerEntry* listener : found->listeners)
        if (listener->token == token)
            return Ref<ListenerEntry>(listener)->hear(event, this);
}

Token Dispatcher::newestToken() {
    return lastToken;
}

} // namespace eng
