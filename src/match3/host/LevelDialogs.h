#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <functional>

namespace eng {
class DisplayObject;
}

namespace game {

/// The dialogs and banners that a level opens. The level screen pauses the controller while a dialog is open and
/// resumes it when the last one has closed.
class LevelDialogs : public Object {
public:
    using Action = std::function<void()>;

    struct Loss {
        int levelNumber = 0;
        int score = 0;
        bool boss = false;
        Action ifLoseLevel; ///< called before `quit`
        Action quit;
        Action restartLevel;
    };
    struct NoMoves {
        bool boss = false;
        Action quit;
        Action restartLevel;
    };

    /// The limit is used up, a bomb went off or a frog escaped. Ends in one of the answers of `Continuation`.
    virtual void showContinueOffer(bool fromBomb) = 0;
    virtual void showLoss(Loss loss) = 0;
    virtual void showNoMoves(NoMoves noMoves) = 0;

    // Banners that play once over the board and remove themselves; none when their art is missing.
    virtual Ref<DisplayObject> makeWinnerBonusTitle() = 0;
    virtual Ref<DisplayObject> makeWinBanner(Action onDone) = 0;

    // The invitation to log in, shown later on the map.
    virtual bool canShowLoginPrompt() const = 0;
    virtual void queueLoginPrompt() = 0;
};

} // namespace game
