#include "match3/elements/clouds/AbstractCloud.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/BoardArt.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"

namespace game {
namespace {

void fitToCell(DisplayObject& picture) {
    if (picture.width() > 0) {
        picture.setWidth(CELL_WIDTH);
        picture.setHeight(CELL_WIDTH);
    }
}

} // namespace

void AbstractCloud::draw() {
    createContainer();
    if ((_baseImage = findImage(imageName()))) {
        addCentered(*_baseImage);
        fitToCell(*_baseImage);
    }
}

void AbstractCloud::playDamageAnimation() {
    if (!gameField()) {
        Log::i("playDamageAnimation: no filed");
    } else if (slot() && _baseImage) {
        const Ref<Sprite> burst = createBurst();
        burst->setPosition(center());
        animationLayer()->add(burst);
        fitToCell(*burst);
    }
}

void AbstractCloud::dissolve() {
    _wantDie = true;
    unHighlight();
    if (PlayedLevel* game = PlayedLevel::instance(); game && game->victoryCondition()->isCondition(fruitType())) {
        SoundManager::playSound(MSound::CLOUD_DESTROY_3);
        if (!game->isBossGame()) // there the removal counts it, as a hit on the boss
            game->victoryCondition()->change(fruitType());
        GoalFlights::scoreSpecial(fruitType());
        game->victoryCondition()->draw();
    }
    destroyContainer();
    setVisible(false);
}

} // namespace game
