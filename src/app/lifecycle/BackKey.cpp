#include "app/lifecycle/BackKey.h"

#include "core/log/Log.h"
#include "core/util/GameUtils.h"
#include "engine/display/Stage.h"
#include "engine/input/KeyEvent.h"
#include "shell/Display.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

#include <algorithm>

namespace game {
namespace {

ComicFace* comic() {
    return dynamic_cast<ComicFace*>(DialogManager::find(Dialogs::SplashScreenSoc));
}

void nothing() {}

/// Further presses wait for the change of screen that follows the comic. While it fades over the level that change is
/// over, and nothing would free the key again.
void turnComic() {
    screenState().changingScreen = !screenState().isGame();
    comic()->onNext();
}

void leaveLevel() {
    if (GameScreenFace* screen = Display::screenGame(); screen && screen->ready())
        screen->exitClickHandler();
}

void leaveMine() {
    if (MineFace* mine = Display::mineLocation())
        mine->hideMineLocation();
}

/// The dialog frees the key when it has slid in.
void askToExit() {
    DialogManager::clearQueue();
    screenState().changingScreen = true;
    DialogManager::showDialog(Dialogs::PopupExit);
    if (!DialogManager::isPending(Dialogs::PopupExit))
        screenState().changingScreen = false;
}

struct Rule {
    bool (*applies)();
    void (*act)();
};

/// The first that applies decides.
constexpr Rule RULES[] = {
    {[] { return screenState().changingScreen; },
     [] { Log::i("[Main]::onKeys - Skip Button Back - Changing Screen"); }},
    {[] { return DialogManager::isVisible(Dialogs::PopupUpdate); }, nothing},
    {[] { return screenState().turnWheel; }, nothing},
    {GameUtils::isTouchBlocked, nothing}, // by a purchase, whose spinner the next dialog would take away
    {[] { return comic() != nullptr; }, turnComic},
    {[] { return tutorialState().isMapTutorial; }, nothing},
    {[] { return screenState().isGame() && !DialogManager::isDialogs(); }, leaveLevel},
    {[] { return DialogManager::isDialogs(); }, [] { DialogManager::hideCurrentDialogs(); }},
    {[] { return screenState().isMine(); }, leaveMine},
    {[] { return screenState().isMap(); }, askToExit},
    {[] { return true; }, [] { Display::switchScreen(MAIN_SCREEN); }},
};

void logState() {
    const ScreenState& screens = screenState();
    Log::i("[Main]::onKeys - map:", screens.isMap(), "game:", screens.isGame(), "dialogs:", DialogManager::isDialogs(),
           "wheel:", screens.turnWheel, "update:", DialogManager::isVisible(Dialogs::PopupUpdate),
           "tutorial:", tutorialState().isMapTutorial, "changing:", screens.changingScreen,
           "comic:", comic() != nullptr);
}

void onKeyDown(KeyEvent& event) {
    if (event.code != Key::Back && event.code != Key::Menu)
        return;
    event.prevent();
    event.stop();
    if (event.code == Key::Menu)
        return;
    if (event.repeat)
        return Log::i("[Main]", "Back Key Long Press");
    logState();
    std::ranges::find_if(RULES, [](const Rule& rule) { return rule.applies(); })->act();
}

} // namespace

void BackKey::install() {
    stage().on(KeyEvent::KEY_DOWN, nullptr, [](KeyEvent& event) { onKeyDown(event); });
}

} // namespace game
