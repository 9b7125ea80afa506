#pragma once

#include "ui/controls/BaseControl.h"

#include <functional>
#include <string_view>

namespace eng {
class Tween;
}

namespace game {

class BossAnimation;

/// The figure of the boss: it idles, flinches at a hit, or winds up for its strike. How it idles tells its health at
/// the moment when it began to. An upright screen shows a still picture in its place, which follows it in its posture.
class BossContainer : public BaseControl {
public:
    enum Kind { TYPE_IDLE_BOSS, TYPE_DAMAGE_BOSS, TYPE_ATTACK_BOSS };

    BossContainer(DisplayObject* node, DisplayObject* picture);
    ~BossContainer() override;

    /// False for the kind that it shows: `onDone` then never comes, nor does it when another kind cuts this one short.
    bool setAnimation(Kind kind, std::function<void()> onDone = {});
    /// Idles anew, whatever it showed.
    void reset() { show(TYPE_IDLE_BOSS, {}); }
    BossAnimation* animation() const { return _animation; }

private:
    void initialize() override;
    void show(Kind kind, std::function<void()> onDone);
    void pose(Kind kind);
    Tween* lean(double seconds, std::string_view curve, double height, double angle);

    DisplayObject* _picture;
    double _pictureScale;
    Ref<Sprite> _inner = make<Sprite>();
    Ref<BossAnimation> _animation;
    Kind _currentAnimationType = TYPE_IDLE_BOSS;
};

} // namespace game
