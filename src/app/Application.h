#pragma once

#include "match3/standin/StandIns.h"

#include <string>
#include <vector>

namespace eng {
class Sprite;
}

namespace game {

class AssetManagerZip;
class PlayScreen;

/// The program: it loads what every level needs, then plays one level after the other. Where the world map will be, a
/// card offers the same level again or the next one.
class Application : public StandInShell {
public:
    static constexpr int FIRST_LEVEL = 1001;

    /// Starts in the running engine, and stays for the run as the shell of the levels.
    static Ref<Application> launch(int level = FIRST_LEVEL);

    /// None while a level loads, and between two.
    PlayScreen* screen() const { return _screen; }

    void leaveLevel() override;
    void levelWin(Win win) override;

private:
    void boot(int level);
    void useConfiguration();
    void openLevel(int level);
    void showScreen(int level);
    void offerLevels(std::string score, std::optional<int> starsWon);
    /// The level that many further on; the first follows the last.
    int neighbor(int steps) const;
    void setBackground(bool background);

    Ref<Sprite> _root;
    Ref<PlayScreen> _screen;
    Ref<AssetManagerZip> _packs;     ///< of the level and its screen
    Ref<AssetManagerZip> _nextPacks; ///< of the level that is loading
    std::string _background;
    std::vector<int> _levels; ///< the numbers of Mirel's world, ascending
    int _level = 0;
    bool _loading = false;
};

} // namespace game
