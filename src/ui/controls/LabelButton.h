#pragma once

#include "engine/formats/Value.h"
#include "engine/text/TextField.h"
#include "ui/controls/BaseButton.h"

namespace game {

class ButtonFace;
class HintContainer;

/// A button without skins whose tooltip covers all that it shows, and whose text fields are named when it is made.
/// A disabled one swallows touches.
class LabelButton : public BaseButton {
public:
    explicit LabelButton(DisplayObject* container, ClickCallback callback = {},
                         std::vector<std::string> textFieldNames = {"txt"});
    ~LabelButton() override;

    // Texts. A name that is no text field directly in the container is passed over.
    /// Into the first of the named fields.
    void setText(std::string text);
    void setText(std::string_view fieldName, std::string text);
    /// Sets the properties of the object `props` on the first field.
    void setLabelProp(const Value& props);

    /// Where the container's children are now.
    Sprite* container() const;
    void updateHintData(std::string text, double width = 200, double size = 15, double scale = 1);
    void changeStates(State state) override;

    bool useGlowEffect = false; ///< in HOVER_IN_STATE
    Color glowColor = 0;

protected:
    void initialize() override;
    void destroy() override;
    void invalidateState() override;

private:
    TextField* field(std::string_view name) const;
    void blurGlowTo(double blur);

    std::vector<std::string> _textFieldNames;
    Ref<HintContainer> _hintContainer;
    Ref<ButtonFace> _face;
};

} // namespace game
