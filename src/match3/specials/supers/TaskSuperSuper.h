#pragma once

#include "match3/play/Task.h"
#include "match3/specials/supers/SwapSuperSuperAnimation.h"

namespace game {

/// Two swapped supers clear the whole board, in rings that spread from the pair. Neither doors nor jewels stop them.
class TaskSuperSuper : public Task {
public:
    /// `first` is the one that the player's gesture started from.
    TaskSuperSuper(Fruit* first, Fruit* second) : _first(first), _second(second) {}
    void start() override;

private:
    void onMerged();
    void queueRings(const std::vector<WaveRing>& rings);
    void queueHits(const WaveRing& ring);
    void putInFront(Ref<Task> task);

    Fruit* _first;
    Fruit* _second;
    Ref<SwapSuperSuperAnimation> _merge;
};

} // namespace game
