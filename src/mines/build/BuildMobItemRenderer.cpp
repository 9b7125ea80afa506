#include "mines/build/BuildMobItemRenderer.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "mines/home/Buildings.h"
#include "mines/home/HomeLocation.h"
#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

void BuildMobItemRenderer::showPicture(Sprite& place, const Value& entry, double maxScale) {
    const PictureHolder holder(place);
    holder.clear();
    const AssetManagerZip* icons = HomeLocation::iconAssets();
    if (!icons)
        return;
    if (const Ref<Texture> texture = Buildings::iconOrSilhouette(*icons, entry))
        holder.show(texture, {.margin = 10, .drop = 6, .maxScale = maxScale});
    else
        Log::e("[PopupBuildMobile]", "No Icon Texture", entry["name"]);
}

BuildMobItemRenderer::BuildMobItemRenderer()
    : GUIPart(TesselAtlas::COMMON_ATLAS_NAME, TesselBaseDialog::oriented("ItemPanelBuild"),
              &TesselAssets::instance().getAssets()) {}

void BuildMobItemRenderer::init(const Value& entry) {
    _entry = entry;
    setName(concat("Cell", entry["name"].toText()));
    const bool isLocked = !Buildings::isOpen(entry);
    showNode("IconLock", isLocked);
    showNode("tfLocked", isLocked);
    setToken("tfLocked", "disabled_need_level", entry["level"].toInt());
    showPicture(sprite("ContainerImage"), entry);
}

} // namespace game
