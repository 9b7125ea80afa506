/*
 * Draws the pointer of a blue super as an armature that lets touches through, centring and scaling
 * it once its clip exists on the stage.
 */
#include "match3/specials/supers/blue/BlueCursor.h"

#include "assets/TesselAtlas.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

namespace game {

BlueCursor::BlueCursor()
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_BLUE5_CURSOR,
                        "Blue5ActionCursor") {
    setTouchable(false);
}

void BlueCursor::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
    // Without a running level there is no panel to ask, and the clip keeps its own scale.
    if (const PlayedLevel* game = PlayedLevel::instance())
        armatureClip->setScale(game->panel()->fieldScale());
}

} // namespace game
