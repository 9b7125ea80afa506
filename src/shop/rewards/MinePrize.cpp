#include "shop/rewards/MinePrize.h"

#include "analytics/Stat.h"
#include "core/screen/DimensionManager.h"
#include "core/text/FontManager.h"
#include "core/text/LangManager.h"
#include "engine/display/Glow.h"
#include "engine/display/Image.h"
#include "engine/formats/Unicode.h"
#include "engine/text/TextField.h"
#include "engine/tween/Scheduler.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "social/OxaSocApi.h"
#include "ui/root/Root3d.h"

#include <algorithm>
#include <map>

namespace game {
namespace {

constexpr int SLOTS = 3;
constexpr double SLOT_GAP = 20;

constexpr double COLLECT_ICON_SCALE = 0.5;
constexpr double COLLECT_GAP = 10;
constexpr double COLLECT_RISE = 300;

Ref<Image> iconOf(int resource) {
    const CraftItemData* item = ShopListItems::getCraftItem(resource);
    const Ref<Texture> texture = item ? item->iconTexture() : nullptr;
    return texture ? make<Image>(texture) : nullptr;
}

void fillSlot(Sprite& slot, int resource) {
    const Ref<Image> icon = iconOf(resource);
    if (!icon)
        return;
    const Rect area = slot.boundsIn(&slot);
    icon->setScale(std::min(area.width / icon->width(), area.height / icon->height()));
    icon->setPosition((area.width - icon->width()) / 2, (area.height - icon->height()) / 2);
    slot.add(icon);
}

Ref<Sprite> countedIcon(const Ref<Image>& icon, int count) {
    icon->setScale(COLLECT_ICON_SCALE);
    const auto text = make<TextField>(56, 40, concat("+", count), FontManager::defaultFont(), 28, WHITE);
    text->setAutoScale(true);
    text->setFilters({make<Glow>(0x3b1736, 1, 6, 6, 20)});
    text->setPosition(icon->width() - text->width(), icon->height() - text->height());

    const auto group = make<Sprite>();
    group->add(icon);
    group->add(text);
    return group;
}

} // namespace

void MinePrize::report(const std::string& statName) const {
    for (const int resource : _resources) {
        const CraftItemData* item = ShopListItems::getCraftItem(resource);
        Stat::resourceAdded(statName, concat("item_", resource), item ? item->getCount() : 1);
    }
}

void MinePrize::fillSlots(Sprite& panel) const {
    const int used = static_cast<int>(_resources.size());
    const Rect area = panel.boundsIn(&panel);
    for (int n = 0; n < SLOTS; ++n) {
        DisplayObject* found = panel.find(concat("ContainerItem", n + 1));
        Sprite* slot = found ? found->asSprite() : nullptr;
        auto* count = dynamic_cast<TextField*>(panel.find(concat("tfItem", n + 1)));
        if (count)
            count->setVisible(n < used);
        if (slot && slot->count() > 1)
            slot->removeRange(1, -1, true);
        if (!slot || n >= used)
            continue;

        const double step = slot->width() + SLOT_GAP;
        slot->setX(area.x + (area.width - (used * step - SLOT_GAP)) / 2 + n * step);
        fillSlot(*slot, _resources[n]);
        if (count) {
            count->setText("1");
            count->setAutoScale(true);
            count->setX(slot->x() + slot->width() - count->width());
        }
    }
}

void MinePrize::post(const std::string& mineName, const std::string& statName) const {
    const CraftItemData* item = _resources.empty() ? nullptr : ShopListItems::getCraftItem(_resources.front());
    if (!item || !OxaSocApi::api())
        return;
    const std::string prizeName = LangManager::get("craftItem_" + item->name() + "_name");
    // No owner: a story that went out is reported, also when the dialog was closed meanwhile.
    const SocApiNetwork::OnText onPosted(
        [statName](const std::string& postId) {
            Stat::feedPost(statName, player().level(), OxaSocApi::network_user_id(), postId);
        },
        nullptr);
    if (OxaSocApi::isFbAdapter())
        OxaSocApi::fbAction({.action = FBAction::MINE_A_RESOURCE,
                             .descReplaces = {LangManager::get(lower(mineName) + "_text"), prizeName},
                             .explicitlyShared = true,
                             .onDone = onPosted});
    else
        OxaSocApi::api()->sendNoticeOnWall({}, LangManager::get("fb_og_post_desc_mine_resource", prizeName),
                                           WallPostImageType::MINE_FORTUNE_WHEEL, onPosted);
}

void MinePrize::playCollectAnimation(std::function<void()> onEnd, Object* owner) const {
    std::map<int, int> counts;
    for (const int resource : _resources)
        ++counts[resource];

    const auto row = make<Sprite>();
    for (const auto& [resource, count] : counts)
        if (const Ref<Image> icon = iconOf(resource)) {
            const Ref<Sprite> group = countedIcon(icon, count);
            group->setX(row->count() > 0 ? row->width() + COLLECT_GAP : 0);
            row->add(group);
        }
    if (row->count() == 0)
        return;

    row->setName("CollectedResources");
    row->setTouchable(false);
    row->setPosition((DimensionManager::W() - row->width()) / 2, (DimensionManager::H() - row->height()) / 2);
    Root3d::instance().add(row);
    const auto end = [row = row.get(), tell = Callback<>(std::move(onEnd), owner)] {
        tell();
        row->dispose();
    };
    tween(row, 1.5)->delay(1)->to("alpha", 0)->owner(row);
    tween(row, 2)->delay(0.5)->to("y", row->y() - COLLECT_RISE)->onDone(end)->owner(row);
}

} // namespace game
