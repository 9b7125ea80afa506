#include "state/CachedSharedManager.h"

#include "engine/base/RunState.h"
#include "engine/time/Clock.h"
#include "state/SharedManager.h"

#include <map>
#include <string>

namespace game {
namespace {

class Cache : public Object {
public:
    Value read(std::string_view store) {
        auto place = _read.find(store);
        if (place == _read.end())
            place = _read.emplace(store, SharedManager::getSharedObjectData(store)).first;
        return place->second;
    }

    void write(std::string_view store, const Value& fields) {
        merge(read(store), fields);
        if (pending(_forceEnd)) {
            SharedManager::setSettings(store, fields);
            return;
        }
        merge(_waiting.try_emplace(std::string(store), Value::object()).first->second, fields);
        if (!pending(_flush))
            _flush = after(
                0, [this] { flush(); }, this);
    }

    void force() {
        flush();
        if (!pending(_forceEnd))
            _forceEnd = after(
                0, [] {}, this);
    }

private:
    static void merge(Value target, const Value& fields) {
        for (const auto& [key, value] : fields.entries())
            target.set(key, value);
    }

    void flush() {
        cancel(std::exchange(_flush, 0));
        for (const auto& [store, fields] : std::exchange(_waiting, {}))
            SharedManager::setSettings(store, fields);
    }

    std::map<std::string, Value, std::less<>> _read; ///< by store
    std::map<std::string, Value> _waiting;           ///< the fields not yet written, by store
    int _flush = 0;
    int _forceEnd = 0; ///< writes go straight through while this call is pending
};

} // namespace

Value CachedSharedManager::getData(std::string_view store) {
    return runState<Cache>().read(store);
}

void CachedSharedManager::setSetting(std::string_view store, std::string_view field, const Value& value) {
    setData(store, Value::object().set(field, value));
}

void CachedSharedManager::setData(std::string_view store, const Value& fields) {
    runState<Cache>().write(store, fields);
}

void CachedSharedManager::forceFlushShared() {
    runState<Cache>().force();
}

} // namespace game
