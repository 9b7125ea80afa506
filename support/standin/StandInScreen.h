#pragma once

#include "engine/display/Sprite.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"

#include <array>

namespace game {

class LevelParams;

/// A level screen that shows nothing but the board. It has an empty box wherever the real one has a counter, so that
/// flights and effects find their places.
class StandInScreen : public Sprite, public LevelScreen {
public:
    void made() override;
    /// Ends the level.
    void dispose() override;
    /// Once, on the stage.
    void start(Ref<LevelParams> level);
    /// What the bar would show.
    double progress() const { return _progress; }
    int flinches = 0; ///< of the boss

    // LevelScreen.
    Sprite& view() override { return *this; }
    FruitGame* fruitGame() const override { return _game; }
    bool isCreated() const override { return true; }
    void reset() override;
    void updateFieldPos() override;
    double fieldScale() const override;
    void setProgress(double value) override;
    bool isBossBonusMode() const override { return _bossBonusMode; }
    void setBossBonusMode() override { _bossBonusMode = true; }
    void bossDamage() override { ++flinches; }

    DisplayObject* getProgressStarActive(int n) override { return _stars.at(n - 1); }
    DisplayObject* progressFill() override { return _bar; }
    DisplayObject* limitPanel() override { return _clock; }
    Sprite* getIngridContainer(int n) override;
    DisplayObject* getIngridPanel(int n) override { return getIngridContainer(n); }
    DisplayObject* getIngridBg(int n) override { return getIngridContainer(n); }
    DisplayObject* panelBoss() override { return _boss; }
    DisplayObject* bossFigure() override { return _boss; }
    Sprite* getBossItemContainer(int n) override { return getIngridContainer(n); }

private:
    Ref<Sprite> addBox(Rect place);

    Ref<FruitGame> _game;
    Ref<Sprite> _boardLayer, _clock, _bar, _boss;
    std::array<Ref<Sprite>, GoalSlots::MAX_INGRID_COUNT> _goals;
    std::array<Ref<Sprite>, 3> _stars;
    double _progress = 0;
    bool _bossBonusMode = false;
};

} // namespace game
