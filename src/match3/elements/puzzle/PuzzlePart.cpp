#include "match3/elements/puzzle/PuzzlePart.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

PuzzlePart::PuzzlePart(std::string armatureId, const char* firstMovement, const char* lastMovement)
    : ArmatureAnimation(TesselAtlas::ATLAS_PUZZLE, TesselAtlas::ATLAS_PUZZLE, std::move(armatureId)),
      _firstMovement(firstMovement), _lastMovement(lastMovement) {
    _state = firstMovement;
}

void PuzzlePart::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    PivotPoint::center(armatureClip);
}

void PuzzlePart::onAnimationComplete() {
    if (_state == _lastMovement)
        dispose();
}

} // namespace game
