#include "maps/dialogs/LocationIcon.h"

#include "assets/AssetManagerZip.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/display/Image.h"
#include "maps/mirel/LocationWindow.h"
#include "player/User.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/hint/HintContainer.h"
#include "ui/view/GUIHelper.h"

namespace game {

LocationIcon::LocationIcon(AssetManagerZip* assets, OnTap onTap)
    : ItemRenderer(DialogPacks::SUNDRY, "PopupLocationPreview.LocationPrevBlock_1", assets), _onTap(std::move(onTap)) {}

LocationIcon::~LocationIcon() = default;

void LocationIcon::onConstructComplete() {
    _place = &sprite("ContainerImage");
    // Frame and text move in as well: they lie over the picture, and would keep its tooltip from showing.
    _hint = make<HintContainer>();
    _hint->add(_place);
    for (DisplayObject* child : std::vector(children()))
        _hint->add(child);
    add(_hint);
    on(TouchEvent::TOUCH, this, &LocationIcon::onTouch);
}

void LocationIcon::showItem() {
    if (!_hint)
        return Log::w("[LocationIcon]", "Loaded With Empty Hint Container");
    try {
        setName(concat("location", data().locId));
        if (!std::exchange(_hasPicture, true))
            addPicture();
        GUIHelper::setText(concat(data().from, "-", data().to), "txt", _hint);
        const bool locked = isLocked();
        locked ? GUIHelper::grayFilter(this) : setFilter(nullptr);
        _hint->updateHintData(locked ? "" : LangManager::get(concat("location_", data().locId, "_name")), 200, 15, 1);
    } catch (const std::exception& error) {
        Log::e("[LocationIcon]", "Error Draw Location Preview Item");
        Autolog::sendLogToServer("PopupLocationPreview_onLoad", error);
    }
}

void LocationIcon::addPicture() {
    const std::string name = data().isMW ? LocationWindow::backgroundName(data().locId - LocationList::MIREL_TAG_OFFSET)
                                         : concat("location_", data().locId);
    const Ref<Texture> texture = assetManager()->getTexture(name);
    if (!texture)
        return Log::w("[LocationIcon]", "Location Icon Texture Not Found", data().locId);
    const Rect area = _place->boundsIn(_place);
    const auto picture = make<Image>(texture);
    picture->setScale(std::max(area.width / texture->width(), area.height / texture->height()));
    _place->add(picture);
    _place->setClip(area);
}

bool LocationIcon::isLocked() const {
    return data().from > (data().isMW ? player().mirel_level() - LocationList::LEVELS_OFFSET : player().level());
}

void LocationIcon::onTouch(TouchEvent& event) {
    if (_tap.follow(event.touch(this)) && !isLocked())
        _onTap(data());
}

} // namespace game
