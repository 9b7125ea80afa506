#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/FruitConstants.h"

#include <array>
#include <map>

namespace eng {
class DisplayObject;
class Sprite;
} // namespace eng

namespace game {

class Booster;
class BoosterButton;
class BoosterControls;
class GUIView;

/// The row of booster buttons, and the panel with apply and cancel that takes its place. It draws the state of
/// `BoosterControls`, and sells a booster that the player does not own.
class BoosterPanel : public Object {
public:
    struct Entry {
        int name; ///< the booster's id
        const char* img;
        const char* glow;
    };
    /// In the order of the buttons.
    static constexpr std::array<Entry, 4> boostersList = {
        {{BOOSTER_FIREBALL, "booster_fire", "booster_red_glow"},
         {BOOSTER_FROZEN, "booster_frost", "booster_blue_glow"},
         {BOOSTER_LIGHTING, "booster_lightning", "booster_yellow_glow"},
         {BOOSTER_TORNADO, "booster_tornado", "booster_cyan_glow"}}};

    BoosterPanel(GUIView& screen, BoosterControls& controls);
    ~BoosterPanel() override;

    // Showing.
    void update();
    void updateHints();

    // For the tutorial.
    void setBoosterTutorial(int boosterId);
    void clearBoosterTutorial(int boosterId);
    void destroyBoosterGlow();
    Sprite* getBoosterItem(int boosterId) const;
    DisplayObject* getApplyButton() const { return _apply; }

private:
    void made() override;
    void addButton(int n, const Entry& entry);
    void addPictures(const Entry& entry);
    Ref<DisplayObject> makeGlow(const Entry& entry) const;
    void show(Sprite& part, bool isShown);
    void handlerClickBooster(const Booster& booster);
    void buy(const Booster& booster);

    GUIView& _screen;
    BoosterControls& _controls;
    std::map<int, Ref<BoosterButton>> _buttons; ///< by booster id
    Ref<Sprite> _row, _panel;
    Ref<DisplayObject> _apply, _cancel, _tutorialGlow;
};

} // namespace game
