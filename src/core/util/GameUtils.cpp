#include "core/util/GameUtils.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "core/util/FileUtil.h"
#include "engine/base/RunState.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/io/Files.h"
#include "engine/services/Alerts.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {
namespace {

constexpr Color BLOCKER_COLOR = 0xFF0000;

struct TouchBlocker {
    Ref<Quad> quad;
};

/// In the device's language: the game's own texts may be among what does not fit.
Alert noSpaceAlert(const std::string& need) {
    if (LangManager::sysLanguage() == LangManager::RU) {
        return {"Недостаточно места на диске",
                "Для корректной работы игры необходимо как минимум " + need +
                    " свободного места на диске. Освободите достаточно места и нажмите \"Обновить\".",
                "Обновить"};
    }
    return {"Not enough disk space",
            "The game requires at least " + need +
                " of free disk space to work correctly. Free up some space and press \"refresh\".",
            "Refresh"};
}

} // namespace

bool GameUtils::isAvailableStorageSpace(double neededBytes, std::function<void()> onRefresh) {
    const double need = neededBytes + STORAGE_RESERVE;
    const auto free = static_cast<double>(files().freeBytes());
    const std::string needText = FileUtil::formatFileSize(need);
    const std::string freeText = FileUtil::formatFileSize(free);
    if (free >= need) {
        Log::add("[GameUtils]::storage checker -- Storage space is available! Available space:",
                 freeText + "| Need space:", needText);
        return true;
    }
    Log::add("[GameUtils]::storage checker -- Disk is full! Available space:", freeText, "| Need space:", needText);
    const Alert texts = noSpaceAlert(needText);
    alert(texts.title, texts.text, texts.button, std::move(onRefresh));
    return false;
}

void GameUtils::deactivateGlobalTouch(int autoReleaseMs) {
    Ref<Quad>& quad = runState<TouchBlocker>().quad;
    Log::i("[GameUtils] -- Deactivate global touch! Touch quad is", quad != nullptr);
    if (quad)
        return;
    // A portrait stage is taller than the layout size.
    quad = make<Quad>(std::max<double>(DimensionManager::MOB_GUI_WIDTH, stage().width()),
                      std::max<double>(DimensionManager::MOB_GUI_HEIGHT, stage().height()), BLOCKER_COLOR, 0);
    stage().add(quad);
    if (autoReleaseMs != 0)
        after(autoReleaseMs, activateGlobalTouch, quad);
}

void GameUtils::activateGlobalTouch() {
    const Ref<Quad> quad = std::exchange(runState<TouchBlocker>().quad, nullptr);
    Log::i("[GameUtils] -- Activate global touch! Touch quad is", quad != nullptr);
    if (quad)
        quad->dispose(); // ends the timed release too, which it owns
}

bool GameUtils::isTouchBlocked() {
    return runState<TouchBlocker>().quad;
}

} // namespace game
