#pragma once

#include "friends/requests/FriendPicker.h"
#include "ui/dialogs/requests/FriendDialogs.h"

#include <optional>

namespace game {

/// Asks friends for a life; all who may be asked are ticked at first. However the request ends, and when the lives have
/// become full, it closes, and the dialog that led here comes back.
class PopupAskLifes : public DialogOf<AskLifesData, FriendPicker> {
private:
    void onConstructComplete() override;
    void onHide() override;

    void send() override;
    void selectAll() override;
    void onSelectionChange() override;
    void onLifeChanged();
    size_t countAllowed();

    std::optional<size_t> _allowed; ///< how many may be asked; counted once
};

} // namespace game
