#include "widgets/dialog/OverlayCard.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/RunState.h"
#include "engine/display/ColorMatrix.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/tween/Scheduler.h"
#include "ui/root/Root3d.h"
#include "ui/root/ScreenShot.h"
#include "ui/view/GUIHelper.h"

namespace game {
namespace {

constexpr Color SHADE_COLOR = 0x060E2D;
constexpr double SHADE_ALPHA = 0.8;
constexpr double FADE_TIME = 0.25;

/// The last one has the keys.
struct OpenCards {
    std::vector<OverlayCard*> cards;

    void handKeys() const { input().captureKeys(cards.empty() ? nullptr : cards.back()); }
};

Tween* fadeIn(DisplayObject& object) {
    const double alpha = object.alpha();
    object.setAlpha(0);
    return tween(&object, FADE_TIME)->to("alpha", alpha)->owner(&object);
}

} // namespace

OverlayCard::OverlayCard(const char* node, const char* pack)
    : KitDialog({.pack = pack, .node = node, .modal = false}) {}

void OverlayCard::open(OnAnswer onAnswer) {
    _onAnswer = std::move(onAnswer);
    cover();
    stage().on(Stage::RESIZE, this, &OverlayCard::onResized);
    on(KeyEvent::KEY_DOWN, this, [this](KeyEvent& key) {
        if (key.repeat || !isConstructed())
            return;
        if (key.code == Key::Back)
            onClose();
        else if (key.code == Key::Enter)
            onEnterKey();
    });
    runState<OpenCards>().cards.push_back(this);
    runState<OpenCards>().handKeys();
    load();
}

/// The still also hides what the game does while it waits for the answer: its spinner, and its notice of a time-out.
void OverlayCard::cover() {
    const auto cover = make<Sprite>();
    _cover = cover;
    _still = ScreenShot::getBlurScreenShot(Root3d::instance());
    _shade = make<Quad>(1, 1, SHADE_COLOR, SHADE_ALPHA);
    cover->add(_still);
    cover->add(_shade);
    cover->add(this);
    // The stage is the overlay's parent, and its listeners must hear nothing of this.
    cover->on(TouchEvent::TOUCH, cover, [](Event& touch) { touch.stop(); });
    stage().overlay()->add(cover);
    onResized();
    fadeIn(*_shade);
}

void OverlayCard::onConstructComplete() {
    setName(_atlasNameDialog);
    SoundManager::playSound(MSound::WINDOW_SHOW);
    GUIHelper::ignoreDoubleTap(*this); // its second half would answer what the first has asked for
    // The filter makes it one picture. Otherwise its parts would shine through each other.
    setFilter(make<ColorMatrix>());
    fadeIn(*this)->onDone([this] { setFilter(nullptr); });
    KitDialog::onConstructComplete();
}

void OverlayCard::onResized() {
    for (DisplayObject* backdrop : {static_cast<DisplayObject*>(_still), _shade.get()}) {
        backdrop->setWidth(stage().width());
        backdrop->setHeight(stage().height());
    }
    KitDialog::onResized();
}

void OverlayCard::answer(bool yes) {
    _isYes = yes;
    dispose();
}

void OverlayCard::onDispose() {
    setSendDispatch(false);
    std::erase(runState<OpenCards>().cards, this);
    runState<OpenCards>().handKeys();
    if (const Ref<Sprite> cover = _cover.get(); cover && cover->onStage()) {
        scheduler().removeTweens(_shade);
        removeFromParent();
        _still->texture()->dispose();
        _still->dispose();
        // While the shade lifts it takes the second half of a double click.
        tween(_shade, FADE_TIME)->to("alpha", 0)->onDone([&cover = *cover] { cover.dispose(); })->owner(cover);
    }
    if (const OnAnswer onAnswer = std::exchange(_onAnswer, nullptr))
        onAnswer(_isYes);
}

} // namespace game
