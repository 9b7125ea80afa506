/*
 * Holds at most one lesson for the running level and passes the turn's questions on to it. A new
 * level drops the old lesson first and makes another only if its description has steps. A lesson
 * may dispose itself while the reference is still held, so that reference alone does not mean that
 * a tutorial runs.
 */
#include "tutorials/HelperTL.h"

#include "match3/host/LevelHost.h"
#include "rules/LevelParams.h"
#include "tutorials/level/Lesson.h"

namespace game {

void HelperTL::install() {
    levelHost().tutorial = make<HelperTL>();
}

HelperTL::HelperTL() = default;

HelperTL::~HelperTL() = default;

bool HelperTL::learnGame(FruitField& field, const LevelParams& level) {
    destroyHelper(true);
    if (!hasTutorIn(level))
        return false;
    _lesson = make<Lesson>(field, LessonStep::read(level.tutorial));
    return true;
}

void HelperTL::destroyHelper(bool force) {
    // By force the lesson goes silently; otherwise it also announces its completion, as after a
    // last step.
    if (hasInstance())
        force ? _lesson->dispose() : _lesson->complete();
    _lesson = nullptr;
}

void HelperTL::onResize() {
    if (onScreen())
        _lesson->redraw();
}

bool HelperTL::hasTutorIn(const LevelParams& level) const {
    // Steps are read up to the first one without cells, so an empty first one means no tutorial at
    // all.
    return !level.tutorial.suggestCords[0].isNone();
}

bool HelperTL::hasInstance() const {
    return _lesson && !_lesson->disposed();
}

bool HelperTL::onScreen() const {
    return _lesson && _lesson->shownStep();
}

bool HelperTL::canTouchCell(Slot slot) const {
    return onScreen() && _lesson->shownStep()->canTouchCell(slot);
}

bool HelperTL::isFreeBooster(int boosterId) const {
    return onScreen() && _lesson->shownStep()->booster == boosterId;
}

} // namespace game
