#include "level/witch/WitchContainer.h"

#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"

namespace game {

namespace {

constexpr double FIGURE_Y = -25;

/// Of this play of the level.
struct Offer {
    bool wasTaken = false;
};

/// None while the player has unlocked none.
Booster* drawOffer() {
    std::vector<Booster*> offers;
    for (Booster* item : ShopListItems::getListItems())
        if (item->showInShop() && item->need() <= player().mirel_level() && item->type() == Booster::TYPE_BOOSTER)
            offers.push_back(item);
    return offers.empty() ? nullptr : offers[toInt32(effectRandom() * static_cast<double>(offers.size()))];
}

} // namespace

void WitchContainer::initialize() {
    getParent()->add(_inner);
    setAnimation(WitchGameAnimation::WITCH_STATE_IDLE);
    _inner->on(DisplayObject::FRAME, this, &WitchContainer::setWitchAnimationSpell);
}

void WitchContainer::setAnimation(WitchGameAnimation::State state) {
    if (ended() || (_animation && _animation->state() == state))
        return;
    const bool spell = state == WitchGameAnimation::WITCH_STATE_SPELL;
    getParent()->setTouchable(spell);
    cleanAnimation();
    _animation =
        make<WitchGameAnimation>(state, spell ? drawOffer() : nullptr, [] { levelState<Offer>().wasTaken = true; });
    _animation->setY(FIGURE_Y);
    _inner->add(_animation);
}

void WitchContainer::cleanAnimation() {
    discard(_animation);
}

void WitchContainer::setWitchAnimationSpell() {
    const FruitGame* game = FruitGame::instance();
    if (!game || !game->loseCondition() || game->isWinnerBonus())
        return;
    const LoseCondition& limit = *game->loseCondition();
    if (levelState<Offer>().wasTaken ||
        limit.left() > (game->isGameTypeTime() ? MIN_COUNT_SEC_SPELL : MIN_COUNT_STEPS_SPELL))
        setAnimation(WitchGameAnimation::WITCH_STATE_IDLE);
    else if (limit.left() < limit.start())
        setAnimation(WitchGameAnimation::WITCH_STATE_SPELL);
}

} // namespace game
