#pragma once

#include "ui/animation/ArmatureAnimation.h"

#include <string_view>

namespace game {

/// One sign of decay on the first world's road. It belongs to a level, and goes when the player has passed that.
class BaseMapAnim : public ArmatureAnimation {
public:
    int level() const { return _level; }

    // Its movements; each does nothing without art.
    void show() { move("_EMERGING"); }
    void idle() { move("_IDLE"); }
    void vanish() { move("_VANISH"); }
    void hide() { move("_HIDED"); }

    bool needRemove = false; ///< it disposes itself at the end of its movement

protected:
    /// `variants` are the kind's, in the order of their armatures; an unknown `variant` looks like the first.
    BaseMapAnim(std::string kind, std::initializer_list<std::string_view> variants, std::string_view variant,
                int level);

private:
    void addToStageHandler() override;
    void onAnimationComplete() override;
    void move(std::string_view movement);

    std::string _kind;
    int _level;
};

class CrackMapAnim : public BaseMapAnim {
public:
    CrackMapAnim(std::string_view variant, int level)
        : BaseMapAnim("CRACK", {"CrackOne", "CrackTwo", "CrackThree"}, variant, level) {}
};

class WebMapAnim : public BaseMapAnim {
public:
    WebMapAnim(std::string_view variant, int level) : BaseMapAnim("WEB", {"WebSmall", "WebBig"}, variant, level) {}
};

class ThornMapAnim : public BaseMapAnim {
public:
    ThornMapAnim(std::string_view variant, int level)
        : BaseMapAnim("THORN", {"Tentacles_1", "Tentacles_2", "Tentacles_3"}, variant, level) {}

    void play() override { show(); }
};

} // namespace game
