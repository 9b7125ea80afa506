/*
 * Collects the facts about the device and changes them by name. `thisDevice` starts from the
 * defaults in `Device` and asks the system only in real time; `changeFact` is how a script
 * overrides single facts afterwards.
 */
#include "engine/services/detail/DeviceFacts.h"

#include "engine/formats/Value.h"
#include "engine/time/Config.h"

#include <cstdlib>
#include <fstream>
#include <map>
#include <sys/utsname.h>
#include <unistd.h>

namespace eng {

namespace {

/// The two letters of a locale such as "pt_BR.UTF-8"; "" for "C" and its like.
std::string languageOfUser() {
    // The first variable that is not empty decides, even when it yields no language: with `LC_ALL`
    // set to "C", `LANG` is not looked at.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* setting = std::getenv(variable);
        const std::string locale = setting ? setting : "";
        // The added "_" lets a bare "pt" pass, as its first other character is then at index 2.
        // "C" gives 0 and "por" gives 3, so both yield "".
        if (!locale.empty())
            return (locale + "_").find_first_not_of("abcdefghijklmnopqrstuvwxyz") == 2 ? locale.substr(0, 2) : "";
    }
    return "";
}

} // namespace

double memoryInUse() {
    double reserved = 0, resident = 0; // pages
    // If the file cannot be read, both stay 0 and so does the result.
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGE_SIZE));
}

Device thisDevice() {
    Device device = {.appId = config().name};
    if (simulated())
        return device;
    if (utsname system; uname(&system) == 0)
        device.os = std::string(system.sysname) + " " + system.release;
    // Without a usable locale the default "en" stays.
    if (const std::string language = languageOfUser(); !language.empty())
        device.language = language;
    return device;
}

bool changeFact(Device& device, std::string_view name, const Value& value) {
    static const std::map<std::string_view, std::string Device::*> TEXTS = {
        {"manufacturer", &Device::manufacturer},
        {"os", &Device::os},
        {"runtimeVersion", &Device::runtimeVersion},
        {"brand", &Device::brand},
        {"model", &Device::model},
        {"language", &Device::language},
        {"appVersion", &Device::appVersion},
        {"appId", &Device::appId},
    };
    if (const auto text = TEXTS.find(name); text != TEXTS.end())
        device.*text->second = value.toText();
    else if (name == "dpi")
        device.dpi = value.toNumber();
    else if (name == "reachable")
        device.reachable = value.truthy();
    else
        return false;
    return true;
}

} // namespace eng
