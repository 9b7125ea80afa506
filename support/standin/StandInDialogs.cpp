#include "standin/StandInDialogs.h"

#include "engine/base/Callback.h"
#include "match3/play/LevelState.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/Continuation.h"
#include "match3/turn/FruitGame.h"

namespace game {

void StandInDialogs::showContinueOffer(bool fromBomb) {
    FruitGame& game = *FruitGame::instance();
    _fromBomb = fromBomb;
    show(Open::ContinueOffer, Callback<>([&game] { Continuation::goOn(game, Continuation::FOR_COINS); }, levelOwner()),
         Callback<>([&game] { Continuation::giveUp(game); }, levelOwner()));
}

void StandInDialogs::showLoss(Loss loss) {
    show(Open::Loss, loss.restartLevel, [loss] {
        loss.ifLoseLevel();
        loss.quit();
    });
}

void StandInDialogs::showNoMoves(NoMoves noMoves) {
    show(Open::NoMoves, noMoves.restartLevel, noMoves.quit);
}

void StandInDialogs::accept() {
    press(_accept);
}

void StandInDialogs::decline() {
    press(_decline);
}

void StandInDialogs::show(Open dialog, Action accept, Action decline) {
    _open = dialog;
    _accept = std::move(accept);
    _decline = std::move(decline);
    FruitGame::instance()->onShowPopup();
}

void StandInDialogs::press(Action button) {
    if (std::exchange(_open, Open::None) == Open::None)
        return;
    _accept = _decline = nullptr;
    button();
    if (FruitGame* game = FruitGame::instance(); game && _open == Open::None) {
        game->startTimer();
        game->onHidePopup();
    }
}

} // namespace game
