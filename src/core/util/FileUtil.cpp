#include "core/util/FileUtil.h"

#include "core/text/LangManager.h"
#include "engine/base/Error.h"
#include "engine/formats/Numbers.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"

#include <iterator>

namespace game {

bool FileUtil::writeFile(const std::string& name, Bytes bytes, double neededBytes, std::function<void(bool)> onEnd,
                         std::function<void()> onNoSpace, Object* owner) {
    if (static_cast<double>(files().freeBytes()) < neededBytes) {
        showAlertNoSpace(neededBytes, std::move(onNoSpace), owner);
        return false;
    }
    files().writeLater(name, std::move(bytes), std::move(onEnd), owner);
    return true;
}

std::string FileUtil::backupOf(const std::string& name) {
    return name + ".bak";
}

void FileUtil::copyInstalled(const std::string& source, const std::string& name) {
    if (!files().copy(source, name, Root::Install, Root::Storage))
        throw Error("Cannot copy " + source);
}

void FileUtil::showAlertNoSpace(double neededBytes, std::function<void()> onRefresh, Object* owner) {
    const std::string size = formatFileSize(neededBytes);
    const Alert russian{"Недостаточно места на диске!",
                        "Для корректной работы приложения нужно еще " + size +
                            " памяти. Пожалуйста, освободите место на устройстве и нажмите \"Обновить\".",
                        "Обновить"};
    const Alert english{"Not enough disk space!",
                        "To work correctly, the application must also " + size +
                            " of memory. Please free up space on the device and press \"Refresh\".",
                        "Refresh"};
    const Alert& texts = LangManager::sysLanguage() == LangManager::RU ? russian : english;
    alert(texts.title, texts.text, texts.button, std::move(onRefresh), owner);
}

std::string FileUtil::formatFileSize(double bytes) {
    static constexpr const char* UNITS[] = {"b", "Kb", "Mb", "Gb"};
    constexpr double STEP = 1024;
    size_t unit = 0;
    for (; bytes >= STEP && unit + 1 < std::size(UNITS); ++unit)
        bytes /= STEP;
    return eng::fixed(bytes, 2) + " " + UNITS[unit];
}

} // namespace game
