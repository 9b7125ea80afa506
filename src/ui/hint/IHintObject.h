#pragma once

#include "core/GameConstants.h"

#include <string>

namespace game {

/// Makes a display object the carrier of a tooltip: a touch that begins on it, or inside it, shows the text.
class IHintObject {
public:
    /// Empty: no tooltip. "($)" at its end stands for a coin.
    const std::string& hint() const { return _hint; }
    void setHint(std::string text) { _hint = std::move(text); }
    /// Of the font; 0 counts as 18.
    double hintSize() const { return _hintSize; }
    void setHintSize(double size) { _hintSize = size; }
    /// Of the wrapping width and the margins; 0 counts as 1.
    double hintScale() const { return _hintScale; }
    void setHintScale(double scale) { _hintScale = scale; }
    /// Where the text wraps.
    double hintWidth() const { return _hintWidth; }
    virtual void setHintWidth(double width) { _hintWidth = width; }

    void updateHintData(std::string text, double width, double size, double scale) {
        setHint(std::move(text));
        setHintWidth(width);
        setHintSize(size);
        setHintScale(scale);
    }

protected:
    ~IHintObject() = default;

private:
    std::string _hint;
    double _hintSize = 0;
    double _hintScale = 1;
    double _hintWidth = GameConstants::HINT_WIDTH;
};

} // namespace game
