#pragma once

#include "friends/requests/FriendCell.h"
#include "social/FriendRequest.h"

namespace game {

/// A friend who can be asked for a life. On Facebook a tap ticks them; elsewhere it asks them at once.
class PopupAskLifesItem : public FriendCell {
public:
    static constexpr int KIND = FriendRequest::FRIEND_REQUEST_LIFE;

    PopupAskLifesItem();

    /// Whoever was invited is not asked for anything else either.
    static bool isFriendAllowedForRequest(const SocApiUser* user, int kind);

private:
    static constexpr size_t LONGEST_NAME = 20;

    void onConstructComplete() override;
    void showItem() override;
    bool mayBeAsked() const override;
    void onTap() override;

    Ref<DisplayObject> _vip;
};

} // namespace game
