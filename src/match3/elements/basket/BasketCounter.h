#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

namespace eng {
class TextField;
}

namespace game {

/// The number on a basket: how many fruits are still missing. Its origin is its middle.
class BasketCounter : public Sprite {
public:
    static constexpr double DELAY_TEXT = 0.2; ///< seconds of a change

    BasketCounter(int count, int target, double width, double fontSize);
    void made() override;

    /// Only stores it.
    void updateCount(int count) { _count = count; }
    /// The new number grows out of the old one, which fades.
    void startAnimation();
    const std::string& text() const;

private:
    void reset();
    void removeTweens();
    std::string missing() const;

    int _count;
    int _target;
    Ref<TextField> _shown;
    Ref<TextField> _coming; ///< hidden between two changes
};

} // namespace game
