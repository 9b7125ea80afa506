/*
 * Lays a scene over the screen and passes on the taps it catches. Every call of show stores the
 * scene, aligns the overlay with the stage, then redraws the veil, the speech and the hand from
 * it. The art of the bubble and the hand may come later than the first scene; popBubble does
 * nothing until then, and onArtLoaded catches up. One fade at a time runs, and what follows it,
 * hiding or disposal, hangs on that fade.
 */
#include "tutorials/overlay/TutorialOverlay.h"

#include "assets/TesselAssets.h"
#include "core/screen/DimensionManager.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "tutorials/overlay/TutorialHand.h"
#include "tutorials/overlay/Veil.h"
#include "widgets/HelpBubble.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char* PACK = TesselAtlas::TUTORIAL_ATLAS_NAME_MOB;

// On a screen of this size.
constexpr double SCREEN_WIDTH = 1080;
constexpr double SCREEN_HEIGHT = 1920;
constexpr double SPEAKER_WIDTH = 320;
constexpr Rect BUBBLE{300, 0, 760, 330};
constexpr double DISTANCE = 20;
constexpr double BOB_HEIGHT = 10;

constexpr double BOB_TIME = 1.2;
constexpr double POP_TIME = 0.3;
constexpr double POP_SCALE = 0.85;

double screenScale() {
    return std::min(DimensionManager::W() / SCREEN_WIDTH, DimensionManager::H() / SCREEN_HEIGHT);
}

/// None while the maps have not brought it.
AssetManagerZip* sharedPack() {
    AssetManagerZip* assets = TesselAssets::instance().tutorialAssets();
    return assets && assets->getTextureAtlas(PACK) && !assets->getObject(PACK).isNone() ? assets : nullptr;
}

} // namespace

TutorialOverlay::TutorialOverlay(Ref<DisplayObject> speaker)
    : _veil(make<Veil>()), _speaker(std::move(speaker)), _hand(make<TutorialHand>()) {}

TutorialOverlay::~TutorialOverlay() = default;

void TutorialOverlay::made() {
    setName("TutorialOverlay");
    setAlpha(0);
    setVisible(false);
    setTouchable(false);
    on(TouchEvent::TOUCH, this, &TutorialOverlay::onTouch);

    _speaker->setScale(SPEAKER_WIDTH / _speaker->width());
    // Stands the speaker on the bubble's lower edge, 330 in the units of the 1080 by 1920 layout;
    // _speech scales both together.
    _speaker->setPosition(0, BUBBLE.bottom() - _speaker->height());
    tween(_speaker, BOB_TIME, "easeInOut")->to("y", _speaker->y() - BOB_HEIGHT)->repeat(0)->reverse()->owner(this);
    _speech->add(_speaker);
    _hand->setName("TutorialHand");
    add(_veil);
    add(_speech);
    add(_hand);

    _bubble = make<HelpBubble>(PACK, "ImageBuble", sharedPack(), [this] { onArtLoaded(); });
    _bubble->setVisible(false);
    // At index 0, so that the bubble is drawn behind the speaker, who was added before it.
    _speech->addAt(_bubble, 0);
}

void TutorialOverlay::onArtLoaded() {
    _hand->setPicture(_bubble->picture("TutorialHand"));
    _bubble->centerPivot();
    _bubble->setPosition(BUBBLE.center());
    _bubble->setVisible(true);
    // A scene may have been shown before the art was there; this puts its sentence into the
    // bubble.
    popBubble();
}

// Showing

void TutorialOverlay::show(Scene scene) {
    // Worked out before _scene is overwritten. The same sentence on a moved target neither pops
    // the bubble again nor restarts the reading time, unless the overlay was hidden in between.
    const bool speaksAnew = !touchable() || scene.sentence != _scene.sentence;
    _scene = std::move(scene);
    // Cancels the parent's transform, so that local coordinates are those of the stage, which the
    // scene's rectangles use. The overlay must therefore already have a parent.
    setMatrix(parent()->matrixTo(nullptr).inverse());
    parent()->add(this);
    _veil->draw(_scene.lit);
    placeSpeech();
    _hand->setScale(screenScale());
    _scene.hand ? _hand->show(_scene.hand->from, _scene.hand->to) : _hand->hide();

    if (speaksAnew) {
        // The timer does nothing when it ends; onTouch only asks whether it is still pending. A
        // tap already begun is dropped with it.
        _reading = after(
            READING_TIME_MS, [] {}, this);
        _tapBegan = false;
        popBubble();
    }
    setVisible(true);
    setTouchable(true);
    fadeTo(1, [] {});
}

void TutorialOverlay::placeSpeech() {
    const double scale = screenScale();
    const double height = BUBBLE.height * scale, distance = DISTANCE * scale;
    // The clamp below wins over this wish. At scale 1, a subject at y 200 asks for 200 - 20 - 330
    // = -150, and the speech is put at 20 instead.
    const double wanted = _scene.below ? _scene.subject.bottom() + distance : _scene.subject.y - distance - height;
    _speech->setScale(scale);
    _speech->setPosition((DimensionManager::W() - SCREEN_WIDTH * scale) / 2,
                         std::clamp(wanted, distance, DimensionManager::H() - height - distance));
    _speaker->setVisible(_scene.showsSpeaker);
}

void TutorialOverlay::popBubble() {
    if (!_bubble->visible())
        return;
    if (TextField* text = _bubble->textF())
        text->setText(_scene.sentence);
    // Measured in the bubble's own coordinates, so its present scale plays no part and repeated
    // pops do not add up. A bubble 380 wide gets a full size of 2 and starts from 1.7.
    const double fullSize = BUBBLE.width / _bubble->boundsIn(_bubble).width;
    scheduler().removeTweens(_bubble);
    _bubble->setScale(fullSize * POP_SCALE);
    tween(_bubble, POP_TIME, "easeOutBack")->to("scale", fullSize)->owner(this);
}

void TutorialOverlay::animateHide() {
    setTouchable(false);
    _hand->hide();
    fadeTo(0, [this] { setVisible(false); });
}

void TutorialOverlay::fadeAway() {
    // The fade started here is replaced at once by the next one, which ends in disposal instead of
    // hiding.
    animateHide();
    fadeTo(0, [this] { dispose(); });
}

void TutorialOverlay::fadeTo(double alpha, std::function<void()> onDone) {
    // Drops the earlier fade along with its ending, so that a show during a fade-out is not hidden
    // by it afterwards.
    if (_fade)
        _fade->dispose();
    _fade = tween(this, FADE_TIME);
    _fade->to("alpha", alpha)->onDone(std::move(onDone))->owner(this);
}

// Touches

bool TutorialOverlay::hits(Point local) {
    // The point can be compared directly, since show has made local and stage coordinates the
    // same.
    return std::ranges::none_of(_scene.open, [local](const Rect& place) { return place.contains(local); });
}

void TutorialOverlay::onTouch(TouchEvent& event) {
    event.stop();
    // The beginning of the touch decides: one that starts during the reading time does not count,
    // even if it ends later. The exchange below clears the mark, so each tap is answered once.
    if (event.touch(this, TouchPhase::Began))
        _tapBegan = !pending(_reading);
    else if (event.touch(this, TouchPhase::Ended) && std::exchange(_tapBegan, false) && _scene.onTap)
        std::function(_scene.onTap)(); // a copy: it may show the next scene
}

} // namespace game
