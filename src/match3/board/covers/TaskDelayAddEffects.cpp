#include "match3/board/covers/TaskDelayAddEffects.h"

#include "match3/board/FruitField.h"
#include "match3/board/covers/CellChainEffect.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/CellMapleEffect.h"

namespace game {

/// A timer that outlives the task's turn, or its level, places nothing.
void TaskDelayAddEffects::finish() {
    if (isRun() && field())
        addEffect(*field(), _code, _slot);
    TaskDelay::finish();
}

void TaskDelayAddEffects::addEffect(FruitField& field, int code, Slot slot) {
    if (isChainCode(code))
        field.addCellEffect(make<CellChainEffect>(code), slot);
    else if (code == FOG)
        field.addFogEffect(make<CellFogEffect>(true), slot);
    else if (isTypeMaple(code))
        field.addMapleEffect(make<CellMapleEffect>(code), slot);
}

} // namespace game
