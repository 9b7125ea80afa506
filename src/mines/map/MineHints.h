#pragma once

#include "ui/view/GUIPart.h"

#include <string>

// The four bubbles over a mine's building. They show what they are given and decide nothing. Each is built from the
// loaded pack "HintMine" when `make` returns.

namespace game {

class ProgressBar;

/// What the four share. It grows and shrinks with the map, not with the screen.
class MineHintBase : public GUIPart {
public:
    static constexpr const char* PACK = "HintMine";

protected:
    MineHintBase(std::string path, AssetManagerZip& assets);

    /// Fills the box "ContainerImage" with that picture of the global registry; an empty name leaves it empty.
    void showResource(const std::string& name);

private:
    Ref<DisplayObject> _resource;
};

/// After which level of the map the mine opens.
class MineHint : public MineHintBase {
public:
    explicit MineHint(AssetManagerZip& assets);

    void setLevelsToUnlock(int levels);
};

/// The mine's resource, crossed out: its own levels are not all won.
class MineHintLocked : public MineHintBase {
public:
    explicit MineHintLocked(AssetManagerZip& assets);

    void setResource(const std::string& name, int count);
    /// Without it the resource is not crossed out.
    void setLocked(bool locked) { showNode("ImageCross", locked); } ///< nothing here calls it
};

/// The resource as a button that opens the wheel; the only one that takes touches.
class MineHintWheel : public MineHintBase {
public:
    explicit MineHintWheel(AssetManagerZip& assets);

    void setResource(const std::string& name) { showResource(name); }
};

/// The mine's name and level, its resource, and how far the wait for a free spin has come.
class MineHintProgress : public MineHintBase {
public:
    explicit MineHintProgress(AssetManagerZip& assets);
    ~MineHintProgress() override;

    void setResource(const std::string& name, int count);
    /// The name is that of the catalog, such as "Build1".
    void setMine(const std::string& name, int level);
    /// From 0 to 1.
    void setProgress(double share);

private:
    void onConstructComplete() override;

    Ref<ProgressBar> _progressBar;
};

} // namespace game
