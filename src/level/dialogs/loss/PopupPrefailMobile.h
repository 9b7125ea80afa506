#pragma once

#include "engine/base/Geometry.h"
#include "level/dialogs/loss/ContinueOffer.h"

namespace game {

class ImageLoader;

/// The moves or seconds are used up, a bomb went off or a frog escaped: go on for coins, with a friend's help or for a
/// video. However it goes without one of them, other than to the coin shop, the level is lost.
class PopupPrefailMobile : public ContinueOffer {
public:
    PopupPrefailMobile();
    ~PopupPrefailMobile() override;

    std::string statName() const override;

private:
    // Building.
    void onData() override;
    void onConstructComplete() override;
    void buildCoinsBlock();
    void buildFriendBlock();
    void buildVideoBlock();
    void gather(std::string_view block, std::initializer_list<std::string_view> parts);
    void updateVisibility();
    bool showFriend();
    void onShowComplete() override;

    // The ways to go on.
    void onBought() override { continueWith(Continuation::FOR_COINS); }
    void onSocClickHandler() override;
    void onLoginChanged() override { updateVisibility(); }
    void askFriend();
    void onFriendAsked(const std::string& id);
    void watchVideo();
    /// While an answer is awaited, no button works and it cannot be closed.
    void setWaiting(bool waiting);
    void continueWith(Continuation::Gift gift);

    // Declining.
    void onClose() override;
    void onDispose() override;

    Ref<ImageLoader> _avatar;
    Rect _blockArea;
    bool _isTimeGame = false;
    bool _continued = false;
};

} // namespace game
