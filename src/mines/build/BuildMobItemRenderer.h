#pragma once

#include "engine/formats/Value.h"
#include "mines/home/PictureHolder.h"
#include "ui/view/GUIPart.h"

namespace game {

/// A building in the carousel of the build dialog.
class BuildMobItemRenderer final : public GUIPart {
public:
    /// Its icon or silhouette from the home's pictures, as the cells and their dialog show it; nothing without a home.
    static void showPicture(Sprite& place, const Value& entry, double maxScale = PictureFit().maxScale);

    BuildMobItemRenderer();

    /// With its entry of the catalog.
    void init(const Value& entry);
    const Value& data() const { return _entry; }
    /// Shows the frame.
    void selectBuild(bool on) { showNode("SelectBorder", on); }

private:
    void onConstructComplete() override { selectBuild(false); }

    Value _entry;
};

} // namespace game
