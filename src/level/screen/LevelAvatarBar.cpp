#include "level/screen/LevelAvatarBar.h"

#include "core/screen/DimensionManager.h"
#include "engine/tween/Scheduler.h"
#include "level/screen/Hud.h"
#include "player/model/UserBoosters.h"
#include "social/OxaSocApi.h"
#include "state/SocApiUser.h"
#include "ui/images/ImageLoaderA.h"
#include "ui/view/GUIHelper.h"
#include "ui/view/GUIView.h"

#include <algorithm>

namespace game {

namespace {

// With art of low resolution; twice as much with the other.
constexpr double AVATAR_PLAYER_OFFSET = 125;
constexpr double NEAREST_TO_END = 20, START_OF_RIDE = 330;

double inPixels(double length) {
    return length * DimensionManager::scaleFactor();
}

} // namespace

LevelAvatarBar::LevelAvatarBar(GUIView& screen) : _screen(screen) {}

LevelAvatarBar::~LevelAvatarBar() = default;

void LevelAvatarBar::made() {
    const bool portrait = DimensionManager::isPortrait();
    const DisplayObject& frame = _screen.node(Hud::BAR + ".ProgressOver");
    _length = (portrait ? frame.width() : frame.height()) - 1;

    Sprite& champion = _screen.sprite(Hud::BAR + ".AvaChampion.ContainerAva");
    showPlayerIn(champion);
    addVipSticker(champion);

    _rider = &_screen.sprite(Hud::BAR + ".AvaPlayer");
    _rider->setVisible(false);
    _rider->setPosition(portrait ? Point{0, -10} : Point{-35, _length + inPixels(AVATAR_PLAYER_OFFSET)});
    showPlayerIn(_screen.sprite(Hud::BAR + ".AvaPlayer.ContainerAva"));
    addVipSticker(*_rider);
    updateVipSticker();
}

void LevelAvatarBar::showPlayerIn(Sprite& container) {
    if (const SocApiUser* user = OxaSocApi::socApiUser(); user && !user->photo.empty())
        ImageLoaderA::loadAva(user->photo, &container, {}, this);
    else
        GUIHelper::fitAndAddToContainer(_screen.picture("BlankAvatar"), &container);
}

void LevelAvatarBar::addVipSticker(Sprite& container) {
    const Ref<DisplayObject> sticker = _screen.picture("Vip");
    sticker->setName("Vip");
    sticker->setScale(0.5);
    container.add(sticker);
    _vipStickers.push_back(sticker);
}

void LevelAvatarBar::updateVipSticker() {
    for (DisplayObject* sticker : _vipStickers)
        sticker->setVisible(UserBoosters::getVIP() != nullptr);
}

void LevelAvatarBar::movePlayerOnProgressBar(double unfilled) {
    scheduler().removeTweens(_rider);
    _rider->setVisible(true);
    Tween* ride = tween(_rider, DURATION_OF_ANIMATE_PROGRESS, "easeOut")->owner(_rider);
    if (DimensionManager::isPortrait())
        ride->to("x", _length - std::clamp(unfilled, inPixels(NEAREST_TO_END), startOfRide()));
    else
        ride->to("y", unfilled + 0.45 * inPixels(AVATAR_PLAYER_OFFSET));
}

double LevelAvatarBar::startOfRide() {
    return inPixels(START_OF_RIDE);
}

void LevelAvatarBar::reset() {
    if (DimensionManager::isPortrait())
        _rider->setX(0);
    else
        _rider->setY(_length + inPixels(AVATAR_PLAYER_OFFSET));
}

void LevelAvatarBar::setBossMode() {
    _rider->setVisible(false);
}

void LevelAvatarBar::setBossWinnerBonusMode() {
    _rider->setVisible(true);
}

} // namespace game
