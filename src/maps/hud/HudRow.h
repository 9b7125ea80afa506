#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <vector>

namespace game {

class BaseControl;
class Button;
class ConnectButton;
class GUIView;
class SettingsPanel;

/// The buttons in the HUD's lower right corner. From the right: the settings, the social network, inviting friends,
/// and on the main map either "home" or "to me". A hidden one leaves no gap.
class HudRow : public Sprite {
public:
    enum class Navigation { None, Home, ToMe };

    /// Takes its nodes out of the HUD's layout, from below `holder`. Throws when one is missing.
    HudRow(GUIView& hud, const std::string& holder);
    ~HudRow() override;

    /// Shows the current network, and lets the player change it again.
    void refreshNetwork();
    /// The social button says what a tap would do: log in, or log out.
    void showTexts();
    void offer(Navigation navigation);

    Button& homeButton() const { return *_home; }
    SettingsPanel& settings() const { return *_settings; }
    /// Of the buttons, without the drop-down.
    double buttonHeight() const;
    std::vector<Ref<BaseControl>> lockable() const;

private:
    void bindSocial(Sprite& node);
    void bindSettings(Sprite& group, DisplayObject& panel, DisplayObject& button);
    void arrange();

    Ref<Button> _home, _toMe, _addFriends, _settingsButton;
    Ref<ConnectButton> _social;
    Ref<SettingsPanel> _settings;
    double _step = 0; ///< from one button to the next
};

} // namespace game
