#include "maps/dialogs/SplashScreenSoc.h"

#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/display/Quad.h"
#include "engine/input/TouchEvent.h"
#include "engine/tween/Scheduler.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "state/SharedManager.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "widgets/level/LevelEntry.h"

namespace game {
namespace {

constexpr const char* COMIC_LOG = "[SplashScreenSoc]";
constexpr const char* COMIC = "ElementsSplashScreenMob";
constexpr const char* IS_FIRST_COMMING = "IS_FIRST_COMMING";

struct Bookmark {
    int fade = -1;
    double secondsLeft = 0; ///< of that fade
};

Ref<Quad> blackScreen(double alpha) {
    return make<Quad>(DimensionManager::W(), DimensionManager::H(), 0, alpha);
}

} // namespace

int SplashScreenSoc::currentTween() {
    return runState<Bookmark>().fade;
}

SplashScreenSoc::SplashScreenSoc() : DialogOf({.pack = oriented("SplashScreen"), .modal = false, .animated = false}) {}

SplashScreenSoc::~SplashScreenSoc() = default;

void SplashScreenSoc::onConstructComplete() {
    callBack();
    if (released())
        return;
    for (size_t index = 0; index < _pictures.size(); ++index) {
        _pictures[index] = &node(concat(COMIC, ".Frame_", index + 1));
        _pictures[index]->setAlpha(0);
    }
    _skipBacking = &node(concat(COMIC, ".BtnSkip.BgBtnPlant2"));
    _skip = UIControlsFactory::createStatesButton(&node(concat(COMIC, ".BtnSkip.Btn")), [this] { onSkip(); });
    offerSkip(false);
    addAt(blackScreen(1), 0);
    on(TouchEvent::TOUCH, this, &SplashScreenSoc::onTouch);
    showPicture(0);
    DialogOf::onConstructComplete();
}

void SplashScreenSoc::onResized() {
    DisplayObject& comic = node(COMIC);
    const Point screen{double(DimensionManager::W()), double(DimensionManager::H())};
    comic.setScale(comic.scale() * std::min(screen.x / comic.width(), screen.y / comic.height()));
    comic.setPosition(comic.position() + screen * 0.5 - comic.bounds().center());
}

void SplashScreenSoc::onDispose() {
    if (_tween)
        runState<Bookmark>().secondsLeft = std::exchange(_tween, nullptr)->timeLeft();
    // The start of the game waits for it, also when the comic could not be built.
    callBack();
}

void SplashScreenSoc::callBack() {
    if (const std::function<void()> callback = std::exchange(data().callback, nullptr))
        callback();
}

// The fades

void SplashScreenSoc::showPicture(size_t index) {
    if (index == _pictures.size())
        return offerSkip(true);
    run(PICTURE_FADES[index], *_pictures[index], [this, index] { showPicture(index + 1); });
}

void SplashScreenSoc::offerSkip(bool offered) {
    _skip->setVisible(offered);
    _skipBacking->setAlpha(offered ? 1 : 0);
}

void SplashScreenSoc::run(const Fade& fade, DisplayObject& object, std::function<void()> next) {
    Bookmark& bookmark = runState<Bookmark>();
    if (fade.index < bookmark.fade) {
        object.setAlpha(fade.toAlpha);
        return next();
    }
    if (fade.index > bookmark.fade || bookmark.secondsLeft <= 0)
        bookmark = {fade.index, fade.seconds};
    const double toGo = bookmark.secondsLeft / fade.seconds;
    object.setAlpha(fade.toAlpha > 0 ? 1 - toGo : toGo);

    _tween = tween(&object, bookmark.secondsLeft, "easeInOut");
    _tween->to("alpha", fade.toAlpha)->owner(this)->onDone([this, next = std::move(next)] {
        std::exchange(_tween, nullptr)->keepForTurn();
        runState<Bookmark>().secondsLeft = 0;
        next();
    });
}

void SplashScreenSoc::onNext() {
    if (const Ref<Tween> running = _tween)
        running->finish();
}

void SplashScreenSoc::onTouch(TouchEvent& event) {
    if (event.touch(this, TouchPhase::Began) && currentTween() < VEIL_FADE.index)
        onNext();
}

// Leaving

void SplashScreenSoc::onSkip() {
    SoundManager::playSound(MSound::CLICK);
    offerSkip(false);
    const Ref<Quad> veil = blackScreen(0);
    add(veil);
    run(VEIL_FADE, *veil, [this] {
        for (DisplayObject* picture : _pictures)
            picture->setVisible(false);
        run(LAST_FADE, *this, [this] { hide(); });
    });
    player().need_tutorial = 0;
    LevelEntry::enter(LocationList::FIRST_MIREL_LEVEL, {}, COMIC_LOG);
}

void SplashScreenSoc::hide() {
    if (released())
        return;
    SoundManager::playSound(MSound::WINDOW_HIDE);
    SoundManager::musicPlay(MSound::MUSIC_GAMEPLAY);
    SharedManager::setSetting(SharedManager::KEY_COOKIES, IS_FIRST_COMMING, true);
    DialogManager::hideDialog(this, true);
}

} // namespace game
