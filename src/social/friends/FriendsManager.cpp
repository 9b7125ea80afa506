#include "social/friends/FriendsManager.h"

#include "engine/base/RunState.h"
#include "engine/formats/Unicode.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {
namespace {

/// The first line of a friend counts.
int scoreOf(const FriendsManager::Top& top, const std::string& id) {
    const auto line = std::find_if(top.begin(), top.end(), [&](const TopEntry& entry) { return entry.user_id == id; });
    return line == top.end() ? 0 : line->score;
}

FriendData scoreRow(const SocApiUser* profile, int score, int multiplier) {
    FriendData row(profile);
    row.currentLevelScore = Value(static_cast<double>(score) * multiplier).toInt(); // stops at the largest int
    row.inGame = true;
    return row;
}

bool ranksBefore(const FriendData& a, const FriendData& b) {
    if (a.currentLevelScore != b.currentLevelScore)
        return a.currentLevelScore > b.currentLevelScore;
    return compareUtf16(a.firstName, b.firstName) < 0;
}

} // namespace

void FriendsManager::Group::add(const Ref<SocApiUser>& user) {
    byId[user->network_id] = user;
    list.push_back(user);
}

void FriendsManager::Group::remove(const Ref<SocApiUser>& user) {
    byId.erase(user->network_id);
    std::erase(list, user);
}

FriendsManager& FriendsManager::instance() {
    return runState<FriendsManager>();
}

bool FriendsManager::isInstance() {
    return runStateIfMade<FriendsManager>() != nullptr;
}

void FriendsManager::addFriend(const Ref<SocApiUser>& user, bool asAppFriend) {
    const auto known = _all.byId.find(user->network_id);
    if (known == _all.byId.end()) {
        _all.add(user);
        (asAppFriend ? _app : _notInApp).add(user);
    } else if (asAppFriend && _notInApp.byId.contains(known->first)) {
        _app.add(known->second);
        _notInApp.remove(known->second);
    }
}

void FriendsManager::reset() {
    *this = {};
}

void FriendsManager::keepOnlyFor(const std::string& account) {
    if (!_account.empty() && _account != account)
        reset();
    _account = account;
}

SocApiUser* FriendsManager::getFriendById(std::string_view id) const {
    const auto known = _all.byId.find(id);
    return known == _all.byId.end() ? nullptr : known->second.get();
}

FriendsManager::List FriendsManager::getFriendsAtLevel(int level) const {
    List standing;
    for (const auto& user : _app.list)
        if ((level > LocationList::LEVELS_OFFSET ? user->mirel_level : user->level) == level)
            standing.push_back(user);
    return standing;
}

void FriendsManager::setTopScoresByLevel(int level, const Value& entries) {
    _tops.erase(level);
    if (!entries.isList())
        return;
    Top& top = _tops[level];
    for (const Value& entry : entries.items())
        top.push_back({entry["user_id"].toText(), entry["score"].toInt()});
}

void FriendsManager::addTopScore(int level, const std::string& id, int score) {
    const auto top = _tops.find(level);
    if (top == _tops.end())
        return;
    const auto own = std::ranges::find(top->second, id, &TopEntry::user_id);
    if (own == top->second.end())
        top->second.push_back({id, score});
    else
        own->score = std::max(own->score, score);
}

const FriendsManager::Top* FriendsManager::getTopScoresByLevel(int level) const {
    const auto top = _tops.find(level);
    return top == _tops.end() ? nullptr : &top->second;
}

std::vector<FriendData> FriendsManager::getSortedTopScoresForLevel(int level) const {
    const auto params = LevelParams::getLevelById(level);
    const int multiplier = params ? params->scoreMultiplier() : SCORE_MULTIPLIER;

    std::vector<FriendData> rows;
    if (const auto own = UserLevels::getLevelRecord(level); own && own->score > 0)
        rows.emplace_back(scoreRow(player().socData(), own->score, multiplier)).me = true;
    if (const Top* top = getTopScoresByLevel(level)) {
        for (const TopEntry& entry : *top) {
            const SocApiUser* user = getFriendById(entry.user_id);
            if (const int score = scoreOf(*top, entry.user_id); user && score > 0)
                rows.push_back(scoreRow(user, score, multiplier));
        }
    }

    std::stable_sort(rows.begin(), rows.end(), ranksBefore);
    int place = 0;
    for (FriendData& row : rows)
        row.num = ++place;
    return rows;
}

} // namespace game
