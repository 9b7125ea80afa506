#include "match3/elements/frogs/Frog.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/frogs/FrogAnimation.h"
#include "match3/elements/frogs/FrogEffects.h"
#include "match3/elements/frogs/TaskFrogSuccession.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

constexpr int FIRST_FAR_COLUMN = 5;
constexpr int NEAR_HOPS = 2, FAR_HOPS = 3;
constexpr Point LIGHT_VORTEX_OFFSET{-5, -10};

} // namespace

Frog::Frog(int color) : Fruit(RANK_FROG + color, color) {}

Frog::~Frog() = default;

Ref<Frog> Frog::replace(Fruit& piece) {
    const Slot slot = piece.slot();
    const auto frog = make<Frog>(piece.color());
    gameField()->delFruit(&piece);
    gameField()->addFruit(frog, slot);
    SoundManager::playSound(MSound::FROG_SOUND);
    return frog;
}

void Frog::draw() {
    createContainer();
    _baseImage = getStaticIcon(id()); // not shown: the boosters' glows take their shape from it
    _container->add(_skin = make<FrogAnimation>(color()));
}

Slot Frog::firstSlotAbove() const {
    Slot above = slot() + NEAR_TOP;
    while (gameField()->isWhiteCell(above))
        above = above + NEAR_TOP;
    return above;
}

bool Frog::isLose() const {
    return gameField()->isNoneCell(slot() + NEAR_TOP) || !firstSlotAbove();
}

Fruit* Frog::swapFruit() const {
    const Slot above = firstSlotAbove();
    return gameField()->canSwap(above) ? gameField()->getFruitAt(above) : nullptr;
}

bool Frog::isAvaliableForAction() {
    if (std::exchange(_isNew, false))
        return false;
    const Fruit* target = swapFruit();
    return target && !target->isFrog() && gameField()->canSwapThroughDoor(slot(), target->slot()) && cell()->canSwap();
}

void Frog::animateJump() {
    SoundManager::playSound(MSound::FROG_SOUND);
    _skin->jump();
}

void Frog::animateLose(OnComplete onLose) {
    Log::i("[Frog]::animateLose");
    EventManager::add(GameEvent::CONTINUE_LEVEL_FROM_PREFAIL, this, &Frog::continueLevel);
    _onLose = std::move(onLose);
    _container->add(make<FrogFlashAnimation>());
    _skin->startAnimationLose(OnComplete([this] { hopAway(); }, this));
}

void Frog::hopAway() {
    const int hops = slot().x() >= FIRST_FAR_COLUMN ? FAR_HOPS : NEAR_HOPS;
    PlayedLevel::instance()->panel()->flyFrogToGlory(this, hops, OnComplete([this] { stopAnimation(); }, this));
}

void Frog::stopAnimation() {
    if (_onLose)
        _container->addAt(make<VortexDarkAnimation>(std::exchange(_onLose, {})), 0);
    _skin->stopAnimation();
}

void Frog::showLightVortex() const {
    const auto vortex = make<VortexLightAnimation>();
    vortex->setPosition(center() + LIGHT_VORTEX_OFFSET);
    gameField()->fruitLayer()->addAt(vortex, 0);
}

void Frog::continueLevel() {
    Log::i("[Frog]::continueLevel");
    showLightVortex();
    TaskManager& tasks = *PlayedLevel::instance()->taskManager();
    tasks.addUrgentTask(make<TaskFrogSuccession>(slot().x()));
    gameField()->delFruit(this);
    Log::add("[Frog] this =", toString());
    tasks.addUrgentTask(make<TaskFall>());
}

} // namespace game
