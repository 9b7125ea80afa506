#include "widgets/dialog/Celebration.h"

#include "engine/time/Timer.h"
#include "engine/tween/Scheduler.h"
#include "shell/Display.h"
#include "ui/dialogs/DialogContainer.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/effects/MagicRays.h"
#include "ui/effects/PivotPoint.h"
#include "ui/effects/particles/ParticleManager.h"
#include "widgets/level/TweenStar.h"

namespace game {
namespace {

constexpr double DEPTH = 0.25; ///< of the group's height: behind the witch's face
constexpr double TURN_SECONDS = 40;
constexpr double BURST_INTERVAL_MS = 700;

/// Beside the dialog, not in it: it slides by its own width.
void shineBehind(TesselBaseDialog& dialog, Rect body) {
    const auto rays = make<MagicRays>();
    rays->setPosition(body.center().x, body.y + body.height * DEPTH);
    rays->setScale(dialog.scale());
    dialog.parent()->addAt(rays, dialog.parent()->indexOf(&dialog));
    rays->show();
    dialog.on(DialogContainer::START_HIDING, rays, &MagicRays::hide);
}

void turn(DisplayObject& rays) {
    PivotPoint::center(&rays);
    tween(&rays, TURN_SECONDS)->to("rotation", 2 * PI)->repeat(0)->owner(&rays);
}

void throwStars(Sprite& layer, Rect area) {
    const auto timer = make<Timer>(BURST_INTERVAL_MS);
    timer->on(Timer::TIMER, &layer, [&layer, area] {
        if (Display::mapAssets())
            ParticleManager::throwSparks(&layer, area);
    });
    timer->start();
}

} // namespace

void celebrate(TesselBaseDialog& dialog, Sprite& group) {
    shineBehind(dialog, group.boundsIn(dialog.parent()));
    int swaying = 0;
    for (const std::vector<Ref<DisplayObject>> pictures = group.children(); DisplayObject * picture : pictures) {
        if (picture->name().ends_with("Rays"))
            turn(*picture);
        if (picture->name().ends_with("Confetti")) {
            throwStars(group, picture->bounds());
            make<TweenStar>(*picture, swaying++);
        }
    }
}

} // namespace game
