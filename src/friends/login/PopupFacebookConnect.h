#pragma once

#include "ui/dialogs/requests/FriendDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

/// Would ask a player on Facebook for the permission to post. The game needs none beyond those of the login, so nothing
/// opens it and its button asks for nothing.
class PopupFacebookConnect : public DialogOf<FacebookConnectData, KitDialog> {
public:
    // Its own store.
    static constexpr const char* SHARED_KEY = "PopupFacebookConnect";
    static constexpr const char* KEY_ALL_RECEIVED = "allReceived"; ///< nothing here uses it
    static constexpr const char* KEY_LAST_CLOSE = "lastClose";     ///< milliseconds since 1970
    static constexpr const char* KEY_COUNT_OPEN_AT_START = "countOpenAtStart";

    static constexpr bool needPermissions = false;
    static constexpr bool needAtStart = false;

    PopupFacebookConnect();

    /// Opens it when permissions are needed.
    static void onWantShare(); ///< nothing here calls it

    // For debugging.
    static void info();
    static void unwindOneDay(); ///< nothing here calls it
    static void debugReset();   ///< nothing here calls it

private:
    void onConstructComplete() override;
    void onHide() override;
};

} // namespace game
