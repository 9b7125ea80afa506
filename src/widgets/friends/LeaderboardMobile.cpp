#include "widgets/friends/LeaderboardMobile.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"
#include "server/Connection.h"
#include "social/friends/FriendsManager.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "ui/lists/TileList.h"
#include "ui/view/GUIHelper.h"
#include "widgets/friends/FriendItemRenderer.h"
#include "widgets/friends/FriendRanking.h"

namespace game {

namespace {

constexpr int TILES = 3; ///< of a page
constexpr double SLACK = 5;
constexpr double LANDSCAPE_GAP = 20;
constexpr int DOT_PLACES = 4;
constexpr double DOT_SCALE = 0.5;
constexpr double DOT_STEP = 1.2; ///< widths of a dot

Ref<DisplayObject> dot(std::string_view picture) {
    const Ref<DisplayObject> made = TesselAssets::instance().getImage(picture);
    made->setName(std::string(picture));
    made->setScale(DOT_SCALE);
    return made;
}

} // namespace

LeaderboardMobile::LeaderboardMobile(Sprite& panel, int levelScore, int levelNumber, DisplayObject* touchArea)
    : _panel(&panel), _touchArea(touchArea), _levelScore(levelScore), _levelNumber(levelNumber) {}

LeaderboardMobile::~LeaderboardMobile() = default;

void LeaderboardMobile::made() {
    for (int place = 1; place <= DOT_PLACES; ++place)
        GUIHelper::hideChildByPath("PagePanelFriends" + std::to_string(place), _panel);
    _panel->on(DisplayObject::REMOVED_FROM_STAGE, this, &Object::dispose);
    GLOBAL_DISPATCHER().on(NetworkEvent::LEADERBOARD_UPDATE, this, &LeaderboardMobile::onLeaderboardUpdate);
    GLOBAL_DISPATCHER().on(NetworkEvent::FRIENDS_LIST_DATA, this, &LeaderboardMobile::onLeaderboardUpdate);
    onLeaderboardUpdate();
}

void LeaderboardMobile::onLeaderboardUpdate() {
    const std::vector<FriendData> rows = FriendRanking::rows(_levelNumber, _levelScore);
    if (rows.empty())
        return Log::add("Empty List Received");
    updateList(rows);
    askForTop();
}

void LeaderboardMobile::askForTop() {
    if (FriendsManager::instance().getTopScoresByLevel(_levelNumber))
        return;
    Log::add("No Scores Available");
    if (!std::exchange(_topWasAsked, true))
        Connection::loadLevelTopResults(_levelNumber);
}

void LeaderboardMobile::updateList(const std::vector<FriendData>& rows) {
    if (rows.empty())
        return;
    if (!_list)
        makeList();
    const int page = _list->pageIndex(); // whoever sends a life there goes on there
    _list->setDataProvider(rows);
    _list->updateDataProvider();
    _list->stepTo(page);
    makeDots();
}

void LeaderboardMobile::makeList() {
    GLOBAL_DISPATCHER().off(NetworkEvent::FRIENDS_LIST_DATA, this, &LeaderboardMobile::onLeaderboardUpdate);
    DisplayObject* host = GUIHelper::getChildByPath("ContainerItems", _panel);
    const bool portrait = DimensionManager::isPortrait();
    if (portrait) {
        _list = make<TileList>(host, TILES, 1, rowsOf<FriendItemRenderer>(), 0, List::HORIZONTAL);
        const int column = toInt32(_list->width() / TILES);
        _list->setHgap(column - _list->itemWidth());
        _list->setSize(TILES * column, _list->itemHeight() + SLACK);
    } else {
        _list = make<TileList>(host, 1, TILES, rowsOf<FriendItemRenderer>(), 0, List::VERTICAL);
        _list->setVgap(LANDSCAPE_GAP);
        _list->setSize(_list->itemWidth() + SLACK, TILES * (_list->itemHeight() + LANDSCAPE_GAP));
    }
    _list->setUseTouchScroll(true);
    _list->on(UIControlEvent::SCROLL_COMPLETE, this, &LeaderboardMobile::showCurrentDot);

    if (_touchArea) {
        const Rect area = _touchArea->bounds();
        _list->setTouchArea(-area.height / (portrait ? 6 : 12), -area.width * (portrait ? 0.03 : 0.1), area.width,
                            area.height);
    }
}

// The dots

void LeaderboardMobile::makeDots() {
    _activeDots.clear();
    auto* holder = GUIHelper::getChildByPath<Sprite>("ContainerDots", _panel);
    const DisplayObject* anchor = _panel->find("PagePanelFriends1");
    if (!holder || !anchor)
        return;
    holder->removeRange(1, -1, true);
    if (_list->pageCount() < 2)
        return;

    const double width = dot("PageActive1")->width();
    const double step = toInt32(width * DOT_STEP);
    const bool portrait = DimensionManager::isPortrait();
    const Point first = portrait ? Point{anchor->x() - width, anchor->y()}
                                 : Point{anchor->x(), (holder->height() - step * _list->pageCount()) / 2};
    for (int page = 0; page < _list->pageCount(); ++page) {
        _activeDots.push_back(dot("PageActive"));
        for (const Ref<DisplayObject>& picture : {dot("PageActive1"), _activeDots.back()}) {
            picture->setPosition(first + (portrait ? Point{step, 0} : Point{0, step}) * page);
            holder->add(picture);
        }
    }
    showCurrentDot();
}

void LeaderboardMobile::showCurrentDot() {
    for (int page = 0; page < std::ssize(_activeDots); ++page)
        _activeDots[page]->setVisible(page == _list->pageIndex());
}

} // namespace game
