#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>

namespace eng {
class TouchEvent;
}

namespace game {

class Booster;
class HintMarker;

/// The booster that the assistant witch offers, spinning in its vortex around the origin. A tap takes it into use as
/// its button would, and buys it first when the player owns none, for no more than the tooltip has said.
class WitchGameVortexAnimation : public Sprite {
public:
    /// `onAimed` comes when the player, having taken it, touches the board.
    WitchGameVortexAnimation(const Booster& offer, std::function<void()> onAimed);

    /// Builds the pictures and starts their loop.
    void play();

private:
    void addMarker();
    void showHint();
    void appear();
    void grow();
    void spinVortex();
    void pulseBooster();
    void shrink();

    void onTouch(TouchEvent& event);
    bool isDearer() const;
    void buyAndUse();
    void awaitCoins();
    void followField();

    std::function<void()> _onAimed;
    std::string _image, _name;
    Booster* _booster = nullptr; ///< the one of the board that the offer stands for; the catalog keeps it
    Ref<DisplayObject> _vortex, _picture;
    HintMarker* _marker = nullptr; ///< a child
    int _shownPrice = 0;           ///< in its tooltip
    Token _coinsListener = 0, _fieldListener = 0;
    bool _buying = false;
};

} // namespace game
