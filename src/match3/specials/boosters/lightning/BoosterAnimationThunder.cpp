/*
 * Shows the lightning's aim and strike. While the player aims, setCellFocus() fades prebuilt
 * lights over the cells that lightningSelection() gives for the focus. A use schedules strike(),
 * which sends a delayed bolt from the focused cell to each other selected one, and a bolt that
 * arrives leads to explode(). _boltsInFlight counts the bolts that have not landed; when the last
 * explosion is over, endStrike() stops the charges, fades the crackles and reports the end.
 */
#include "match3/specials/boosters/lightning/BoosterAnimationThunder.h"

#include "core/log/Log.h"
#include "core/util/NumberUtilities.h"
#include "core/util/Printable.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/Flourish.h"
#include "match3/board/FruitField.h"
#include "match3/specials/boosters/lightning/BoosterThunderBolt.h"
#include "match3/specials/boosters/lightning/BoosterThunderSequence.h"
#include "match3/specials/boosters/lightning/LightningSelection.h"
#include "match3/specials/supers/SuperEffects.h"

namespace game {

namespace {

using namespace TesselAtlas;

constexpr BoosterFigure::Art THUNDER_CURSOR{ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_LIGHTNING_CURSOR,
                                            "BoosterThunderCursorShow", "BoosterThunderCursorIdle"};
constexpr BoosterThunderSequence::Art ACTION{"BoosterThunderAction", 20, 1};
constexpr BoosterThunderSequence::Art EXPLOSION{"BoosterThunderCell", 30, 1};
constexpr Point EXPLOSION_OFFSET{-13, -15};
constexpr double LIGHT_FADE_TIME = 0.5;
constexpr double CRACKLE_FADE_TIME = 0.25;
constexpr double STRIKE_DELAY = 1;
constexpr double STRUCK_CELLS_PER_SECOND = 20; ///< the more there are, the longer the bolts are spread out
constexpr double BOLT_DELAY_STEP = 0.1;

void charge(Fruit* fruit) {
    if (fruit)
        fruit->playThunderCharge();
}

} // namespace

BoosterAnimationThunder::BoosterAnimationThunder() : BoosterAnimationBase(THUNDER_CURSOR) {}

/// All lights are built now, so that a change of the focus only fades them.
void BoosterAnimationThunder::init() {
    BoosterAnimationBase::init();
    _lightHolder = make<Sprite>();
    for (const Cell* cell : field().getAllCells()) {
        const Slot slot = cell->slot();
        const auto light =
            make<ArmatureAnimation>(ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_LIGHTNING_HIGHLITE);
        light->setName(concat("cellLight", slot.x(), slot.y()));
        light->setPosition(slot.center());
        light->setAlpha(0);
        _lightHolder->add(light);
        _lights.set(slot, light);
    }
    show(_lightHolder, field().cellEffectsLayer(), {});
}

std::vector<Slot> BoosterAnimationThunder::getSelectedCells() const {
    return lightningSelection(field(), _focus);
}

void BoosterAnimationThunder::startAnimateUseBooster(Slot target, std::function<void()> onUse,
                                                     std::function<void()> onComplete) {
    _onComplete = OnComplete(std::move(onComplete), _use);
    // onUse is queued ahead of the strike because strike() clears the focus, after which
    // getSelectedCells() has nothing to give. Without a cursor onUse runs at once, while the
    // strike still waits its second.
    if (playCursor(target, "BoosterThunderCursorAction")) {
        call(STRIKE_DELAY, std::move(onUse), _use);
    } else {
        Log::w("cursor isn't created. nothing animate");
        onUse();
    }
    const auto strikeNow = [this] { strike(); };
    call(STRIKE_DELAY, strikeNow, _use);
}

void BoosterAnimationThunder::destroy() {
    // The lights exist only between init() and here, so a call with nothing set up leaves no
    // warning.
    if (_lightHolder)
        Log::w("Destroy thunder animation");
    _focus = {};
    _lightHolder = nullptr;
    _lights = {};
    _crackles.clear();
    _boltsInFlight = 0;
    BoosterAnimationBase::destroy();
}

void BoosterAnimationThunder::setCellFocus(Slot slot) {
    if (slot == _focus)
        return;
    const auto fadeSelection = [this](double alpha) {
        for (const Slot selected : getSelectedCells()) {
            Sprite* light = _lights[selected];
            // A cell in both the old and the new selection has just been given a fade to 0; it is
            // removed here so that the fade to 1 wins.
            scheduler().removeTweens(light);
            tween(light, LIGHT_FADE_TIME, "easeOut")->to("alpha", alpha)->owner(_use);
        }
    };
    // The selection is worked out from _focus at each call, so the old lights must be put out
    // before the focus changes and the new ones lit after it.
    fadeSelection(0);
    _focus = slot;
    fadeSelection(1);
}

void BoosterAnimationThunder::strike() {
    const Slot origin = _focus;
    const auto action = make<BoosterThunderSequence>(ACTION);
    action->centerPivot();
    show(action, field().animationLayer(), origin.center());
    charge(field().getFruitAt(origin));
    showCrackle(origin);

    const std::vector<Slot> struck = getSelectedCells();
    // Ten struck cells give 10 / 20 = 0.5, so their bolts start at random between 0 and 0.5 s, in
    // steps of 0.1.
    const double longestDelay = static_cast<double>(struck.size()) / STRUCK_CELLS_PER_SECOND;
    for (const Slot slot : struck)
        if (slot != origin)
            sendBolt(origin, slot, NumberUtilities::random(0, longestDelay, BOLT_DELAY_STEP));
    // This empties the selection, so it has to come after the struck cells have been read.
    unHightlightAll();
    // If the origin was the only target, no bolt will ever reach explode(), and the strike must be
    // ended here.
    if (_boltsInFlight == 0)
        endStrike();
}

void BoosterAnimationThunder::sendBolt(Slot from, Slot to, double delay) {
    const auto bolt = make<BoosterThunderBolt>(to.center() - from.center(),
                                               OnComplete([this, from, to] { explode(from, to); }, _use));
    show(bolt, field().animationBackLayer(), from.center());
    // Counted when sent, not when it starts to move. Otherwise an early bolt could bring the count
    // to zero while others still wait out their delay.
    ++_boltsInFlight;
    const auto start = [waiting = bolt.get()] { waiting->play(); };
    // The bolt owns its own wait, so the raw pointer in the callback is not used once the bolt is
    // gone.
    call(delay, start, bolt);
}

void BoosterAnimationThunder::explode(Slot origin, Slot slot) {
    Flourish::showBetween("Arc", origin.center(), slot.center()); // the bolt itself has crept along under the pieces
    showCrackle(slot);
    const auto explosion = make<BoosterThunderSequence>(EXPLOSION);
    show(explosion, field().animationLayer(), slot.corner() + EXPLOSION_OFFSET);
    charge(field().getFruitAt(slot));
    // The last bolt to land need not be the last one sent. Its explosion alone carries the end of
    // the strike, so the end waits until that animation has played out.
    if (--_boltsInFlight == 0)
        explosion->setOnComplete(OnComplete([this] { endStrike(); }, _use));
}

void BoosterAnimationThunder::showCrackle(Slot slot) {
    if (Flourish* crackle = Flourish::show("Crackle", slot.center()))
        _crackles.emplace_back(crackle);
}

void BoosterAnimationThunder::endStrike() {
    // The focus was cleared in strike(), so the struck cells can no longer be looked up; the
    // charge is stopped on all fruits instead.
    for (Fruit* fruit : field().getAllFruits())
        fruit->stopThunderCharge();
    for (const Ref<Flourish>& crackle : std::exchange(_crackles, {}))
        SuperEffects::fadeAway(*crackle, CRACKLE_FADE_TIME); // while the pieces burst one after the other
    // The callback leaves the member before it runs, so it comes once, and a new use begun inside
    // it can store its own.
    std::exchange(_onComplete, {})();
}

} // namespace game
