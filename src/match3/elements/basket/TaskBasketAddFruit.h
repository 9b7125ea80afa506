#pragma once

#include "engine/base/Callback.h"
#include "match3/play/Task.h"
#include "rules/Slot.h"

namespace game {

class BasketFruit;

/// Drops one fruit into a basket. The turn goes on meanwhile, except for the fruit that fills the basket: that one is
/// seen to land before the basket goes.
class TaskBasketAddFruit : public Task {
public:
    /// `onLanded` comes at most once, and for a fruit that does not fill the basket after the task has ended.
    TaskBasketAddFruit(Ref<BasketFruit> fruitLayer, bool full, Callback<> onLanded, Slot slot);
    ~TaskBasketAddFruit() override;

    void start() override;
    void destroy() override;

private:
    void completeAnimation(bool byDelay);

    Ref<BasketFruit> _fruitLayer;
    bool _full;
    Callback<> _onLanded;
    Slot _slot; ///< for the log
    bool _finished = false;
};

} // namespace game
