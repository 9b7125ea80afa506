#include "shop/rewards/DailyItem.h"

#include "assets/TesselAssets.h"
#include "core/text/LangManager.h"
#include "engine/tween/Scheduler.h"
#include "player/catalog/ShopListItems.h"
#include "ui/effects/MagicRays.h"
#include "ui/view/GUIHelper.h"

namespace game {
namespace {

constexpr double CHECK_FLIGHT_SECONDS = 1.5;
constexpr double PULSE_SECONDS = 0.5;
constexpr double PULSE_SCALE = 1.1;
constexpr double FAINT_RAYS = 0.3;

} // namespace

DailyItem::DailyItem(Sprite& cell, int currentDay, int day, const Value& prize) : _cell(&cell), _prize(prize) {
    GUIHelper::setText(LangManager::get("daily_bonus_2", day), "tfDay", &cell);
    GUIHelper::setText(prize.isObject() ? concat("x", itemCount()) : "", "tfItemsCount", &cell);
    GUIHelper::toggleChildByPath(day <= currentDay, "IconCheck", &cell);
    GUIHelper::toggleChildByPath(day == currentDay, "CurentFrame", &cell);

    const Ref<Texture> texture = picture(day);
    DisplayObject* place = GUIHelper::getChildByPath("ContainerItems", &cell);
    if (!texture || !place)
        return;
    _icon = make<Image>(texture);
    GUIHelper::fitAndAddToContainer(_icon, place);
    _icon->setPosition(_icon->x() + _icon->width() / 2, _icon->y() + _icon->height() / 2);
    _icon->centerPivot();
}

Ref<Texture> DailyItem::picture(int day) const {
    if (itemType() == "coins")
        return TesselAssets::instance().getTexture(concat("ImageCoins", day + 1));
    if (const Booster* booster = ShopListItems::getBoosterById(itemId().toInt()); booster && itemType() == "booster")
        return booster->iconTexture();
    if (const CraftItemData* item = ShopListItems::getCraftItem(itemId()); item && itemType() == "resource")
        return item->iconTexture();
    return nullptr;
}

void DailyItem::animateDailyItem(Point start) {
    _cell->parent()->setIndex(_cell, _cell->parent()->count() - 1);
    if (_icon) {
        const auto rays = make<MagicRays>();
        rays->setPosition(_icon->position());
        constexpr double RAYS_SCALE = 0.25;
        rays->setScale(RAYS_SCALE);
        rays->setStrength(itemType() == "booster" ? 1 : FAINT_RAYS);
        _icon->parent()->addAt(rays, _icon->parent()->indexOf(_icon));
        rays->show();
        const Ref<Tween> pulse = tween(_icon, PULSE_SECONDS)->delay(CHECK_FLIGHT_SECONDS);
        pulse->to("scale", _icon->scale() * PULSE_SCALE)->repeat(0)->reverse()->owner(_icon);
    }

    if (DisplayObject* check = _cell->find("IconCheck")) {
        const Point home = check->position();
        _cell->setIndex(check, _cell->count() - 1);
        check->setPosition(_cell->toLocal(start));
        check->setAlpha(0);
        tween(check, CHECK_FLIGHT_SECONDS, "easeOut")->to("x", home.x)->to("y", home.y)->to("alpha", 1)->owner(check);
    }
}

} // namespace game
