#pragma once

#include "match3/host/LevelDialogs.h"

namespace game {

/// Dialogs without a face: it remembers which one is open and does what their buttons would. Going on costs nothing.
class StandInDialogs : public LevelDialogs {
public:
    enum class Open { None, ContinueOffer, Loss, NoMoves };

    void showContinueOffer(bool fromBomb) override;
    void showLoss(Loss loss) override;
    void showNoMoves(NoMoves noMoves) override;
    Ref<DisplayObject> makeWinnerBonusTitle() override { return nullptr; }
    Ref<DisplayObject> makeWinBanner(Action) override { return nullptr; }
    bool canShowLoginPrompt() const override { return false; }
    void queueLoginPrompt() override {}

    Open open() const { return _open; }
    bool isFromBomb() const { return _fromBomb; }

    // The two buttons of the open dialog.
    /// Goes on with the level, or plays it again.
    void accept();
    /// Gives up, or leaves.
    void decline();

private:
    void show(Open dialog, Action accept, Action decline);
    void press(Action button);

    Open _open = Open::None;
    bool _fromBomb = false;
    Action _accept;
    Action _decline;
};

} // namespace game
