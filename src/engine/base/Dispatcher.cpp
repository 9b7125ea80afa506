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
template <class T> class Snapshot {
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

struct Dispatcher::Channel {
    std::string type;
    std::vector<Ref<Listener>> listeners; ///< in the order of delivery
};

/// It stays tied to its owner after it was removed, because a delivery that is under way must still learn of the
/// owner's end.
class Dispatcher::Listener : public Object, public Tie {
public:
    Listener(Dispatcher* dispatcher, Channel* channel, Handler handler, MethodId method, int priority)
        : dispatcher(dispatcher), channel(channel), method(method), priority(priority), _handler(std::move(handler)) {}

    void hear(Event& event, Dispatcher* current) {
        if (_orphaned)
            return;
        const Ref<Object> owner = tiedTo();
        event.current = current;
        guarded([&] { _handler(event); });
    }
    bool is(const Object* owner, MethodId other) const { return tiedTo() == owner && method == other; }

    Dispatcher* dispatcher; ///< none once it is removed
    Channel* const channel;
    const Token token = ++lastToken;
    const MethodId method;
    const int priority;

private:
    void ownerGone() override {
        _orphaned = true;
        if (dispatcher)
            dispatcher->detach(*this);
    }

    Handler _handler;
    bool _orphaned = false;
};

Dispatcher::Dispatcher() = default;

Dispatcher::~Dispatcher() {
    // First all of them: what one handler captured may be the owner of the next.
    for (const auto& channel : _channels)
        for (Listener* listener : channel->listeners)
            listener->dispatcher = nullptr;
}

void Dispatcher::dispose() {
    keepForTurn();
    offAll();
    Object::dispose();
}

Token Dispatcher::on(std::string_view type, Object* owner, Handler handler, int priority) {
    return listen(type, owner, std::move(handler), MethodId(), priority);
}

Token Dispatcher::listen(std::string_view type, Object* owner, Handler handler, MethodId method, int priority) {
    Channel* found = channel(type);
    if (!found)
        found = _channels.emplace_back(std::make_unique<Channel>(Channel{std::string(type)})).get();
    auto& listeners = found->listeners;
    if (method != MethodId())
        for (const Listener* listener : listeners)
            if (listener->is(owner, method))
                return listener->token;

    const auto listener = make<Listener>(this, found, std::move(handler), method, priority);
    listener->tieTo(owner);
    const auto comesBefore = [&](const Ref<Listener>& other) { return other->priority >= priority; };
    listeners.insert(std::partition_point(listeners.begin(), listeners.end(), comesBefore), listener);
    listenerAdded(found->type, listener->token);
    return listener->token;
}

void Dispatcher::forget(std::string_view type, const Object* owner, MethodId method) {
    if (Channel* found = channel(type))
        for (Listener* listener : found->listeners)
            if (listener->is(owner, method))
                return detach(*listener);
}

void Dispatcher::off(Token token) {
    for (const auto& channel : _channels)
        for (Listener* listener : channel->listeners)
            if (listener->token == token)
                return detach(*listener);
}

void Dispatcher::offAll(std::string_view type) {
    const Ref<Dispatcher> self = this; // a handler may hold the last reference
    if (Channel* found = channel(type))
        while (!found->listeners.empty())
            detach(*found->listeners.back());
}

void Dispatcher::offAll() {
    const Ref<Dispatcher> self = this;
    for (std::size_t i = 0; i < _channels.size(); ++i)
        while (!_channels[i]->listeners.empty())
            detach(*_channels[i]->listeners.back());
}

void Dispatcher::detach(Listener& listener) {
    const Ref<Listener> held = &listener; // what it captured goes last, when all is in order
    listener.dispatcher = nullptr;
    auto& listeners = listener.channel->listeners;
    listeners.erase(std::find(listeners.rbegin(), listeners.rend(), &listener).base() - 1);
    listenerRemoved(listener.channel->type, listener.token);
}

Dispatcher::Channel* Dispatcher::channel(std::string_view type) const {
    for (const auto& channel : _channels)
        if (channel->type == type)
            return channel.get();
    return nullptr;
}

bool Dispatcher::has(std::string_view type) const {
    const Channel* found = channel(type);
    return found && !found->listeners.empty();
}

bool Dispatcher::dispatch(Event& event) {
    const Ref<Dispatcher> self = this;
    event.target = this;
    event.rearm();
    if (event.bubbles)
        bubble(event);
    else
        deliver(event);
    return !event.prevented();
}

void Dispatcher::emit(std::string_view type, std::any data) {
    if (has(type))
        dispatch(Event(type, false, false, std::move(data)));
}

void Dispatcher::bubble(Event& event) {
    Snapshot<Dispatcher> chain;
    for (Dispatcher* link = this; link; link = link->bubbleParent())
        chain.add(link);
    for (std::size_t i = 0; i < chain.size() && !event.stopped(); ++i)
        chain[i].deliver(event);
}

void Dispatcher::deliver(Event& event) {
    const Channel* found = channel(event.type);
    if (!found || found->listeners.empty())
        return;
    const Ref<Dispatcher> self = this;
    Snapshot<Listener> receivers;
    for (Listener* listener : found->listeners)
        receivers.add(listener);
    for (std::size_t i = 0; i < receivers.size() && !event.stopped(); ++i)
        receivers[i].hear(event, this);
}

void Dispatcher::deliverTo(Token token, Event& event) {
    const Channel* found = channel(event.type);
    if (!found)
        return;
    const Ref<Dispatcher> self = this;
    for (Listener* listener : found->listeners)
        if (listener->token == token)
            return Ref<Listener>(listener)->hear(event, this);
}

Token Dispatcher::newestToken() {
    return lastToken;
}

} // namespace eng
