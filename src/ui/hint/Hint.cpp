#include "ui/hint/Hint.h"

#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/hint/HintBubble.h"

namespace game {

namespace {

constexpr Point BESIDE_FINGER{8, 18};

const IHintObject* withText(const DisplayObject* object) {
    const auto* carrier = dynamic_cast<const IHintObject*>(object);
    return carrier && !carrier->hint().empty() ? carrier : nullptr;
}

class Tooltip : public Object {
public:
    void watch(Sprite* root) {
        _root = root;
        root->on(TouchEvent::TOUCH, this, &Tooltip::onTouch);
        EventManager::add(GameEvent::UI_UPDATE_HINT, this, &Tooltip::refresh);
        // It would lie over the dialog, and tell of what is now beneath; or tell of what has gone with one.
        for (const char* change : {ApplicationEvents::DIALOG_SHOW, ApplicationEvents::DIALOG_HIDE})
            DialogManager::instance().on(change, this, &Tooltip::hide);
    }

    void pin(DisplayObject* carrier, Point point) {
        _followsTouches = false;
        hide();
        show(carrier, point);
    }

private:
    void onTouch(TouchEvent& event) {
        auto* touched = dynamic_cast<DisplayObject*>(event.target);
        const Touch* finger = touched ? event.touch(touched, TouchPhase::Began) : nullptr;
        if (!_followsTouches || !finger || !touched->parent())
            return;
        hide();
        while (touched && !withText(touched))
            touched = touched->parent();
        if (!touched)
            return;
        show(touched, {finger->x, finger->y});
        _hideTimer = after(
            Hint::TIME_HIDE_HINT, [this] { hide(); }, this);
    }

    void refresh() {
        if (_carrier)
            show(_carrier, stage().pointer());
    }

    void show(DisplayObject* carrier, Point onStage) {
        removeBubble();
        if (!_root || !withText(carrier))
            return;
        _carrier = carrier;
        _bubble = make<HintBubble>(*withText(carrier));
        _bubble->setName(Hint::NODE_NAME);

        const Point wished = _root->toLocal(onStage) + BESIDE_FINGER;
        _bubble->setPosition(roundHalfUp(std::min(roundHalfUp(wished.x), DimensionManager::W() - _bubble->size().x)),
                             roundHalfUp(std::min(roundHalfUp(wished.y), DimensionManager::H() - _bubble->size().y)));
        _bubble->setAlpha(0);
        constexpr double FADE_SECONDS = 0.3;
        tween(_bubble, FADE_SECONDS)->to("alpha", 1)->owner(_bubble);
        _root->add(_bubble);
    }

    void hide() {
        cancel(std::exchange(_hideTimer, 0));
        removeBubble();
        _carrier = nullptr;
    }

    void removeBubble() { discard(_bubble); }

    Weak<Sprite> _root;
    Weak<DisplayObject> _carrier;
    Ref<HintBubble> _bubble;
    int _hideTimer = 0;
    bool _followsTouches = true;
};

} // namespace

void Hint::init(Sprite* root) {
    runState<Tooltip>().watch(root);
}

void Hint::showHint(DisplayObject* carrier, double x, double y) {
    runState<Tooltip>().pin(carrier, {x, y});
}

bool Hint::stringHasNonLatinChars(std::string_view text) {
    constexpr char32_t LAST_CYRILLIC = 1110;
    constexpr char32_t APOSTROPHE = 8217;
    for (const char32_t letter : toUtf32(text)) {
        if (letter > LAST_CYRILLIC && letter != APOSTROPHE) {
            Log::e("localization/non_latin_char code:", int(letter), "char:", fromUtf32({&letter, 1}));
            return true;
        }
    }
    return false;
}

} // namespace game
