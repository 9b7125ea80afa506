#include "maps/mirel/MirelWorldCloud.h"

#include "assets/TesselAssets.h"
#include "core/text/LangEvent.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"

namespace game {
namespace {

constexpr const char* PACK = "MW_Clouds";

/// The player's level cannot tell: it stops at the last one.
bool isWorldCompleted() {
    const std::optional<LevelRecord> last = UserLevels::getLevelRecord(LocationList::finalLevelMirelWorld());
    return last && last->win_count > 0;
}

} // namespace

MirelWorldCloud::MirelWorldCloud(std::function<void()> onSettled)
    : GUIView(nullptr, PACK), _onSettled(std::move(onSettled)) {}

void MirelWorldCloud::made() {
    GUIView::made();
    const std::function<void()> onLoaded = [this] { build(); };
    _assetManager = TesselAssets::loadNewAssets({PACK}, onLoaded, this);
}

void MirelWorldCloud::dispose() {
    const Ref<AssetManagerZip> assets = _assetManager;
    _sign = nullptr;
    GUIView::dispose();
    if (assets)
        assets->purge();
}

void MirelWorldCloud::build() {
    guarded([this] { construct(); });
    if (const auto onSettled = std::exchange(_onSettled, nullptr))
        onSettled();
}

void MirelWorldCloud::onConstructComplete() {
    _sign = find("ComingSoon");
    if (_sign) {
        showSignWhenDue();
        UserLevels::dispatcher().on(UserLevels::CHANGE, this, &MirelWorldCloud::showSignWhenDue);
        LangManager::eventDispatcher().on(LangEvent::CHANGE_LANG, this, &MirelWorldCloud::showSignWhenDue);
    }
    flatten();
}

void MirelWorldCloud::showSignWhenDue() {
    setToken("txt", "coming_soon_text");
    _sign->setVisible(isWorldCompleted());
    showNode("txt", _sign->visible());
    flatten();
}

void MirelWorldCloud::updateComingSoon(int x) {
    if (!_sign || _sign->x() == x)
        return;
    _sign->setX(x);
    flatten();
}

} // namespace game
