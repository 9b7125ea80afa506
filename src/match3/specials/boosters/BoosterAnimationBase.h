#pragma once

#include "match3/play/LevelState.h"
#include "match3/specials/boosters/BoosterFigure.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class FieldCursor;
class FruitField;
class LevelScreen;

/// The presenter of a booster: it shows the cursor, the focus on the aimed cell and the booster's strike. It draws on
/// the layers of the board and in the screen's cursor. One use lasts from `init` to `destroy`; the operation that
/// starts the strike is each presenter's own.
class BoosterAnimationBase : public Object {
public:
    /// None for an id that is no booster of the board.
    static BoosterAnimationBase* getBoosterAnim(int boosterId);

    // The aiming begins.
    /// Ends what is left of the use before.
    virtual void init();
    virtual void startAnimateCursor(FieldCursor& cursor);

    // The focus.
    virtual void startAnimateFocusCell(Slot slot) = 0;
    virtual void unHightlightAll() = 0;

    // The end.
    /// Takes away at once all that it shows, and calls nobody back. Harmless when there is nothing.
    virtual void destroy();
    /// Whether its strike goes on after the booster's task has finished.
    virtual bool endsByItself() const { return false; }

protected:
    explicit BoosterAnimationBase(const BoosterFigure::Art& cursorArt) : _cursorArt(cursorArt) {}

    /// The one presenter of that class in the running level.
    template <class Presenter>
    static Presenter& shared() {
        Ref<Presenter>& presenter = levelState<Ref<Presenter>>();
        if (!presenter)
            presenter = make<Presenter>();
        return *presenter;
    }
    static FruitField& field();
    static LevelScreen& screen();

    /// Puts a picture on the board until `destroy`.
    void show(Ref<DisplayObject> picture, Sprite* layer, Point position);
    /// The same for one that is there already.
    void keep(Ref<DisplayObject> picture) { _shown.push_back(std::move(picture)); }
    /// Shows the cursor's action over that cell. False without a cursor; `onFinish` then comes a frame later.
    bool playCursor(Slot slot, const char* movement, std::function<void()> onFinish = {});

    Ref<Object> _use;           ///< owns the timers and callbacks of this use
    Ref<BoosterFigure> _cursor; ///< inside the screen's cursor

private:
    const BoosterFigure::Art _cursorArt;
    Weak<FieldCursor> _screenCursor;
    std::vector<Ref<DisplayObject>> _shown;
};

} // namespace game
