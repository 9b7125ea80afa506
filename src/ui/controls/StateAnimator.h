#pragma once

#include "core/Prelude.h"
#include "engine/display/DisplayObject.h"
#include "engine/tween/Tween.h"

#include <map>

namespace game {

/// How a button moves into one of its states and out of it. A key is a property, or a dotted path of children that
/// ends in one: "icon.scale".
struct TweenSettings {
    using Numbers = std::map<std::string, double>;

    double introTime = 0; ///< seconds
    double outroTime = 0;
    Numbers properties; ///< where the intro leads
    Numbers from;       ///< what was found before the first intro; the outro leads back there
    bool fromValid = false;
};

/// Plays one intro or outro at a time.
class StateAnimator {
public:
    ~StateAnimator() { stop(); }

    /// Without settings, or when nothing can be moved, `onDone` is called at once.
    void play(DisplayObject* object, TweenSettings* settings, bool intro, std::function<void()> onDone);
    void stop();
    bool playingOutro() const { return !_tweens.empty() && !_intro; }

private:
    std::map<Object*, Ref<Tween>> _tweens; ///< one for each object that moves
    bool _intro = false;
};

} // namespace game
