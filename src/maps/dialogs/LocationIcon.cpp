#include "maps/dialogs/LocationIcon.h"

#include "assets/AssetManagerZip.h"
#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/display/Image.h"
#include "engine/formats/Numbers.h"
#include "engine/input/TouchEvent.h"
#include "engine/services/Services.h"
#include "maps/mirel/LocationWindow.h"
#include "player/User.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/hint/HintContainer.h"
#include "ui/view/GUIHelper.h"

namespace game {
namespace {

constexpr double TAP_TOLERANCE_INCHES = 0.125;

struct Tap {
    std::optional<int> touchPointID;
};

bool isNear(const Rect& area, Point point, double tolerance) {
    return Rect{area.x - tolerance, area.y - tolerance, area.width + 2 * tolerance, area.height + 2 * tolerance}
        .contains(point);
}

} // namespace

void LocationIcon::cancelTap() {
    runState<Tap>().touchPointID.reset();
}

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
    std::optional<int>& tracked = runState<Tap>().touchPointID;
    if (isLocked() || event.touch(this, TouchPhase::Hover))
        return;
    if (const Touch* began = event.touch(this, TouchPhase::Began)) {
        tracked = began->id;
        return;
    }
    const Touch* touch = tracked ? event.touch(this, TouchPhase::Any, *tracked) : nullptr;
    const int tolerance = toInt32(services().device().dpi * TAP_TOLERANCE_INCHES);
    if (touch && touch->phase == TouchPhase::Moved && isNear(boundsIn(nullptr), {touch->x, touch->y}, tolerance))
        return;
    cancelTap();
    if (touch && touch->phase == TouchPhase::Ended)
        _onTap(data());
}

} // namespace game
