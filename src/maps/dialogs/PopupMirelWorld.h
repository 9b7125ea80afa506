#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

/// Invites a player of the first world into Mirel's, and takes them there.
class PopupMirelWorld : public KitDialog {
public:
    PopupMirelWorld();

private:
    void onConstructComplete() override;
    void goToWorld();
};

} // namespace game
