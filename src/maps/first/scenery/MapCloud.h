#pragma once

#include "ui/view/GUIView.h"

#include <functional>

namespace game {

/// The clouds over the locations that the player has not opened. They are laid for the level that the player has then;
/// only a login lays them again.
class MapCloud : public GUIView {
public:
    /// `onLoaded` comes once, also when there was nothing to build.
    explicit MapCloud(std::function<void()> onLoaded);
    void dispose() override;

    void load();
    bool isLoad() const { return _isLoad; }

private:
    void build();
    void onConstructComplete() override;
    void coverLocations();
    void showSignWhenDue();
    void hideIfThere(std::string_view name);

    std::function<void()> _onLoaded;
    bool _isLoad = false;
};

} // namespace game
