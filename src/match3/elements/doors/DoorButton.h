#pragma once

#include "engine/base/Callback.h"
#include "match3/board/fruit/Fruit.h"

#include <vector>

namespace eng {
class TextField;
}

namespace game {

class DoorButtonAnimation;

/// A button of one colour that wants to be hit several times: by explosions, and by bottles of its colour beside it.
/// The last hit opens the doors of its colour. An opener then vanishes. A switcher goes on to the next colour of its
/// cycle, and closes each colour again when it opens the following one.
class DoorButton : public Fruit {
public:
    static constexpr int DEFAULT_COUNTER = 3;

    /// `config` gives a counter for each colour, and whether an opener works on upright ("state1") and on level
    /// ("state2") door lines.
    DoorButton(int type, const Value& config);
    ~DoorButton() override;

    bool isSwitcher() const { return id() == DOOR_BUTTON_2; }
    int counter() const { return _counter; }
    /// From the moment the counter runs out until its doors have opened.
    bool isActive() const { return _active; }
    void setActive(bool active) { _active = active; }

    // Hits.
    void damage(const Hit& hit) override;
    void burnNear(const NearHit& hit) override;
    bool wantDie() const override { return _wantDie && slot(); }

    // For the task that opens its doors.
    /// Calls back whenever the star of a line arrives, or at once when no line sends one.
    void activateDoors(Callback<> onDone);
    /// Its doors have opened. An opener calls back once, when it is ready to be removed.
    void checkToDestroy(Callback<> onDone = {});

    /// The skin is all that it shows.
    void cleanAnimations() override {}

protected:
    void draw() override;

private:
    struct Stage {
        int color;
        int counter;
    };

    void readStages(const Value& config);
    void enterStage(size_t stage);
    void setCounter(int counter);
    void switchColor();
    void startVanishing();
    void burstAndVanish();

    std::vector<Stage> _stages; ///< by colour; never empty
    size_t _stage = 0;
    int _counter = 0;
    int _previousColor = COLOR_NONE;
    bool _leftRight;
    bool _topBottom;
    bool _active = false;
    bool _vanishing = false;
    Callback<> _onVanished;
    Ref<DoorButtonAnimation> _skin;
    Ref<TextField> _counterText;
};

} // namespace game
