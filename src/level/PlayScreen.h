#pragma once

#include "match3/standin/StandInScreen.h"

#include <functional>
#include <string>
#include <vector>

namespace eng {
class KeyEvent;
}

namespace game {

class BoosterTray;
class BossFigure;
class LevelStrip;
class SpiritSplashAnimation;

/// A level for a person to play: the real board between a simple strip of counters and the booster buttons.
///
/// Keys: 1 to 4 choose a booster, Enter applies it, Escape cancels it or opens the menu; R restarts the level, N and P
/// go to the next and the previous one.
class PlayScreen : public StandInScreen {
public:
    /// `skip` leaves for the level that many further on.
    PlayScreen(Ref<LevelParams> level, std::function<void(int)> skip);
    /// The packs that it needs beside those of the level.
    static std::vector<std::string> packs();
    /// The picture behind a level.
    static std::string background(const LevelParams& level);

    void reset() override;
    void bossDamage() override;
    void playBossAttack(std::function<void()> onDone) override;
    void playSpiritSplash() override;
    TextField* timeFirstRow() override;
    TextField* timeSecondRow() override;

private:
    void made() override;
    void changed() override { _stale = true; }
    void refresh();
    void onKey(KeyEvent& event);
    bool showsMenuButton() const;
    bool mayLeave() const;
    void openMenu();

    Ref<LevelParams> _level; ///< until the screen is built
    std::function<void(int)> _skip;
    Ref<LevelStrip> _strip;
    Ref<BoosterTray> _tray;
    Ref<BossFigure> _boss; ///< none on other levels
    Ref<SpiritSplashAnimation> _spiritSplash;
    DisplayObject* _menuButton = nullptr;
    bool _stale = true;
};

} // namespace game
