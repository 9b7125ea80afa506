#pragma once

#include "ui/controls/BaseControl.h"

#include <functional>

namespace game {

class BossAnimation;

/// The figure of the boss: it idles, flinches at a hit, or winds up for its strike. How it idles tells its health at
/// the moment when it began to.
class BossContainer : public BaseControl {
public:
    enum Kind { TYPE_IDLE_BOSS, TYPE_DAMAGE_BOSS, TYPE_ATTACK_BOSS };

    explicit BossContainer(DisplayObject* node);
    ~BossContainer() override;

    /// False for the kind that it shows: `onDone` then never comes, nor does it when another kind cuts this one short.
    bool setAnimation(Kind kind, std::function<void()> onDone = {});
    /// Idles anew, whatever it showed.
    void reset() { show(TYPE_IDLE_BOSS, {}); }
    BossAnimation* animation() const { return _animation; }

private:
    void initialize() override;
    void show(Kind kind, std::function<void()> onDone);

    Ref<Sprite> _inner = make<Sprite>();
    Ref<BossAnimation> _animation;
    Kind _currentAnimationType = TYPE_IDLE_BOSS;
};

} // namespace game
