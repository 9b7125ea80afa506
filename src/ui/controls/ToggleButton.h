#pragma once

#include "ui/controls/BaseButton.h"

namespace game {

/// Shows one of two named children of a container, as it is told: a click does not flip it. The two move into a tooltip
/// carrier, which is what this control wraps. A disabled one swallows touches.
class ToggleButton : public BaseButton {
public:
    ToggleButton(DisplayObject* container, std::string_view upChildName, std::string_view downChildName,
                 ClickCallback callback = {});

    bool isSelected() const { return _isSelected; }
    void setSelected(bool selected);
    void updateHintData(std::string text, double width = 200, double size = 15, double scale = 1);

protected:
    void initialize() override;
    void invalidateState() override;

private:
    Ref<DisplayObject> _up;
    Ref<DisplayObject> _down;
    bool _isSelected = false;
};

} // namespace game
