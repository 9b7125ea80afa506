/*
 * Moves properties of a display object and its children to the values of a state, and back again.
 * An intro records the starting values in the settings, and the outro later uses them as its
 * goals. Each moving object gets one tween, and the first of them reports the end for all.
 */
#include "ui/controls/StateAnimator.h"

#include "engine/display/Filter.h"
#include "engine/display/Sprite.h"
#include "engine/formats/Value.h"
#include "engine/tween/Scheduler.h"

namespace game {

namespace {

/// Follows all steps of the path but the last, and leaves that in `path`. A step that leads nowhere is skipped.
Object* walk(DisplayObject* from, std::string_view& path) {
    Object* object = from;
    // For "icon.scale" the loop steps into the child "icon" and leaves "scale". A node's filter
    // goes before a child named "filter".
    for (size_t dot; (dot = path.find('.')) != path.npos; path.remove_prefix(dot + 1)) {
        const std::string_view step = path.substr(0, dot);
        auto* node = dynamic_cast<DisplayObject*>(object);
        if (node && step == "filter" && node->filter())
            object = node->filter();
        else if (node && node->asSprite() && node->asSprite()->find(step))
            object = node->asSprite()->find(step);
    }
    return object;
}

} // namespace

void StateAnimator::play(DisplayObject* object, TweenSettings* settings, bool intro, std::function<void()> onDone) {
    stop();
    _intro = intro;
    Tween* first = nullptr;
    if (object && settings) {
        // Loops over a copy of the numbers. An outro before any intro finds `from` empty, unless
        // the caller filled it, and is done at once.
        for (const auto& [path, end] : TweenSettings::Numbers(intro ? settings->properties : settings->from)) {
            std::string_view property = path;
            Object* moved = walk(object, property);
            const Value present = moved->getProp(property);
            if (present.isUndefined())
                continue;
            // Recorded only until the first successful play. If an intro from scale 1 to 1.2 is
            // broken off at 1.1 and played again, the outro still leads to 1.
            if (!settings->fromValid)
                settings->from[path] = present.toNumber();
            // Several properties of one object share a tween; a second object gets its own, with
            // the same duration.
            Ref<Tween>& motion = _tweens[moved];
            if (!motion)
                motion = tween(moved, intro ? settings->introTime : settings->outroTime);
            motion->to(property, end);
            first = first ? first : motion.get();
        }
    }
    if (!first)
        return onDone ? onDone() : void();
    settings->fromValid = true;
    first->onDone([this, onDone = std::move(onDone)] {
        // The map is emptied before onDone runs, so playingOutro() is already false there and
        // onDone may start the next play.
        for (const auto& [moved, motion] : std::exchange(_tweens, {}))
            motion->finish();
        if (onDone)
            onDone();
    });
}

void StateAnimator::stop() {
    for (const auto& [moved, motion] : std::exchange(_tweens, {}))
        motion->stop();
}

} // namespace game
