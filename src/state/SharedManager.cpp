#include "state/SharedManager.h"

#include "core/events/BodyEvent.h"
#include "core/log/Log.h"
#include "engine/base/Dispatcher.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "state/Dispatchers.h"
#include "state/Xor64.h"

#include <map>

namespace game {
namespace {

constexpr const char* DATA_FIELD = "data";
constexpr std::string_view KEY = STORE_KEY; // a setting of the build

/// Throws when the text is damaged, or was written with another key.
Value decode(const Value& file) {
    if (!file.has(DATA_FIELD))
        return Value::object();
    const Value fields = parseJson(Xor64::decode(file[DATA_FIELD].asText(), KEY));
    if (!fields.isObject())
        throw Error("the store holds no object");
    return fields;
}

bool canDecode(const Value& file) try {
    decode(file);
    return true;
} catch (const std::exception& error) {
    Log::e(SharedManager::LOG_CH, "Error Decode Data", error.what());
    return false;
}

/// The stores that this run has asked for; none for one that could not be opened.
class OpenedStores : public Object {
public:
    Store* open(std::string_view name) {
        const auto [place, isNew] = _byName.try_emplace(std::string(name));
        if (isNew && !(place->second = Store::open(name, Store::Place::Root, canDecode)))
            Log::e(SharedManager::LOG_CH, "getSharedObject", "cannot open", name);
        return place->second;
    }

    void flushAll() {
        for (const auto& [name, store] : _byName)
            if (store && !store->flush())
                Log::e("SharedManager flush error", name);
    }

    void clearAll() {
        for (const auto& [name, store] : _byName)
            if (store)
                store->clear();
    }

private:
    std::map<std::string, Ref<Store>> _byName;
};

OpenedStores& stores() {
    return runState<OpenedStores>();
}

/// Throws when the fields did not reach the disk.
void write(std::string_view name, const Value& changes) {
    Store* store = stores().open(name);
    if (!store)
        throw Error(concat("the store ", name, " is missing"));
    Value fields = decode(store->data());
    for (const auto& [key, value] : changes.entries())
        fields.set(key, value);
    store->data().set(DATA_FIELD, Xor64::encode(writeJson(fields), KEY));
    if (!store->flush())
        throw Error(concat("the store ", name, " cannot be written"));
}

} // namespace

void SharedManager::init() {
    GLOBAL_DISPATCHER().on(BodyEvent::SAVE_PROGRESS, &stores(), &OpenedStores::flushAll);
}

Value SharedManager::getSetting(std::string_view store, std::string_view field) {
    return getSharedObjectData(store)[field];
}

bool SharedManager::hasData(std::string_view store, std::string_view field) {
    return getSharedObjectData(store).has(field);
}

Value SharedManager::getOrSetSettingByDefaultVal(std::string_view store, std::string_view field,
                                                 const Value& defaultValue) {
    if (const Value fields = getSharedObjectData(store); fields.has(field))
        return fields[field];
    if (defaultValue.isNone())
        return nullptr;
    setSetting(store, field, defaultValue);
    return defaultValue;
}

Value SharedManager::getSharedObjectData(std::string_view store) {
    const Store* opened = stores().open(store);
    return opened ? decode(opened->data()) : Value::object();
}

void SharedManager::setSetting(std::string_view store, std::string_view field, const Value& value) {
    try {
        write(store, Value::object().set(field, value));
    } catch (const std::exception& error) {
        Log::w(LOG_CH, "setSetting", error.what());
    }
    stores().flushAll();
}

bool SharedManager::setSettings(std::string_view store, const Value& fields) {
    try {
        write(store, fields);
        return true;
    } catch (const std::exception& error) {
        Log::w(LOG_CH, "setSettings", error.what());
        return false;
    }
}

bool SharedManager::flush(std::string_view store) {
    Store* opened = stores().open(store);
    return opened && opened->flush();
}

void SharedManager::clear(std::string_view store) {
    if (lower(store) == "all")
        stores().clearAll();
    else if (Store* opened = stores().open(store))
        opened->clear();
}

void SharedManager::move(std::string_view from, std::string_view to) {
    Store *source = stores().open(from), *target = stores().open(to);
    if (!source || !target || !source->moveTo(*target))
        Log::e(LOG_CH, "The store", from, "is not yet on the disk as", to);
}

} // namespace game
