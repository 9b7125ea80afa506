#include "player/saves/SaveCache.h"

#include "core/log/Log.h"
#include "engine/time/Clock.h"
#include "player/saves/Leftovers.h"
#include "state/AppState.h"
#include "state/SharedManager.h"

namespace game {

Value SaveCache::get(const std::string& name) {
    Value& save = _saves[name];
    if (save.isUndefined()) {
        save = SharedManager::getSharedObjectData(name);
        Leftovers::moveInto(name, save);
    }
    return save;
}

void SaveCache::markChanged(const std::string& name) {
    _changed.insert(name);
    if (!pending(_pendingWrite))
        _pendingWrite = after(
            0, [this] { writeAll(); }, this);
    if (appState().deactivated && _holds == 0)
        writeAll();
}

void SaveCache::hold(bool hold) {
    _holds += hold ? 1 : -1;
    if (appState().deactivated && _holds == 0)
        writeAll();
}

bool SaveCache::writeAll() {
    cancel(std::exchange(_pendingWrite, 0));
    for (const std::string& name : std::exchange(_changed, {}))
        write(name);
    return _changed.empty();
}

void SaveCache::erase(const std::string& name) {
    _saves.erase(name);
    _changed.erase(name);
    SharedManager::clear(name);
}

void SaveCache::move(const std::string& from, const std::string& to) {
    if (_changed.contains(from))
        write(from);
    SharedManager::move(from, to);
    for (const std::string& name : {from, to}) {
        _saves.erase(name);
        _changed.erase(name);
    }
}

void SaveCache::write(const std::string& name) {
    _changed.erase(name);
    Log::i("[Connection]", "Write Save To Shared Manager", name);
    if (!SharedManager::setSettings(name, get(name)))
        _changed.insert(name);
}

} // namespace game
