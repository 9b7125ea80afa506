#include "maps/dialogs/PopupFinishLocation.h"

#include "analytics/Stat.h"
#include "assets/TesselAssets.h"
#include "core/util/Texts.h"
#include "engine/display/Image.h"
#include "maps/mirel/LocationWindow.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "social/posts/OpenGraphPost.h"
#include "ui/controls/Button.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/root/Spinner.h"
#include "widgets/dialog/Celebration.h"

namespace game {
namespace {

struct Picture {
    std::string pack;
    std::string name;
};

Picture pictureOf(const FinishLocationData& location) {
    const int number = location.locationID;
    if (location.isMW)
        return {LocationWindow::backgroundName(number), LocationWindow::backgroundName(number)};
    const char* range = number <= 6 ? "1_6" : number <= 12 ? "7_12" : "13_18";
    return {concat("LocationPreview_", range), concat("location_", number)};
}

} // namespace

PopupFinishLocation::PopupFinishLocation()
    : DialogOf({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupFinishLocation"}) {}

PopupFinishLocation::~PopupFinishLocation() = default;

std::string PopupFinishLocation::statName() const {
    return Stat::FROM_POPUP_LOCATION_COMPLETE;
}

int PopupFinishLocation::tag() {
    return data().locationID + (data().isMW ? LocationList::MIREL_TAG_OFFSET : 0);
}

std::string PopupFinishLocation::locationName() {
    return LangManager::get(concat("location_", tag(), "_name"));
}

void PopupFinishLocation::onConstructComplete() {
    closeButton();
    setToken("tfTitle", "loc_finish_text1", locationName());
    const bool isLast = player().mirel_level() == LocationList::finalLevelMirelWorld();
    setToken("txt", isLast ? "congratulation_text_last_level" : "loc_finish_text2");
    plainShareButton("BtnTellOrange", [this] { share(); });
    loadPicture();
    DialogOf::onConstructComplete();
}

void PopupFinishLocation::onShowComplete() {
    DialogOf::onShowComplete();
    celebrate(*this, *this);
}

void PopupFinishLocation::loadPicture() {
    _spinner = make<Spinner>();
    _spinner->setPosition(boundsIn(this).center());
    add(_spinner);
    const Picture picture = pictureOf(data());
    const std::function<void()> onLoaded = [this, name = picture.name] { showPicture(name); };
    _pictureAssets = TesselAssets::loadNewAssets({picture.pack}, onLoaded, this);
}

void PopupFinishLocation::showPicture(const std::string& name) {
    _spinner->dispose();
    const Ref<Texture> texture = _pictureAssets->getTexture(name);
    if (!texture)
        return;
    Sprite& frame = sprite("ContainerImageLocation");
    const Rect area = frame.boundsIn(&frame);
    const auto picture = make<Image>(texture);
    picture->setName(name);
    picture->setWidth(area.width);
    picture->setHeight(area.height);
    frame.add(picture);
}

void PopupFinishLocation::share() {
    if (OxaSocApi::isNO())
        MobileNetworkingManager::connectToSocialWeb().then([this](const std::string&) { hide(); },
                                                           [](const std::string&) {}, this);
    else if (OxaSocApi::isFb())
        postThenHide({.action = FBAction::COMPLETE_A_LOCATION,
                      .id = tag(),
                      .descReplaces = {replaceAll(locationName(), " ", "%20")}},
                     data().locationID);
}

void PopupFinishLocation::onClose() {
    playClick();
    hide();
}

void PopupFinishLocation::onDispose() {
    OxaSocApi::unlockAchievement(data().locationID, false, data().isMW);
    if (_pictureAssets)
        _pictureAssets->purge();
}

} // namespace game
