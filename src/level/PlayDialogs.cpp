/*
 * Gives the dialogs of StandInDialogs a look. changed() turns the base's open state into a Card on
 * the layer, whose buttons call back accept() or decline(), so the decisions stay in the base.
 */
#include "level/PlayDialogs.h"

#include "core/GameConstants.h"
#include "core/text/LangManager.h"
#include "core/util/Printable.h"
#include "level/Banners.h"
#include "level/Card.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/LevelState.h"
#include "match3/turn/goals/VictoryCondition.h"

namespace game {

namespace {

// Callers must be ready for null: a banner that didn't load is disposed here instead of being
// handed out.
Ref<DisplayObject> ifLoaded(const Ref<Banner>& banner) {
    if (banner->isLoaded())
        return banner;
    banner->dispose();
    return nullptr;
}

} // namespace

PlayDialogs::PlayDialogs(Sprite& layer) : _layer(&layer) {}

Ref<DisplayObject> PlayDialogs::makeWinnerBonusTitle() {
    return ifLoaded(make<PopupMagification>());
}

Ref<DisplayObject> PlayDialogs::makeWinBanner(Action onDone) {
    return ifLoaded(make<PopupWin>(OnComplete(std::move(onDone), levelOwner())));
}

void PlayDialogs::changed() {
    // Nothing has to be removed, because a card disposes itself when it is answered.
    if (open() == Open::None)
        return;
    const FruitGame& game = *FruitGame::instance();
    // Starts as the card for a lost level; the branches replace only what differs, and the buttons
    // keep their meaning.
    Card::Content card{.title = LangManager::get("lose_lvl_text"),
                       .bad = true,
                       .left = {"BtnExitPopup_normal", [this] { decline(); }},
                       .right = {"BtnReplay_normal", [this] { accept(); }}};
    if (open() == Open::ContinueOffer) {
        const bool timed = game.isGameTypeTime();
        // A bomb decides the title before the kind of limit does, but the text below still follows
        // the limit.
        card.title = LangManager::get(isFromBomb() ? "bomb_end_title" : timed ? "time_end_title" : "move_end_title");
        card.text = timed ? concat("+", GameConstants::ADD_TIME_ON_LEVEL, " ", LangManager::get("buy_15_seconds_text"))
                          : LangManager::get("buy_5_moves_text");
        card.right.picture = "BtnPlay_normal";
    } else if (open() == Open::NoMoves) {
        card.text = LangManager::get("no_comb_text");
    } else {
        // Set to 0 and not left empty, so that the card draws its row of unlit stars.
        card.stars = 0;
        card.text = concat(game.victoryCondition()->completePercent(), "%");
    }
    // A frog that was getting away as the menu opened ends the level behind it.
    if (DisplayObject* menu = _layer->find("Card"))
        menu->dispose();
    _layer->add(make<Card>(std::move(card)));
}

} // namespace game
