#include "engine/io/Store.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/io/detail/Disk.h"
#include "engine/io/detail/Paths.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Hooks.h"

#include <map>

namespace eng {

namespace {

std::string backupOf(const std::string& path) {
    return path + ".bak";
}

/// Where the damaged files of a path go, numbered from 1.
std::string asideOf(const std::string& path, int number) {
    return path + ".damaged" + std::to_string(number);
}

int timesSetAside(const std::string& path) {
    int times = 0;
    while (files().exists(asideOf(path, times + 1)))
        ++times;
    return times;
}

bool setAside(const std::string& path) {
    const std::string aside = asideOf(path, timesSetAside(path) + 1);
    logWarning("Store: " + path + " is damaged and is set aside as " + aside);
    return files().move(path, aside);
}

/// In every run anew: a player who misses something often starts the game again before asking for help, and only two
/// logs are kept.
void recallDamage(const std::string& path) {
    for (const std::string& candidate : {path, backupOf(path)})
        if (const int times = timesSetAside(candidate))
            logWarning("Store: " + asideOf(candidate, times) + " was damaged and set aside earlier");
}

/// The newest fields that are sound. None when a file can be neither read nor set aside: to go on would overwrite it.
std::optional<Value> load(const std::string& path, const Store::Check& isSound) {
    recallDamage(path);
    // A flush that was killed between its two renames has left only the backup.
    for (const std::string& candidate : {path, backupOf(path)}) {
        if (!files().exists(candidate))
            continue;
        const std::optional<Bytes> content = files().read(candidate);
        if (!content)
            return {};
        const std::optional<Value> data = tryParseJson(asText(*content));
        if (data && data->isObject() && (!isSound || isSound(*data)))
            return data;
        if (!setAside(candidate))
            return {};
    }
    return Value::object();
}

class OpenStores {
public:
    OpenStores() {
        afterDeactivate([this] { flushAll(); });
        atRunEnd([this] { flushAll(); });
    }

    Ref<Store> open(const std::string& path, const Store::Check& isSound) {
        if (const auto found = _byPath.find(path); found != _byPath.end())
            return found->second;
        const std::optional<Value> data = load(path, isSound);
        if (!data)
            return nullptr;
        return _byPath[path] = make<Store>(path, *data);
    }

private:
    void flushAll() {
        for (const auto& [path, store] : _byPath)
            if (!store->flush())
                logWarning("Store: " + path + " could not be written");
    }

    std::map<std::string, Ref<Store>> _byPath;
};

} // namespace

Store::Store(std::string path, Value data)
    : _path(std::move(path)), _data(std::move(data)), _onDisk(writeJson(_data)) {}

Ref<Store> Store::open(std::string_view name, Place place, const Check& isSound) {
    const std::optional<std::string> tidy = tidyPath(name);
    if (!tidy || tidy->empty())
        return nullptr;
    const std::string folder = place == Place::Root ? ".stores/root/" : ".stores/plain/";
    return runState<OpenStores>().open(folder + *tidy + ".json", isSound);
}

bool Store::flush() {
    std::string json;
    try {
        json = writeJson(_data);
    } catch (const FormatError& error) {
        logWarning("Store: " + _path + ": " + error.message());
        return false;
    }
    if (json == _onDisk)
        return true;
    const std::optional<std::string> place = placeToWrite(_path, Root::Storage);
    if (!place || !files().hasRoomFor(std::ssize(json)) ||
        !disk::replace(*place, json, {.durable = !simulated(), .backup = backupOf(*place)}))
        return false;
    _onDisk = std::move(json);
    return true;
}

bool Store::clear() {
    _data.clear();
    // The backup goes first: left alone, it would bring back older fields.
    if (!files().remove(backupOf(_path)) || !files().remove(_path))
        return false;
    _onDisk = writeJson(_data);
    return true;
}

bool Store::moveTo(Store& other) {
    // The backup goes first: left alone, it would bring the fields back.
    if (files().exists(_path) && files().remove(backupOf(_path)) && files().move(_path, other._path))
        other._onDisk = _onDisk;
    other._data = std::exchange(_data, Value::object());
    if (!other.flush() || !clear())
        return false;
    // What lies there as a backup is older, or another's: better none, when the disk has no room for a copy.
    return files().copy(other._path, backupOf(other._path)) || files().remove(backupOf(other._path));
}

} // namespace eng
