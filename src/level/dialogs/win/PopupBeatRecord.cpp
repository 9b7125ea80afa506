#include "level/dialogs/win/PopupBeatRecord.h"

#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "player/model/UserBoosters.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "ui/images/ImageLoader.h"
#include "ui/images/ImageLoaderA.h"
#include "widgets/dialog/Celebration.h"
#include "widgets/level/LevelFacts.h"

#include <algorithm>

namespace game {

namespace {

constexpr const char* CHANNEL = "[PopupBeatRecord]";
constexpr int PLACES = 3;
constexpr double VIP_SIZE = 0.5; ///< of the photo's width

std::string onPedestal(std::string_view name, int place) {
    return concat("ElementsBeatRecord.PanelPedestal.", name, place);
}

/// The first of those with the most points; "" when nobody has any.
std::string bestOf(const std::vector<BeatRecordData::Friend>& friends) {
    const auto best = std::ranges::max_element(friends, {}, &BeatRecordData::Friend::score);
    return best != friends.end() && best->score > 0 ? best->userID : "";
}

} // namespace

PopupBeatRecord::PopupBeatRecord() : DialogOf({.pack = DialogPacks::LEVEL, .node = oriented("PopupBeatRecord")}) {}

std::string PopupBeatRecord::statName() const {
    return Stat::FROM_POPUP_RECORD_BROKEN;
}

void PopupBeatRecord::onConstructComplete() {
    closeButton("ElementsBeatRecord.BtnCloseViolet");
    _share = plainShareButton("ElementsBeatRecord.BtnTell", [this] { share(); });
    setToken("ElementsBeatRecord.tfLevel", "bit_record_title", LevelFacts::shownNumber(levelId()));
    setToken("ElementsBeatRecord.txt", "bit_record_text");
    setToken("ElementsBeatRecord.tfTell", "overtake_friend_text2");
    fillPedestal();
    DialogOf::onConstructComplete();
}

void PopupBeatRecord::onShowComplete() {
    DialogOf::onShowComplete();
    celebrate(*this, sprite("ElementsBeatRecord"));
}

void PopupBeatRecord::fillPedestal() {
    for (int place = 1; place <= PLACES; ++place) {
        setText(onPedestal("tfName", place), "");
        setText(onPedestal("tfPoints", place), "");
    }
    setUserToPlace(1, OxaSocApi::socApiUser(), LevelFacts::points(levelId(), data().score),
                   UserBoosters::getVIP() != nullptr);
    int place = 2;
    for (const BeatRecordData::Friend& entry : data().friends) {
        if (place > PLACES)
            break;
        const SocApiUser* user = FriendsManager::instance().getFriendById(entry.userID);
        setUserToPlace(place++, user, entry.score, user && user->vip);
    }
}

void PopupBeatRecord::setUserToPlace(int place, const SocApiUser* user, int points, bool isVip) {
    if (!user)
        return Log::w(CHANNEL, "setUserToPlace - user null");
    if (!user->first_name.empty()) {
        setText(onPedestal("tfName", place), user->first_name);
        setText(onPedestal("tfPoints", place), std::to_string(points));
    }

    // The mark stays inside the photo's place, whose size the photo takes when it comes.
    Sprite& photo = sprite(onPedestal("ContainerAva", place));
    const Ref<DisplayObject> mark = picture("Vip");
    mark->setName("Vip");
    mark->setScale(photo.width() * VIP_SIZE / mark->width());
    mark->setY(photo.height() - mark->height());
    mark->setVisible(isVip);
    if (user->photo.empty())
        make<ImageLoader>(&photo)->load({}); // the blank avatar
    else
        ImageLoaderA::loadAva(user->photo, &photo);
    photo.add(mark);
}

void PopupBeatRecord::onClose() {
    playClick();
    hide();
}

void PopupBeatRecord::share() {
    if (OxaSocApi::isNO()) {
        MobileNetworkingManager::connectToSocialWeb();
        return;
    }
    _share->setEnabled(false);
    if (!OxaSocApi::isFbAdapter())
        return Log::w(CHANNEL, "Unsupported Network Post Requested", OxaSocApi::network());
    const std::string bestId = bestOf(data().friends);
    const SocApiUser* beaten = FriendsManager::instance().getFriendById(bestId);
    if (!beaten)
        return Log::e(CHANNEL, "Error No Friend Found", bestId);

    const int number = LevelFacts::shownNumber(levelId());
    // No owner: the dialog does not wait for the post.
    const auto onPosted = [source = statName(), number](const std::string& postId) {
        Stat::feedPost(source, number, OxaSocApi::network_user_id(), postId);
    };
    OxaSocApi::api()->sendNoticeOnWall(LangManager::get("fb_og_post_title_beat_friends_record", beaten->first_name),
                                       LangManager::get("fb_og_post_desc_beat_friends_record", number),
                                       WallPostImageType::BEAT_FRIEND_RECORD_FB, {onPosted, nullptr});
    hide();
}

} // namespace game
