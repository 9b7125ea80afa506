#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// A light that follows an element while its set of pictures changes.
class ChangeSetAnimation : public SequenseAnimation {
public:
    explicit ChangeSetAnimation(DisplayObject* fruit, OnComplete onComplete = {});

protected:
    void made() override;
    void addToStageHandler() override;

private:
    void followFruit();

    Weak<DisplayObject> _fruit;
};

} // namespace game
