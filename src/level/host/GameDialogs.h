#pragma once

#include "match3/host/LevelDialogs.h"

namespace game {

/// Asks the dialog manager for the dialogs of a level, and makes its banners.
///
/// A level that waits for one of these dialogs has no other way on. So when none is open for five seconds, because it
/// could not be built or went without an answer, the level goes on as if the player had closed it.
class GameDialogs : public LevelDialogs {
public:
    static constexpr int PATIENCE_SECONDS = 5;

    void showContinueOffer(bool fromBomb) override;
    void showLoss(Loss loss) override;
    void showNoMoves(NoMoves noMoves) override;
    Ref<DisplayObject> makeWinnerBonusTitle() override;
    Ref<DisplayObject> makeWinBanner(Action onDone) override;
    bool canShowLoginPrompt() const override;
    void queueLoginPrompt() override;
};

} // namespace game
