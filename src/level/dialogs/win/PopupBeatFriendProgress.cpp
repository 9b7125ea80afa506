#include "level/dialogs/win/PopupBeatFriendProgress.h"

#include "analytics/Stat.h"
#include "core/screen/DimensionManager.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "ui/images/ImageLoader.h"
#include "widgets/level/LevelFacts.h"

namespace game {

namespace {

constexpr int PHOTO_CORNERS = 20;
constexpr double VIP_DROP_HD = 50;
constexpr double VIP_DROP_SD = 25;

} // namespace

PopupBeatFriendProgress::PopupBeatFriendProgress()
    : DialogOf({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupFriendOvertaking"}) {}

std::string PopupBeatFriendProgress::statName() const {
    return Stat::FROM_POPUP_OUTRUN_FRIEND;
}

void PopupBeatFriendProgress::onConstructComplete() {
    closeButton();
    _share = plainShareButton("BtnTell", [this] { share(); });
    setToken("tfTitle", "overtake_friend_text");
    setToken("txt", "ask_for_friend_text");
    setToken("tfLevel", "bit_record_title", shownNumber());

    const SocApiUser* me = player().socData();
    showPerson("AvaPlayer", me ? me->photo : "", UserBoosters::getVIP() != nullptr,
               DimensionManager::HD() ? VIP_DROP_HD : VIP_DROP_SD);
    if (const SocApiUser* other = overtaken())
        showPerson("AvaFriend", other->photo, other->vip, 0);
    DialogOf::onConstructComplete();
}

void PopupBeatFriendProgress::showPerson(const std::string& group, const std::string& photo, bool isVip, double drop) {
    make<ImageLoader>(&node(concat(group, ".Container", group)), 1, PHOTO_CORNERS)->load(photo);
    const Ref<DisplayObject> mark = picture("Vip");
    mark->setName("Vip" + group);
    mark->setPosition(node(group).position() + Point{0, drop});
    mark->setVisible(isVip);
    add(mark);
}

void PopupBeatFriendProgress::hide() {
    playClick();
    DialogOf::hide();
}

void PopupBeatFriendProgress::share() {
    _share->setEnabled(false);
    const SocApiUser* other = overtaken();
    if (SocApiNetwork* network = OxaSocApi::api(); network && other) {
        const int number = shownNumber();
        // No owner: the dialog does not wait for the post.
        const auto onPosted = [source = statName(), number, to = other->network_id](const std::string& postId) {
            Stat::feedPost(source, number, to, postId);
        };
        network->sendNoticeOnWall(LangManager::get("fb_og_post_title_overtake_friend", other->first_name),
                                  LangManager::get("fb_og_post_desc_overtake_friend", number),
                                  WallPostImageType::FRIEND_PASSED, {onPosted, nullptr});
    }
    hide();
}

const SocApiUser* PopupBeatFriendProgress::overtaken() {
    return FriendsManager::instance().getFriendById(data().userID);
}

int PopupBeatFriendProgress::shownNumber() {
    return LevelFacts::shownNumber(data().level);
}

} // namespace game
