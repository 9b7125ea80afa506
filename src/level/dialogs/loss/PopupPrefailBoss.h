#pragma once

#include "level/dialogs/loss/ContinueOffer.h"

namespace game {

/// The boss's one offer: five more moves for coins. Only closing it gives up; the loss then follows the bombs.
class PopupPrefailBoss : public ContinueOffer {
public:
    PopupPrefailBoss();

private:
    void onConstructComplete() override;
    void centerOffer();
    void onBought() override;
    void onClose() override;
};

} // namespace game
