#include "mines/home/BuildHintManager.h"

#include "engine/base/RunState.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "mines/home/BuildHint.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

constexpr double CLEARANCE = 10;
constexpr double FADE_SECONDS = 0.2;

struct TheHint {
    Ref<BuildHint> view;
    Ref<Object> showing; ///< from show() to hide(); owns the wait and the fade
};

void appear() {
    const TheHint& hint = runState<TheHint>();
    hint.view->setAlpha(0);
    hint.view->setVisible(true);
    Root3d::instance().add(hint.view);
    tween(hint.view, FADE_SECONDS)->to("alpha", 1)->owner(hint.showing);
}

} // namespace

void BuildHintManager::initHint() {
    if (Ref<BuildHint>& view = runState<TheHint>().view; !view) {
        view = make<BuildHint>();
        view->setTouchable(false);
    }
}

void BuildHintManager::show(double x, double y, const std::string& building, int state, const Value& needs,
                            bool hideResources) {
    initHint();
    TheHint& hint = runState<TheHint>();
    if (hint.showing)
        return;
    hint.view->update(building, state, needs, hideResources);
    hint.view->setPosition(x - hint.view->width() / 2, y - hint.view->height() - CLEARANCE);
    hint.view->setVisible(false);
    hint.showing = make<Object>();
    after(TIME_TO_SHOW_HINT, appear, hint.showing);
}

void BuildHintManager::hide() {
    TheHint& hint = runState<TheHint>();
    if (!hint.showing)
        return;
    discard(hint.showing);
    hint.view->setAlpha(0);
}

} // namespace game
