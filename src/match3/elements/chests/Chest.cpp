#include "match3/elements/chests/Chest.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/text/FontManager.h"
#include "engine/base/Error.h"
#include "engine/display/Glow.h"
#include "engine/text/TextField.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/ElementSettings.h"
#include "match3/elements/chests/ChestAnimation.h"
#include "match3/elements/chests/TaskChestRemove.h"

namespace game {

namespace {

constexpr double TEXT_WIDTH = 60, TEXT_HEIGHT = 40, TEXT_Y = 14, FONT_SIZE = 20;
constexpr Color OUTLINE_COLOR = 0x2B1606;

bool isStrong(const Hit& hit) {
    return hit.byBooster() || hit.initiatorType == GUN ||
           isOneOf(rankFromType(hit.initiatorType), RANK_S, RANK_4H, RANK_4V);
}

} // namespace

Chest::Chest(int code, const Value& config) : Fruit(CHEST, COLOR_NONE) {
    if (code != CHEST) {
        _dropColor = code - CHEST;
        _dropCount = gameField() ? gameField()->generator().dropOfChest(_dropColor) : 1;
    } else if (config.isNone()) {
        throw Error("a chest without a colour needs an entry");
    } else if (const std::map<int, int> drops = ElementSettings::countsByColor(config); !drops.empty()) {
        _dropColor = drops.begin()->first;
        _dropCount = drops.begin()->second;
    }
}

Chest::~Chest() = default;

void Chest::damage(const Hit& hit) {
    if (_life == 0 || !slot())
        return;
    if (isStrong(hit))
        _life = 1;
    _skin->change(_life);
    if (--_life == 0)
        open();
}

void Chest::burnNearCombination(int, const std::vector<Cell*>&) {
    if (cell() && !isInClosedArea() && !cell()->isMaple() && !cell()->isDarkness())
        damage({});
}

void Chest::open() {
    SoundManager::playSound(MSound::BUTTERFLY);
    TaskChestRemove::addChest({slot(), _dropColor, _dropCount});
    countAsCollected();
    gameField()->delFruit(this, true);
    discard(_countText);
}

void Chest::draw() {
    createContainer();
    _container->add(_skin = make<ChestAnimation>(_dropColor, OnComplete([this] { dispose(); }, this)));
    _countText = make<TextField>(TEXT_WIDTH, TEXT_HEIGHT, std::to_string(_dropCount), FontManager::FONT_FIGURES,
                                 FONT_SIZE, WHITE, true);
    _countText->setFilters({make<Glow>(OUTLINE_COLOR, 1, 3, 3, 20)});
    _countText->setAutoScale(true);
    _countText->setY(TEXT_Y);
    addCentered(*_countText);
}

} // namespace game
