#pragma once

#include "ui/controls/BaseControl.h"

#include <functional>
#include <vector>

namespace eng {
class TouchEvent;
}

namespace game {

class ExtButton;

/// What a settings button drops down: language, sound, music, support, notifications and exit, as far as its layout has
/// them. It begins shown, and hides at any touch beside it.
class SettingsPanel : public BaseControl {
public:
    explicit SettingsPanel(DisplayObject* view);
    ~SettingsPanel() override;

    void show() { setVisible(true); }
    void hide() { setVisible(false); }
    bool isShowing() const { return visible(); }

    /// The owner's settings button: a touch on it is the owner's to answer.
    Weak<DisplayObject> button;

private:
    void initialize() override;
    void destroy() override;
    ExtButton* addButton(std::string_view name, std::function<void()> onClick);
    void addSwitch(std::string_view name, bool (*isOn)(), void (*flip)());
    void addLanguageButton();
    void sendReport();
    void onStageTouch(TouchEvent& event);

    std::vector<Ref<ExtButton>> _buttons;
    Ref<Object> _listening = make<Object>(); ///< owns its subscriptions
};

} // namespace game
