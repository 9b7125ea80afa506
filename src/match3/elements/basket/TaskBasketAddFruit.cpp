/*
 * Starts one drop in the fruit layer and passes its landing on once. Unless the fruit fills the
 * basket, the task ends immediately and is kept alive by the reference in the layer's callback.
 */
#include "match3/elements/basket/TaskBasketAddFruit.h"

#include "core/log/Log.h"
#include "match3/elements/basket/BasketFruit.h"

namespace game {

TaskBasketAddFruit::TaskBasketAddFruit(Ref<BasketFruit> fruitLayer, bool full, Callback<> onLanded, Slot slot)
    : _fruitLayer(std::move(fruitLayer)), _full(full), _onLanded(std::move(onLanded)), _slot(slot) {}

TaskBasketAddFruit::~TaskBasketAddFruit() = default;

void TaskBasketAddFruit::start() {
    Task::start();
    _fruitLayer->addFruit([self = Ref<TaskBasketAddFruit>(this)] { self->completeAnimation(false); });
    // The layer forgets its callback when it is disposed or another fruit follows, so a timer of
    // the same length makes sure that the turn goes on.
    if (_full)
        later(BasketFruit::DELAY_ADD_FRUIT, [this] { completeAnimation(true); });
    else
        finish();
}

void TaskBasketAddFruit::completeAnimation(bool byDelay) {
    Log::add("TaskBasketAddFruit.completeAnimation", _slot.index(), _finished, byDelay);
    if (std::exchange(_finished, true))
        return;
    std::exchange(_onLanded, {})();
    if (_full)
        finish();
}

void TaskBasketAddFruit::destroy() {
    _fruitLayer = nullptr;
}

} // namespace game
