#include "match3/turn/start/BoardBuilder.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellChainEffect.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/CellMapleEffect.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/board/fruit/StorageFruit.h"

namespace game::BoardBuilder {
namespace {

void linkCoveredCells(FruitField& field, StorageFruit& element) {
    for (GridPoint offset : element.kind().covers)
        if (Cell* cell = field.getCellAt(element.slot() + offset))
            element.addStorageCell(*cell);
}

/// No hit would ever reach an element on a cell that a larger one covers.
void placeElement(FruitField& field, Slot slot) {
    const int code = field.level().fruitsAndCells(slot);
    if (const Cell* cell = field.getCellAt(slot); cell && cell->isStorage() && ElementKind::madeBy(code)) {
        Log::w("[BoardBuilder] element", code, "left out: a larger one covers", slot);
        return;
    }
    const ElementEntry* entry = field.level().getElementDataAt(slot);
    const Ref<Fruit> fruit = FruitFactory::create(code, entry ? entry->data : Value());
    if (!fruit)
        return;
    fruit->poseByEditor = true;
    if (!field.addStampFruit(fruit, slot))
        fruit->dispose();
    else if (StorageFruit* large = entry && entry->isStorage ? fruit.as<StorageFruit>() : nullptr)
        linkCoveredCells(field, *large);
}

/// Groups can be formed only when all ices exist, and an ice's picture depends on its group.
void placeIces(FruitField& field) {
    const LevelParams& level = field.level();
    std::vector<CellIceEffect*> ices;
    for (Slot slot : ALL_SLOTS) {
        if (level.ices[slot] == 0)
            continue;
        const auto ice = make<CellIceEffect>(slot, level.getIceDataAt(slot), level.ices[slot]);
        field.addIceEffect(ice, slot);
        if (!field.isNoneCell(slot))
            ices.push_back(ice);
    }
    for (CellIceEffect* ice : ices)
        ice->parseConfig();
    std::for_each(ices.rbegin(), ices.rend(), [](CellIceEffect* ice) { ice->show(); });
}

} // namespace

void populate(FruitField& field) {
    const LevelParams& level = field.level();
    for (Slot slot : ALL_SLOTS)
        placeElement(field, slot);
    for (Slot slot : ALL_SLOTS)
        if (isChainCode(level.cellEffects[slot]))
            field.addCellEffect(make<CellChainEffect>(level.cellEffects[slot]), slot);
    for (Slot slot : ALL_SLOTS)
        if (level.maples[slot] != 0)
            field.addMapleEffect(make<CellMapleEffect>(level.maples[slot]), slot);
    for (Slot slot : ALL_SLOTS)
        if (level.doors[slot] != 0)
            field.addDoorEffect(make<CellDoorEffect>(level.getDoorDataAt(slot)), slot);
    for (Slot slot : ALL_SLOTS)
        if (level.fogs[slot] != 0)
            field.addFogEffect(make<CellFogEffect>(), slot);
    placeIces(field);
    if (level.doors.given)
        field.initCloseArea();
    for (Cell* cell : field.getAllCells())
        if (const int id = level.spawns[cell->slot()])
            cell->setSpawn(Spawn(id));
}

} // namespace game::BoardBuilder
