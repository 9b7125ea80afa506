#pragma once

#include "engine/display/Image.h"
#include "engine/formats/Value.h"
#include "engine/text/TextField.h"
#include "ui/controls/BaseButton.h"

#include <span>

namespace game {

class ButtonFace;
class HintContainer;

/// The standard button of dialogs and panels; UIControlsFactory makes it. It shows a skin in place of the layout's
/// picture, or the layout's own children ("top children"), whose texts it can set.
///
/// Inside `game` this name hides the engine's bare `eng::Button`.
class Button : public BaseButton {
public:
    static constexpr const char* LOG_CH = "[Button]";
    static constexpr const char* SKINS_HOLDER_NAME = "skinsHolder";

    /// Only `normal` is ever seen: a press shows as a shrinking, and a disabled button is greyed.
    struct Config {
        Ref<DisplayObject> normal, active, hover, disable;
        std::optional<std::vector<Ref<DisplayObject>>> topChildren;
    };

    Button(DisplayObject* container, Config config, ClickCallback callback = {});
    ~Button() override;

    // The text fields among the top children.
    /// Writes into "txt", "tfCount" and "tfGrab", where they exist.
    void setText(std::string text);
    /// What was last given to that.
    const std::optional<std::string>& text() const { return _text; }
    /// An unknown field is logged as an error.
    void setText(std::string_view fieldName, std::string text);
    std::optional<std::string> getText(std::string_view fieldName) const;                ///< nothing here calls it
    void setLabelProp(std::string_view fieldName, std::string text, const Value& props); ///< nothing here calls it

    // All top children.
    DisplayObject* getTopElement(std::string_view name) const; ///< nothing here calls it
    /// Sets the properties of the object `props` on every one of that name.
    void updateTopElement(std::string_view name, const Value& props);
    void showTopElement(std::string_view name, bool visible);
    /// Where the container's children are now.
    Sprite* container() const;

    void updateHintData(std::string text, double width = 200, double size = 15, double scale = 1);
    void changeStates(State state) override;

protected:
    void initialize() override;
    void destroy() override;

private:
    std::vector<Ref<DisplayObject>> skins() const;
    std::span<const Ref<DisplayObject>> topChildren() const;
    void placeCarrier(Sprite& node);
    TextField* field(std::string_view name) const;

    Config _config;
    std::optional<std::string> _text;
    Ref<HintContainer> _hintContainer;
    Ref<ButtonFace> _face;
};

} // namespace game
