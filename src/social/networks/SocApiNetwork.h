#pragma once

#include "core/Prelude.h"
#include "engine/base/Callback.h"
#include "engine/formats/Value.h"
#include "social/posts/OpenGraphPost.h"
#include "social/posts/WallPostImageType.h"
#include "state/SocApiUser.h"

#include <string>
#include <vector>

namespace game {

using NetworkIds = std::vector<std::string>;
using Profiles = std::vector<Ref<SocApiUser>>;

/// The three ways in which a request to friends can end. Each callback is `{function, owner}`, or left out.
struct RequestCallbacks {
    Callback<const NetworkIds& /*reached*/, const std::string& /*the network's id of it*/> onOk = {};
    Callback<const NetworkIds&, const std::string& /*reason*/> onFail = {};
    Callback<const NetworkIds&> onCancel = {};
};

/// The adapter of one login network, made for one login (see SocialAdapters). An operation that it does not override
/// does nothing, and calls nobody back.
///
///     OxaSocApi::api()->sendNoticeOnWall(title, text, WallPostImageType::FRIEND_PASSED,
///                                        {[this](const std::string& postId) { onPosted(postId); }, this});
class SocApiNetwork : public Object {
public:
    using OnProfiles = Callback<const Profiles&>;
    using OnText = Callback<const std::string&>; ///< a post's id, or the reason of a failure

    // What it is.
    virtual bool isFacebook() const { return false; }
    /// True: it sends NetworkEvent::API_READY itself, when it can be asked. False: it can be asked at once.
    virtual bool announcesReadiness() const { return false; }

    // The player.
    virtual std::string getUserNetworkId() const = 0;
    /// Two letters.
    virtual std::string getLanguage() const = 0;
    virtual bool getPermission(const std::string& /*name*/) const { return false; }
    virtual std::string loginData() const { return {}; }
    /// The id of the friend whose request opened the game; "0" when none did.
    virtual std::string referrer() const { return "0"; }

    // Profiles. Each calls back once, unless it fails with NetworkEvent::API_ERROR. Unsupported gives an empty list.
    /// The first of the list is the player's own.
    virtual void getAppUserInfo(OnProfiles callback) = 0;
    /// The friends who play.
    virtual void getAppFriends(OnProfiles callback) = 0;
    /// The friends who can be invited.
    virtual void getAllFriends(OnProfiles callback) = 0;
    virtual void getProfiles(const NetworkIds& ids, OnProfiles callback) = 0;

    // Requests to friends. The result is the ids that it goes to.
    virtual NetworkIds sendRequest(const std::string& /*message*/, const NetworkIds& ids, RequestCallbacks = {}) {
        return ids;
    }
    virtual NetworkIds sendInvite(const std::string& /*message*/, const NetworkIds& ids, RequestCallbacks = {}) {
        return ids;
    }
    virtual void showInviteWindow(const std::string& /*text*/ = {}) {} ///< nothing here calls it

    // Posts. An empty title is none.
    virtual void sendNoticeOnWall(const std::string& /*title*/, const std::string& /*description*/,
                                  const WallPostImageType&, OnText /*onDone*/, OnText /*onError*/ = {}) {}
    /// Only Facebook has these; go through `OxaSocApi::fbAction`.
    virtual void sendAction(const OpenGraphPost&) {}

    /// Adds the field "sig" to a command for the game server (see RequestSignature).
    virtual void sigIt(Value /*params*/) const {}

    // What the networks offer on their web pages, and the game does not use on a device.
    virtual void setUserStatus(const std::string& /*text*/, OnText) {}
    virtual void uploadToAlbum(const std::string& /*album*/, const std::string& /*picture*/, Callback<>) {}
    virtual void getUserGroups(const std::string& /*userId*/, Callback<>) {}
    virtual void getUserSettings(Callback<>) {}
    virtual void showPaymentOrOrderBox(int /*count*/, int /*price*/, const std::string& /*item*/,
                                       const std::string& /*kind*/, OnText /*onDone*/, OnText /*onError*/ = {}) {}
};

} // namespace game
