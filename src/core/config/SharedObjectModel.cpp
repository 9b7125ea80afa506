#include "core/config/SharedObjectModel.h"

#include "engine/base/RunState.h"
#include "engine/io/Store.h"

#include <algorithm>
#include <vector>

namespace game {
namespace {

struct PlainStores {
    std::vector<Ref<Store>> opened;
};

Ref<Store> open(std::string_view name) {
    const Ref<Store> store = Store::open(name, Store::Place::Plain);
    std::vector<Ref<Store>>& opened = runState<PlainStores>().opened;
    if (store && std::ranges::count(opened, store) == 0)
        opened.push_back(store);
    return store;
}

void applyTo(std::string_view name, bool (Store::*operation)()) {
    for (const Ref<Store>& store : name.empty() ? runState<PlainStores>().opened : std::vector{open(name)})
        if (store)
            (*store.*operation)();
}

} // namespace

Value SharedObjectModel::getSetting(std::string_view store, std::string_view field, const Value& defaultValue) {
    const Value fields = getSharedObjectData(store);
    return fields.has(field) ? fields[field] : defaultValue;
}

void SharedObjectModel::setSetting(std::string_view store, std::string_view field, const Value& value) {
    getSharedObjectData(store).set(field, value);
}

bool SharedObjectModel::hasData(std::string_view store, std::string_view field) {
    return getSharedObjectData(store).has(field);
}

Value SharedObjectModel::getSharedObjectData(std::string_view name) {
    const Ref<Store> store = open(name);
    return store ? store->data() : Value::object();
}

void SharedObjectModel::flushData(std::string_view store) {
    applyTo(store, &Store::flush);
}

void SharedObjectModel::clear(std::string_view store) {
    applyTo(store, &Store::clear);
}

} // namespace game
