#include "match3/board/covers/CellMapleEffect.h"

#include "core/log/Log.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Error.h"
#include "match3/animations/Match3Animation.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/MapleLeafFlight.h"
#include "match3/play/LevelState.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"

namespace game {
namespace {

// By the leaves that are left.
constexpr const char* IMAGE_NAMES[] = {nullptr, "Leaf_3", "Leaf_2", "Leaf_1"};
constexpr int FLASH_COLORS[] = {COLOR_YELLOW, COLOR_BLUE, COLOR_RED};

} // namespace

CellMapleEffect::CellMapleEffect(int code) : _life(MAPLE3 - std::clamp(code, MAPLE, MAPLE3) + 1) {}

void CellMapleEffect::made() {
    CellEffect::made();
    draw();
    Log::i("CELL_EFFECT_MAPLE added succesfully", _life);
}

void CellMapleEffect::draw() {
    discard(_image);
    if (_life > 0)
        _image = addImage(IMAGE_NAMES[_life]);
}

void CellMapleEffect::damage(int boosterId) {
    Log::i("[CellMapleEffect]::damage", boosterId, _life);
    if (wantDie())
        return;
    --_life;
    SoundManager::playSound(MSound::CLOUD_DESTROY_3);
    showAbove(make<Match3Animation>(RANK_NONE, FLASH_COLORS[_life]), {center().x, y()});
    if (isGoal(MAPLE))
        collectLeaf();
    draw();
}

/// When it counts is settled at the hit, so a clock that runs down during the flight cannot make it count twice.
void CellMapleEffect::collectLeaf() {
    PlayedLevel& game = *PlayedLevel::instance();
    if (game.isBossGame())
        ++game.damageToBossByStep;
    OnComplete countLater;
    if (isLimitNear())
        game.countLanded(MAPLE);
    else
        countLater = {[&game, onItsWay = OnItsWay::note()] { game.countLanded(MAPLE); }, levelOwner()};
    try {
        const std::optional<Point> place = game.placeOfGoal(MAPLE);
        if (!place)
            throw Error("no slot for maple leaves");
        const Point goal = game.field()->animationLayer()->toLocal(*place);
        showAbove(make<MapleLeafFlight>(_life, goal - center(), countLater), center());
    } catch (const std::exception& error) {
        Log::e(concat(LOG_CH, "::flyTo - error "), error);
        countLater();
    }
}

} // namespace game
