#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A caption in the current language that plays once over the board and removes itself.
class Banner : public ArmatureAnimation {
protected:
    Banner(const std::string& art, std::string caption);
    void made() override;

private:
    std::string _caption;
};

/// "You win", a second after the level is won.
class PopupWin : public Banner {
public:
    explicit PopupWin(OnComplete onComplete = {});
};

/// Opens the winner bonus, and starts its music.
class PopupMagification : public Banner {
public:
    PopupMagification();

private:
    void made() override;
};

} // namespace game
