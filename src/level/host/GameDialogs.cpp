#include "level/host/GameDialogs.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "level/Banners.h"
#include "level/dialogs/loss/PopupPrefailManager.h"
#include "match3/play/LevelState.h"
#include "match3/turn/Continuation.h"
#include "match3/turn/FruitGame.h"
#include "shell/Prompts.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

namespace {

constexpr double SLIDE_SECONDS = 0.5;

struct Question {
    DialogId dialog;
    std::function<bool()> isOpen;
    std::function<void()> decline;
};

/// Ends with the level, also at a restart.
void watch(const Question& question, int secondsWithoutDialog = 0) {
    const auto look = [=] {
        const int seconds = DialogManager::isDialogs() ? 0 : secondsWithoutDialog + 1;
        if (!question.isOpen())
            return;
        if (seconds <= GameDialogs::PATIENCE_SECONDS)
            return watch(question, seconds);
        Log::e("[ScreenGame]", "No answer from", question.dialog);
        question.decline();
    };
    call(1, look, levelOwner());
}

/// After a break the last one of its kind may still slide out, and the manager refuses another until it has gone.
void show(const DialogRequest& request) {
    if (DialogManager::isVisible(request.id))
        call(
            SLIDE_SECONDS, [request] { show(request); }, levelOwner());
    else
        DialogManager::showDialog(request);
}

void ask(const DialogRequest& request, std::function<bool()> isOpen, std::function<void()> decline) {
    watch({request.id, std::move(isOpen), std::move(decline)});
    show(request);
}

/// The banners' packs come while the level runs, and may not be there yet.
template <class Kind, class... A>
Ref<DisplayObject> bannerIfLoaded(const char* art, A... arguments) {
    if (!TesselAssets::instance().getAtlas(art))
        return nullptr;
    return make<Kind>(arguments...);
}

} // namespace

void GameDialogs::showContinueOffer(bool fromBomb) {
    FruitGame& game = *FruitGame::instance();
    watch({PopupPrefailManager::offerOf(game), [&game] { return game.isGameLose() && !game.isOver(); },
           [&game] { Continuation::giveUp(game); }});
    PopupPrefailManager::showPopup(game, fromBomb);
}

void GameDialogs::showLoss(Loss loss) {
    const auto dialog = loss.boss ? Dialogs::PopupLevelLossBoss : Dialogs::PopupLevelLoss;
    const LevelLossData data{.id = loss.levelNumber,
                             .score = loss.score,
                             .quit = loss.quit,
                             .restartLevel = loss.restartLevel,
                             .ifLoseLevel = loss.ifLoseLevel};
    ask(
        dialog(data), [] { return true; }, loss.quit);
}

void GameDialogs::showNoMoves(NoMoves noMoves) {
    FruitGame& game = *FruitGame::instance();
    const auto dialog = noMoves.boss ? Dialogs::PopupNoMovesBoss : Dialogs::PopupNoMoves;
    const NoMovesData data{.id = game.levelNumber(),
                           .quit = noMoves.quit,
                           .restartLevel = noMoves.restartLevel,
                           .leaveLevel = Callback<>([&game] { game.quit(); }, levelOwner())};
    ask(
        dialog(data), [&game] { return !game.isGameLose(); }, data.leaveLevel);
}

Ref<DisplayObject> GameDialogs::makeWinnerBonusTitle() {
    return bannerIfLoaded<PopupMagification>(TesselAtlas::POPUP_MAGIFICATION);
}

Ref<DisplayObject> GameDialogs::makeWinBanner(Action onDone) {
    return bannerIfLoaded<PopupWin>(TesselAtlas::POPUP_WIN, OnComplete(std::move(onDone), levelOwner()));
}

bool GameDialogs::canShowLoginPrompt() const {
    return LoginOffer::isCanShow();
}

void GameDialogs::queueLoginPrompt() {
    LoginOffer::queue();
}

} // namespace game
