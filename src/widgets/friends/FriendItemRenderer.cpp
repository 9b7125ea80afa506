#include "widgets/friends/FriendItemRenderer.h"

#include "analytics/Stat.h"
#include "assets/TesselAtlas.h"
#include "core/events/EventManager.h"
#include "core/net/NetworkChecker.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/ReqSource.h"
#include "engine/base/RunState.h"
#include "engine/formats/Unicode.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "social/friends/FriendsLock.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/images/ImageLoader.h"

#include <set>

namespace game {

namespace {

constexpr int SEND_LIFE = FriendRequest::FRIEND_REQUEST_SEND_LIFE;
constexpr size_t LONGEST_NAME = 16;
constexpr size_t CUT_NAME = 13;
constexpr double CUT_NAME_SIZE = 12;
constexpr double VIP_SCALE = 0.6;
constexpr Point VIP_PLACE{-16, -4}; ///< on the corner of the frame

constexpr const char* CHANGED = "livesUnderWay";

/// To whom a life is on its way. The strip may make its tiles anew meanwhile.
struct LivesUnderWay : std::set<std::string> {};

void announceLivesSent(const Connection::Ids& ids) {
    const TesselBaseDialog* dialog = DialogManager::currentDialog();
    Stat::requestSent(dialog ? dialog->statName() : "", "life", ids);
    for (const std::string& id : ids) {
        FriendsLock::instance().addToLock(id, SEND_LIFE);
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::SEND_A_LIFE, Value::object({{"id", id}})));
    }
}

void sendLife(const std::string& friendId) {
    runState<LivesUnderWay>().insert(friendId);
    EventManager::dispatch(Event(CHANGED));
    const auto onEnded = [friendId] {
        runState<LivesUnderWay>().erase(friendId);
        EventManager::dispatch(Event(CHANGED));
    };
    const auto onSent = [onEnded](const Connection::Ids& ids) {
        announceLivesSent(ids);
        onEnded();
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::LEADERBOARD_UPDATE));
    };
    const auto send = [=] {
        ReqSource::setRqSrc(ReqSource::FRIEND_ROW_GIFT);
        Connection::sendRequestsToFriends({friendId}, SEND_LIFE, 1, onSent, onEnded, onEnded, "Leaderboard");
    };
    // No owner: the life goes out, and is locked, whatever becomes of the tile.
    NetworkChecker::checkNetwork(true).then(send, onEnded);
}

} // namespace

FriendItemRenderer::FriendItemRenderer()
    : ItemRenderer(TesselAtlas::COMMON_ATLAS_NAME,
                   DimensionManager::isPortrait() ? "ItemFriendPopupH" : "ItemFriendPopup") {}

FriendItemRenderer::~FriendItemRenderer() = default;

void FriendItemRenderer::onConstructComplete() {
    _heart = UIControlsFactory::createStatesButton(&node("IconSendHeartTop"), [this] {
        SoundManager::playSound(MSound::CLICK);
        sendLife(data().network_id);
    });
    _heart->updateHintData(LangManager::get("send_life"));
    setText("tfName", "");
    setText("tfCount", "");
    _size = {width(), height()};

    _photo = make<ImageLoader>(&node("FriendAvatar.ContainerImage"));
    _vip = picture("Vip");
    _vip->setName("Vip");
    _vip->setScale(VIP_SCALE);
    _vip->setPosition(VIP_PLACE);
    _vip->setVisible(false);
    sprite("FriendAvatar").add(_vip);
    EventManager::add(CHANGED, this, &FriendItemRenderer::showHeart);
}

void FriendItemRenderer::showItem() {
    const FriendData& row = data();
    showName();
    setText("tfCount", row.currentLevelScore > 0 ? std::to_string(row.currentLevelScore) : "");
    _photo->load(row.photoUrl);
    _vip->setVisible(row.me ? UserBoosters::getVIP() != nullptr : row.vip);
    showHeart();
}

void FriendItemRenderer::showHeart() {
    const std::string& id = data().network_id;
    _heart->setVisible(!data().me && !FriendsLock::instance().isLocked(id, SEND_LIFE));
    _heart->setEnabled(!runState<LivesUnderWay>().contains(id));
}

void FriendItemRenderer::showName() {
    const std::u32string name = toUtf32(data().firstName);
    TextField& label = field("tfName");
    label.setAutoScale(name.size() <= LONGEST_NAME);
    if (label.autoScale())
        return label.setText(data().firstName);
    label.setFontSize(CUT_NAME_SIZE);
    label.setText(fromUtf32(name.substr(0, CUT_NAME)) + "...");
}

} // namespace game
