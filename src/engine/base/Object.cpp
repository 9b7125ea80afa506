#include "engine/base/Object.h"

#include "engine/base/Tie.h"
#include "engine/base/detail/Keeper.h"
#include "engine/formats/Value.h"

#include <atomic>

namespace eng {
namespace {

/// The count of an object that is being destroyed: references taken meanwhile cannot bring it to 0 again.
constexpr std::uint32_t DYING = 1u << 30;

std::atomic<std::size_t> liveObjects = 0;

} // namespace

Object::Object() {
    liveObjects.fetch_add(1, std::memory_order_relaxed);
}

Object::~Object() {
    cutLoose(); // again, for what a destructor or a constructor that threw has left
    liveObjects.fetch_sub(1, std::memory_order_relaxed);
}

void Object::dispose() {
    keepForTurn();
    _disposed = true;
    cutTies();
    holdSelf(false);
}

void Object::holdSelf(bool hold) {
    Keeper::instance().holdSelf(*this, hold);
}

void Object::keepForTurn() {
    Keeper::instance().keepForTurn(*this);
}

bool Object::setProp(std::string_view, const Value&) {
    return false;
}

Value Object::getProp(std::string_view) const {
    return {};
}

std::size_t Object::liveCount() {
    return liveObjects.load(std::memory_order_relaxed);
}

void Object::finishMaking() {
    try {
        made();
    } catch (...) {
        dispose();
        throw;
    }
}

void Object::destroy() {
    _references = DYING;
    cutLoose(); // before the destructors, so that nothing reaches a half-destroyed object
    delete this;
}

bool Object::dying() const {
    return _references >= DYING;
}

void Object::cutLoose() {
    if (WeakLink* link = std::exchange(_weakLink, nullptr)) {
        link->object = nullptr;
        dropWeakLink(link);
    }
    cutTies();
}

void Object::cutTies() {
    while (Tie* tie = _ties) {
        tie->untie();
        tie->ownerGone();
    }
}

Object::WeakLink* Object::weakLink() {
    if (dying())
        return nullptr;
    if (!_weakLink)
        _weakLink = new WeakLink{this, 1};
    ++_weakLink->references;
    return _weakLink;
}

void Object::dropWeakLink(WeakLink* link) {
    if (--link->references == 0)
        delete link;
}

} // namespace eng
