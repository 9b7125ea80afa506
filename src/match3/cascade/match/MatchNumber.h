#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace game {

/// A plus sign and a number, put together from pictures of a colour.
class MatchNumber : public Sprite {
public:
    /// `colorName` is one of COLOR_NAMES.
    MatchNumber(int score, std::string_view colorName);

private:
    void made() override;
    Ref<DisplayObject> getSymbolView(std::string_view symbol) const;

    int _score;
    std::string _colorName;
};

} // namespace game
