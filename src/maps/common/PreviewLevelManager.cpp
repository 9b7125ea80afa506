#include "maps/common/PreviewLevelManager.h"

#include "assets/AssetManagerZip.h"
#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "maps/common/MapLevel.h"
#include "maps/common/MicroField.h"
#include "maps/common/PreviewLevel.h"
#include "shell/Display.h"

namespace game {
namespace {

constexpr double LIFT = 23;
constexpr double DIMMED = 0.2;

struct Preview {
    Ref<PreviewLevel> bubble;
    Weak<MapLevel> button; ///< none while the bubble is hidden
    Weak<DisplayObject> dimmedChip;
};

void undim(Preview& preview) {
    if (preview.dimmedChip)
        preview.dimmedChip->setAlpha(1);
    preview.dimmedChip.reset();
}

} // namespace

void PreviewLevelManager::show(MapLevel* button, Sprite& container, const MapLevel* playersButton,
                               DisplayObject* playersChip, int offsetX) {
    Preview& preview = runState<Preview>();
    if (!button || preview.button.get() == button)
        return;
    preview.button = button;
    init();
    preview.bubble->setBoard(button->groundMap(), Display::mapAssets());
    const Point place = button->position() + Point{double(offsetX), -LIFT};
    container.add(preview.bubble);
    preview.bubble->setPosition(button->parent() ? button->parent()->matrixTo(&container).apply(place) : place);
    preview.bubble->popUp();

    undim(preview);
    if (!playersChip)
        return;
    playersChip->setAlpha(button == playersButton ? DIMMED : 1);
    if (button == playersButton)
        preview.dimmedChip = playersChip;
}

void PreviewLevelManager::hide() {
    Preview& preview = runState<Preview>();
    if (!preview.button)
        return;
    preview.button.reset();
    undim(preview);
    preview.bubble->shrinkAway();
}

void PreviewLevelManager::init() {
    Preview& preview = runState<Preview>();
    // A map that ends while the bubble is on it disposes that too.
    if (preview.bubble && !preview.bubble->disposed())
        return;
    Log::add("PreviewLevelManager.init");
    preview.bubble = make<PreviewLevel>();
}

void PreviewLevelManager::destruct() {
    Log::add("PreviewLevelManager.destruct");
    Preview& preview = runState<Preview>();
    undim(preview);
    if (preview.bubble)
        preview.bubble->dispose();
    preview = {};
    MicroField::destruct();
}

} // namespace game
