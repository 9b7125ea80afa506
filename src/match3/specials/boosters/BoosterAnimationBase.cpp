/*
 * Holds what a booster shows during one use and takes it all away at the end. A use begins with
 * init, which makes the object that owns its callbacks; startAnimateCursor, show and playCursor
 * then add to it. The derived presenters build on these steps and end in the destroy of this
 * class.
 */
#include "match3/specials/boosters/BoosterAnimationBase.h"

#include "engine/tween/Scheduler.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/FieldCursor.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/fireball/BoosterAnimationFireball.h"
#include "match3/specials/boosters/frozen/BoosterAnimationFrozen.h"
#include "match3/specials/boosters/lightning/BoosterAnimationThunder.h"
#include "match3/specials/boosters/tornado/BoosterAnimationTornado.h"

namespace game {

BoosterAnimationBase* BoosterAnimationBase::getBoosterAnim(int boosterId) {
    switch (boosterId) {
    case BOOSTER_FIREBALL: return &BoosterAnimationFireball::instance();
    case BOOSTER_TORNADO: return &BoosterAnimationTornado::instance();
    case BOOSTER_FROZEN: return &BoosterAnimationFrozen::instance();
    case BOOSTER_LIGHTING: return &BoosterAnimationThunder::instance();
    default: return nullptr;
    }
}

FruitField& BoosterAnimationBase::field() {
    return *PlayedLevel::instance()->field();
}

LevelScreen& BoosterAnimationBase::screen() {
    return *PlayedLevel::instance()->panel();
}

void BoosterAnimationBase::init() {
    destroy();
    _use = make<Object>();
}

void BoosterAnimationBase::startAnimateCursor(FieldCursor& cursor) {
    _screenCursor = &cursor;
    _cursor = make<BoosterFigure>(_cursorArt);
    cursor.attachCursorAniamtion(_cursor);
}

void BoosterAnimationBase::destroy() {
    // The owner goes before the cursor: a figure cut short in its action queues its callback once
    // more, and that callback is bound to this owner.
    discard(_use);
    discard(_cursor);
    // By the time a strike has faded, the screen's cursor may be that of the next aim.
    if (const FieldCursor* own = std::exchange(_screenCursor, nullptr).get();
        own && own == screen().cursor().getCursor())
        screen().cursor().removeCursor();
    // The list is emptied before the first picture is disposed, so a second destroy finds nothing
    // left.
    for (const Ref<DisplayObject>& picture : std::exchange(_shown, {}))
        picture->dispose();
}

void BoosterAnimationBase::show(Ref<DisplayObject> picture, Sprite* layer, Point position) {
    picture->setPosition(position);
    layer->add(picture);
    _shown.push_back(std::move(picture));
}

bool BoosterAnimationBase::playCursor(Slot slot, const char* movement, std::function<void()> onFinish) {
    // The cursor has been invisible while aiming, so it is moved to the target and made opaque
    // before its action plays.
    if (_cursor && _cursor->onStage()) {
        screen().cursor().setCursorPos(slot);
        screen().cursor().setCursorAlpha(1);
        _cursor->playAction(movement, OnComplete(std::move(onFinish), _use));
        return true;
    }
    // Without a visible cursor the callback still comes, so whoever waits for the strike is not
    // left hanging.
    if (onFinish)
        call(0, std::move(onFinish), _use);
    return false;
}

} // namespace game
