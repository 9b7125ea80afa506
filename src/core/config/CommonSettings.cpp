#include "core/config/CommonSettings.h"

#include "core/config/SharedObjectModel.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/base/RunState.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"

#include <cmath>

namespace game {
namespace {

constexpr const char* STORE_NAME = "commonsettings";
constexpr const char* UNIQUE_ID = "uniqueId";
constexpr int RANDOM_NUMBERS_IN_ID = 20;
constexpr size_t LENGTH_BYTES = 2;
constexpr size_t MAX_JSON_BYTES = 0xFFFF;

/// The copies, by file name.
Value mirror() {
    return SharedObjectModel::getSharedObjectData(STORE_NAME);
}

Value decode(const std::optional<Bytes>& file) {
    if (!file || file->size() < LENGTH_BYTES)
        throw Error("the file cannot be read");
    const size_t length = (*file)[0] << 8 | (*file)[1];
    const Value settings = parseJson(asText(*file).substr(LENGTH_BYTES, length));
    if (!settings.isObject())
        throw Error("the file holds no object");
    return settings;
}

Bytes encode(const Value& settings) {
    const std::string json = writeJson(settings);
    if (json.size() > MAX_JSON_BYTES)
        throw Error("the settings are too large for the file");
    Bytes file = {static_cast<uint8_t>(json.size() >> 8), static_cast<uint8_t>(json.size())};
    file.insert(file.end(), json.begin(), json.end());
    return file;
}

/// What the file holds is never older than the copy, so the copy only fills the gaps.
void fillGaps(Value settings, const Value& copy) {
    for (const Value::Entry& entry : copy.entries()) {
        if (!settings.has(entry.key))
            settings.set(entry.key, entry.value.copy());
    }
}

} // namespace

CommonSettings& CommonSettings::instance() {
    return runState<CommonSettings>();
}

Value CommonSettings::getSetting(const std::string& key, const Value& defaultValue, const std::string& file) {
    const std::string& name = file.empty() ? _fileName : file;
    const Value settings = settingsOf(name);
    if (!settings.has(key) && mirror()[name].has(key)) {
        fillGaps(settings, mirror()[name]);
        writeFile(pathOf(name), settings);
    }
    return settings.has(key) ? settings[key] : defaultValue;
}

void CommonSettings::setSetting(const std::string& key, const Value& value, const std::string& file) {
    const std::string& name = file.empty() ? _fileName : file;
    Value settings = settingsOf(name);
    // Were the file lost, the copy would now be overwritten with this one key.
    fillGaps(settings, mirror()[name]);
    settings.set(key, value);
    writeFile(pathOf(name), settings);
    mirror().set(name, settings.copy());
}

std::string CommonSettings::getUniqueDeviceID() {
    std::string id = getSetting(UNIQUE_ID).toText();
    if (!id.empty())
        return id;
    std::string seed = concat(std::floor(wallMs()));
    for (int count = 0; count < RANDOM_NUMBERS_IN_ID; ++count)
        seed += concat(random());
    id = md5(seed);
    setSetting(UNIQUE_ID, id);
    return id;
}

Value CommonSettings::readFile(const std::string& path) const {
    if (!files().exists(path, Root::Documents))
        return {};
    try {
        return decode(files().read(path, Root::Documents));
    } catch (const std::exception& error) {
        Log::e(LOG, "CommonSettings :: readFile", error.what());
        return {};
    }
}

void CommonSettings::writeFile(const std::string& path, const Value& settings) const {
    try {
        if (!files().write(path, encode(settings), Root::Documents))
            throw Error("cannot write " + path);
    } catch (const std::exception& error) {
        Log::e(LOG, "CommonSettings :: writeFile", error.what());
    }
}

Value CommonSettings::settingsOf(const std::string& file) {
    Value& settings = _settings[file];
    if (settings.isUndefined())
        settings = readFile(pathOf(file)).orElse(Value::object());
    return settings;
}

} // namespace game
