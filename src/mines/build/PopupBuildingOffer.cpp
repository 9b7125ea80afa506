/*
 * Presents one suggested building and leads on to the build dialog. The picture is borrowed from
 * the home when its assets hold the icon; otherwise the dialog loads its own packs behind a
 * spinner, and gives them up when disposed of. Without a building in the data, the texts stay
 * blank, no picture is sought, and the button opens the build dialog with no choice made.
 */
#include "mines/build/PopupBuildingOffer.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "mines/home/PictureHolder.h"
#include "ui/root/Spinner.h"

namespace game {
namespace {

constexpr Point SPINNER_OFFSET{70, 20}; ///< from the middle of the dialog

} // namespace

void PopupBuildingOffer::onConstructComplete() {
    closeButton();
    field("ButtonBuildLong.txt").setHAlign("center");
    labelButton(
        "ButtonBuildLong", LangManager::get("build_btn"), [this] { onBuildClick(); }, Click::Silent);
    for (const char* name : {"tfBuildDescr", "tfBuildTitle", "tfBubble"})
        setText(name, "");
    if (!data().building.isNone()) {
        showTexts();
        findPicture();
    }
    DialogOf::onConstructComplete();
}

void PopupBuildingOffer::showTexts() {
    const std::string title = Buildings::titleOf(buildingName());
    setToken("tfBuildTitle", "hint_build_it_title", title);
    setToken("tfBuildDescr", "hint_build_it_desc", Buildings::effectOf(data().building));
    setToken("tfBubble", data().level > 0 ? "hint_build_it1" : "hint_build_it2", title);
}

void PopupBuildingOffer::findPicture() {
    const AssetManagerZip* icons = HomeLocation::current() ? HomeLocation::iconAssets() : nullptr;
    // A home alone is not enough: its assets must be there and contain this icon, or the dialog
    // loads its own.
    if (icons && Buildings::icon(*icons, buildingName()))
        return showPicture(*icons);

    _spinner = make<Spinner>();
    _spinner->setPosition(boundsIn(this).center() + SPINNER_OFFSET);
    add(_spinner);
    const std::function<void()> onLoaded = [this] {
        discard(_spinner);
        showPicture(*_ownIcons);
    };
    // The callback dereferences _ownIcons, so it counts on running after this assignment.
    _ownIcons = TesselAssets::loadNewAssets(Buildings::iconPacks(), onLoaded, this);
}

void PopupBuildingOffer::showPicture(const AssetManagerZip& icons) {
    const Ref<Texture> texture = Buildings::icon(icons, buildingName());
    if (!texture)
        return Log::e("[PopupBuildingOffer]", "No Icon Texture", buildingName());
    const PictureHolder holder(sprite("ContainerBuildImage"));
    // Only the height decides the scale: a texture 400 high in a room of 200 is drawn at 0.5,
    // whatever its width.
    holder.showScaled(texture, holder.room().height / texture->height());
}

void PopupBuildingOffer::onBuildClick() {
    if (!dialogActive)
        return;
    const Value& building = data().building;
    DialogManager::showDialog(building.isNone() ? DialogRequest(Dialogs::PopupBuildMobile)
                                                : Dialogs::PopupBuildMobile({.building = building["id"].toText()}));
    hide();
}

void PopupBuildingOffer::onDispose() {
    // Only packs loaded here are purged. The home's are borrowed, and must survive this dialog.
    if (_ownIcons)
        std::exchange(_ownIcons, nullptr)->purge();
}

} // namespace game
