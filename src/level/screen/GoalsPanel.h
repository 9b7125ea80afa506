#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "match3/screen/GoalSlots.h"

#include <map>
#include <string>
#include <vector>

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class CloudTargetAnimation;
class FireBallAnimation;
class FruitGame;
class GUIView;
class SpiritSplashAnimation;

/// The looks of the goal slots: icons, counters and ticks on the goal panel, the domino panel or the boss's weapons.
/// Slots count from 1; one that the panel lacks is passed over.
class GoalsPanel : public Object {
public:
    GoalsPanel(GUIView& screen, const FruitGame& game, bool domino);
    ~GoalsPanel() override;

    // Showing.
    /// `before` is none when the goal takes its slot.
    void showGoal(int n, const GoalSlots::Goal& goal, const GoalSlots::Goal* before);
    void showTick(int n);
    void clearVictoryMarkers();
    void playSpiritSplash();

    // Places.
    Sprite* getIngridPanel(int n) const;
    Sprite* getIngridContainer(int n) const;
    Sprite* getIngridBg(int n) const;
    Sprite* getBossItemContainer(int n) const;

private:
    Sprite* find(const std::string& path) const;
    void addVictory(int n, const GoalSlots::Goal& goal);
    Ref<DisplayObject> makeIcon(const GoalSlots::Goal& goal);
    void react(const GoalSlots::Goal& goal, const GoalSlots::Goal& before);

    GUIView& _screen;
    const FruitGame& _game;
    bool _domino;
    Rect _slotSize; ///< without what moves in it
    std::vector<Ref<DisplayObject>> _markers;
    std::map<int, Ref<CloudTargetAnimation>> _clouds; ///< by goal type
    Ref<FireBallAnimation> _gunShot;
    Ref<SpiritSplashAnimation> _spiritSplash;
};

} // namespace game
