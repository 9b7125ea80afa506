#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <map>
#include <string>

namespace game {

/// A few settings that should outlive the application's own storage, such as the device id. They are kept twice: in
/// a file among the device's documents and in the local store "commonsettings". Failures are logged and ignored.
class CommonSettings {
public:
    static constexpr const char* LOG = "mobile.utils.commonsettings";

    static CommonSettings& instance();

    // Settings. An empty file name stands for `fileName()`.
    Value getSetting(const std::string& key, const Value& defaultValue = nullptr, const std::string& file = {});
    void setSetting(const std::string& key, const Value& value, const std::string& file = {});
    /// 32 hexadecimal digits, made at the first call on this device.
    std::string getUniqueDeviceID();

    // The files: two bytes of length, high byte first, then JSON. Paths are relative to the documents.
    /// Undefined when the file is missing or holds no object.
    Value readFile(const std::string& path) const;
    void writeFile(const std::string& path, const Value& settings) const;
    const std::string& folderName() const { return _folderName; }           ///< nothing here calls it
    void setFolderName(std::string name) { _folderName = std::move(name); } ///< nothing here calls it
    const std::string& fileName() const { return _fileName; }
    void setFileName(std::string name) { _fileName = std::move(name); } ///< nothing here calls it

private:
    std::string pathOf(const std::string& file) const { return _folderName + "/" + file; }
    Value settingsOf(const std::string& file);

    std::string _folderName = "keltora";
    std::string _fileName = "settings.dat";
    std::map<std::string, Value> _settings; ///< by file name
};

} // namespace game
