#include "friends/leaderboard/Leaderboard.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/ReqSource.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "player/User.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "social/friends/FriendsAllList.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/FriendsHelper.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/controls/UIControlsFactory.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/lists/List.h"
#include "widgets/friends/FriendItemRenderer.h"

#include <algorithm>

namespace game {
namespace {

constexpr size_t MOST_FRIENDS = 50;
constexpr double LIST_DROP = 5;
constexpr Point ROW_SLACK{5, 6};
constexpr double PAGE_SECONDS = 0.1;
constexpr int CLIP_BOTTOM = -25;
constexpr int CLIP_TOP_GOING_UP = -5;

double topScoreOf(const Value& top, const std::string& id) {
    for (const Value& entry : top.items())
        if (entry["user_id"].toText() == id)
            return entry["score"].toNumber();
    return 0;
}

FriendData rowOf(const SocApiUser* profile, double points) {
    FriendData row(profile);
    row.currentLevelScore = Value(points).toInt();
    row.inGame = true;
    return row;
}

/// With equal scores, from Z to A.
bool ranksBefore(const FriendData& a, const FriendData& b) {
    if (a.currentLevelScore != b.currentLevelScore)
        return a.currentLevelScore > b.currentLevelScore;
    return compareNoCase(a.firstName, b.firstName) > 0;
}

} // namespace

Leaderboard::Leaderboard(int levelNumber, int levelScore)
    : GUIPart(TesselAtlas::COMMON_ATLAS_NAME, "PanelFriendsPopup"), _levelNumber(levelNumber), _levelScore(levelScore) {
}

Leaderboard::~Leaderboard() = default;

// Building

void Leaderboard::onConstructComplete() {
    GLOBAL_DISPATCHER().on(NetworkEvent::SEND_A_LIFE, this, &Leaderboard::update);
    setToken("tfNoFriends", "no_friend_text");
    setToken("tfTop.txt", "top_player_text");
    setText("ItemFriendTopInvite.tfName", "");
    hideNodes({"tfNoFriends", "Btn4Green2"});
    makeList();
    makeInviteButton();
    _down = makePageButton("BtnTopDown", true);
    _up = makePageButton("BtnTopUp", false);
    update();
}

void Leaderboard::makeList() {
    DisplayObject& holder = node("ContainerItems");
    holder.setY(holder.y() + LIST_DROP);
    _list = make<List>(&holder, rowsOf<FriendItemRenderer>(), List::VERTICAL);
    _list->scrollDuration = PAGE_SECONDS;
    const int rowsOnPage = CurrentNetwork::isFb() ? FRIENDS_COUNT_ON_PAGE_FB : FRIENDS_COUNT_ON_PAGE;
    _list->setSize(_list->itemWidth() + ROW_SLACK.x, (_list->itemHeight() + ROW_SLACK.y) * rowsOnPage);
    _list->setMaskMargin(0, 0, 0, CLIP_BOTTOM);
    _list->on(UIControlEvent::SCROLL_START, this, &Leaderboard::updatePageButtons);
}

void Leaderboard::makeInviteButton() {
    DisplayObject* face = findNode("BtnInviteFb");
    if (!face)
        return Log::add("fixme: BtnInviteFb not found in LeaderBoard");
    const Ref<Button> invite = UIControlsFactory::createLabelStatesButton(face, [this] {
        ReqSource::setRqSrc(ReqSource::LEADERBOARD_INVITE);
        DialogManager::showDialog(Dialogs::PopupInviteFriends);
        optionallyCall(callBackInviteFriends);
    });
    invite->setText(LangManager::get("top_invite_frnd"));
    invite->setVisible(CurrentNetwork::isFb());
}

Ref<Button> Leaderboard::makePageButton(std::string_view path, bool forward) {
    const auto turn = [this, forward] {
        SoundManager::playSound(MSound::CLICK);
        _list->setMaskMargin(0, 0, forward ? 0 : CLIP_TOP_GOING_UP, CLIP_BOTTOM);
        forward ? _list->scrollNext() : _list->scrollPrev();
    };
    DisplayObject* face = findNode(path);
    return face ? UIControlsFactory::createStatesButton(face, turn) : nullptr;
}

// The rows

void Leaderboard::update() {
    if (_list->pageCount() == 0 && LevelParams::getLevelData(_levelNumber).truthy()) {
        const std::vector<FriendData> ranking = rows();
        showNode("tfNoFriends", ranking.empty());
        _list->setDataProvider(ranking);
        _list->updateDataProvider();
    }
    updatePageButtons();
}

std::vector<FriendData> Leaderboard::rows() const {
    FriendsManager::List friends = FriendsAppList::getFullFriendsInfo();
    if (friends.empty())
        return {};
    friends.resize(std::min(friends.size(), MOST_FRIENDS));
    const Value top = FriendsAppList::getTopScoresForLevel(_levelNumber);
    const Ref<LevelParams> level = LevelParams::getLevelById(_levelNumber);
    const int multiplier = level ? level->scoreMultiplier() : SCORE_MULTIPLIER;

    std::vector<FriendData> ranking;
    if (const double best = std::max<double>(_levelScore, topScoreOf(top, player().user_id)); best > 0)
        ranking.emplace_back(rowOf(player().socData(), best * multiplier)).me = true;
    for (const SocApiUser* user : friends)
        ranking.push_back(rowOf(user, topScoreOf(top, user->network_id) * multiplier));
    std::ranges::stable_sort(ranking, ranksBefore);
    for (int place = 0; FriendData & row : ranking)
        row.num = ++place;
    return ranking;
}

void Leaderboard::updatePageButtons() {
    if (_up)
        _up->setEnabled(_list->canScrollPrev());
    if (_down)
        _down->setEnabled(_list->canScrollNext());
}

// The featured friend

void Leaderboard::inviteFeaturedFriend() {
    if (!_featured)
        featureAnotherFriend();
    if (!_featured)
        return;
    const auto onNotSent = [this] {
        emit(INVITE_READY);
        featureAnotherFriend();
    };
    Connection::friendRequest(_featured->network_id, FriendRequest::FRIEND_REQUEST_INVITE, 1, nullptr, onNotSent,
                              onNotSent, "Leaderboard", this);
}

/// The last of the order is drawn only when nobody else is left.
void Leaderboard::featureAnotherFriend() {
    FriendsManager::List others = FriendsAllList::getNotAppFriends();
    std::erase(FriendsHelper::sortByOnline(others), _featured);
    if (others.empty())
        return;
    _featured = others[toInt32(eng::random() * (others.size() - 1))];
    setText("ItemFriendTopInvite.tfName", _featured->first_name);
}

} // namespace game
