#include "match3/turn/start/StartBoard.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/search/FillSuggest.h"
#include "match3/search/Suggest.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

/// The new one stays: not even the fall that a level may open with breaks it up.
void replace(FruitField& field, Fruit& old, const Ref<Fruit>& fruit) {
    const Slot slot = old.slot();
    fruit->poseByEditor = true;
    field.delFruit(&old);
    field.addStampFruit(fruit, slot);
}

/// The piece on a cell that starts with a stamp or a spirit becomes one of its colour.
void dressStartPiece(FruitField& field, Fruit& piece) {
    const int spawn = piece.cell()->spawnId();
    if (!isOneOf(spawn, SPAWN_STAMP_RAND, SPAWN_SPIRIT_RAND) || piece.isOtherRank() || piece.isBomb() || piece.isFrog())
        return;
    const bool stamp = spawn == SPAWN_STAMP_RAND;
    const int base = stamp && piece.rank() != RANK_TIME ? piece.fruitType() : piece.color();
    const Ref<Fruit> dressed = FruitFactory::create((stamp ? RANK_STAMP : SPIRIT) + base);
    if (!dressed) {
        Log::e("[FruitGame]", "stamp create error in spawn stamp cell, fruitype = ", base);
        return;
    }
    replace(field, piece, dressed);
}

void addStartSuper(FruitField& field) {
    std::vector<Fruit*> fruits = field.getAllFruits();
    Utils::shuffleArray(fruits);
    const auto plain = std::find_if(fruits.begin(), fruits.end(), [](const Fruit* fruit) {
        return fruit->color() > 0 && fruit->rank() == RANK_NONE;
    });
    if (plain != fruits.end())
        replace(field, **plain, FruitFactory::create(RANK_S + (*plain)->color()));
    Log::add("[FruitGame]", "TryAddStartPlusSuper by Amulet: ", plain != fruits.end() ? "SUCCESS" : "");
}

} // namespace

void prepareStartBoard(FruitField& field) {
    LevelParams& level = field.level();
    const bool hasStamps = level.spawns.given && level.stampElements;
    const bool hasSpirits = level.spawns.given && level.hasSpirit();
    if (hasStamps)
        field.generator().calcStampSpawnRandom();
    if (hasSpirits)
        field.generator().calcSpiritSpawnRandom();

    FillSuggest(field).fill();
    if (Suggest::searchPotentialComboFruits(field).empty()) {
        TaskShuffle::tryShuffle(TaskShuffle::getFruitsForShuffle()); // if it fails, the cycle tries again
        field.updateFruitPositions();
    }

    if (hasStamps || hasSpirits) {
        Log::add("[FruitGame]", "add spawns");
        for (Fruit* piece : field.getAllFruits())
            dressStartPiece(field, *piece);
        field.generator().resetCanAddStamp();
        field.generator().resetSpiritRandSpawn();
    }
    if (levelHost().player->getCountById(LevelPlayer::START_PLUS_SUPER) > 0)
        addStartSuper(field);
}

} // namespace game
