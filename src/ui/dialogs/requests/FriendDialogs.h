#pragma once

#include "engine/formats/Value.h"
#include "ui/dialogs/DialogRequest.h"

#include <functional>

namespace game {

struct FacebookConnectData {
    bool start = false; ///< it is one of the windows at the start
    std::function<void()> callbackOk;
    std::function<void()> callback; ///< when it is closed
};

struct NewsData {
    Value news; ///< {banner, post, gift_data}
};

struct AskLifesData {
    DialogRequest dialog; ///< opened after it
};

struct InviteFriendsData {
    DialogRequest opener;        ///< the dialog whose friends panel led here, opened after it
    bool needPostDialog = false; ///< the mail opens after it
    bool isFromLeftFriendPanel = false;
    int gift = 0; ///< the booster that is given to friends, in place of an invitation
};

namespace Dialogs {
inline constexpr DialogKey<> PopupFBLogin{"PopupFBLogin"};
inline constexpr DialogKey<FacebookConnectData> PopupFacebookConnect{"PopupFacebookConnect"};
inline constexpr DialogKey<NewsData> PopupNews{"PopupNews"};
inline constexpr DialogKey<> PopupMail{"PopupMail"};
inline constexpr DialogKey<AskLifesData> PopupAskLifes{"PopupAskLifes"};
inline constexpr DialogKey<InviteFriendsData> PopupInviteFriends{"PopupInviteFriends"};
} // namespace Dialogs

} // namespace game
