#include "widgets/map/UserMapAvatar.h"

#include "assets/TesselAssets.h"
#include "assets/TesselAssetsEvent.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/screen/DimensionManager.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "player/model/UserBoosters.h"
#include "shell/Display.h"
#include "social/OxaSocApi.h"
#include "state/SocApiUser.h"
#include "ui/dialogs/DialogManager.h"

namespace game {
namespace {

/// Where things lie in the frame, for one quality of the art.
struct Geometry {
    Rect photo;
    int photoCorners;
    int blankCorners;
    Point sticker;
};

constexpr Geometry HD_GEOMETRY{{16, 22, 98, 92}, 32, 60, {13, 17}};
constexpr Geometry SD_GEOMETRY{{8, 12, 49, 46}, 16, 32, {7, 9}};
constexpr double STICKER_SCALE = 0.5;

const Geometry& geometry() {
    return DimensionManager::HD() ? HD_GEOMETRY : SD_GEOMETRY;
}

void setHudTouchable(bool touchable) {
    if (MapHudFace* hud = Display::screenMap())
        hud->setTouchable(touchable);
}

} // namespace

Ref<UserMapAvatar> UserMapAvatar::ofPlayer(AssetStores* assets) {
    const auto chip = make<UserMapAvatar>("Frame", assets);
    chip->setName(MAP_MY_AVATAR_NAME);
    chip->setTouchable(false);
    SocApiUser* profile = OxaSocApi::socApiUser();
    const bool hasPhoto = profile && !profile->photo.empty();
    const Rect& area = geometry().photo;
    chip->addAva(hasPhoto ? profile : nullptr, area.width, area.height, area.x, area.y,
                 hasPhoto ? geometry().photoCorners : geometry().blankCorners);
    return chip;
}

UserMapAvatar::UserMapAvatar(std::string frameName, AssetStores* assets) : MapAvatar(std::move(frameName), assets) {}

UserMapAvatar::~UserMapAvatar() = default;

void UserMapAvatar::made() {
    MapAvatar::made();
    addVip(STICKER_SCALE);
    _vip = children().back();
    _vip->setPosition(geometry().sticker);
    UserBoosters::inst().on(UserBoosters::CHANGE, this, &UserMapAvatar::updateVip);
    updateVip();
}

void UserMapAvatar::dispose() {
    _requested = {};
    MapAvatar::dispose();
}

void UserMapAvatar::updateVip() {
    _vip->setVisible(UserBoosters::getVIP() != nullptr);
}

// The walk

void UserMapAvatar::goTo(int x, int y, int delayMs, std::function<void()> onArrival, bool setPrevious) {
    cancel(_delay);
    if (setPrevious) {
        const std::optional<Point> spot = ground.previousSpot ? ground.previousSpot() : std::nullopt;
        if (!spot)
            return;
        setPosition(*spot);
    }
    _requested = {{double(x), double(y)}, std::move(onArrival)};
    if (delayMs > 0) {
        disarm();
        _dialogsGone = false;
        DialogManager::instance().on(DialogManager::LAST_DIALOG_HIDE, this, &UserMapAvatar::onDialogsGone);
        _delay = after(
            delayMs, [this] { onDelayOver(); }, this);
    }
}

void UserMapAvatar::onDialogsGone() {
    _dialogsGone = true;
}

void UserMapAvatar::onDelayOver() {
    disarm();
    if (!screenState().isMap())
        TesselAssets::instance().on(TesselAssetsEvent::MAP_LOADED, this, &UserMapAvatar::checkGo);
    else if (_dialogsGone && !DialogManager::isDialogs())
        start(); // the win dialog could not open
    else
        checkGo();
}

void UserMapAvatar::checkGo() {
    DialogManager::instance().on(DialogManager::STACK_DIALOGS_FINISHED, this, &UserMapAvatar::start);
    EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &UserMapAvatar::disarm);
}

void UserMapAvatar::disarm() {
    TesselAssets::instance().off(TesselAssetsEvent::MAP_LOADED, this, &UserMapAvatar::checkGo);
    DialogManager::instance().off(DialogManager::LAST_DIALOG_HIDE, this, &UserMapAvatar::onDialogsGone);
    DialogManager::instance().off(DialogManager::STACK_DIALOGS_FINISHED, this, &UserMapAvatar::start);
    EventManager::remove(ApplicationEvents::SOCIAL_NETWORK_CHANGED, this, &UserMapAvatar::disarm);
}

void UserMapAvatar::start() {
    disarm();
    if (_motion)
        _motion->dispose();
    const Walk walk{_requested.target, std::exchange(_requested.onArrival, nullptr)};
    if (ground.onWalkStart)
        ground.onWalkStart();
    _motion = tween(this, WALK_SECONDS);
    _motion->to("x", walk.target.x)->to("y", walk.target.y)->owner(this);
    _motion->onDone([this, onArrival = walk.onArrival] { arrive(onArrival); });
    setHudTouchable(false);
}

void UserMapAvatar::arrive(const std::function<void()>& onArrival) {
    const Ref<UserMapAvatar> held = this;
    setHudTouchable(true);
    setAlpha(1);
    if (onArrival)
        onArrival();
    if (ground.onWalkEnd && !disposed())
        ground.onWalkEnd();
}

} // namespace game
