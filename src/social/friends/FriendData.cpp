/*
 * Fills a row of friends' scores from a profile, and copies a row with its marks cleared.
 */
#include "social/friends/FriendData.h"

#include "core/util/Printable.h"

namespace game {

FriendData::FriendData(const SocApiUser* profile) {
    // Without a profile the defaults stay, such as a level and a score of -1.
    if (!profile)
        return;
    firstName = profile->first_name;
    secondName = profile->last_name;
    network_id = profile->network_id;
    photoUrl = profile->photo;
    score = profile->score;
    online = profile->online;
    vip = profile->vip;
}

FriendData FriendData::copy(const FriendData& row) {
    // The flags isSelected and me are kept, as are level and scores.
    FriendData plain = row;
    plain.online = plain.vip = plain.inGame = false;
    plain.num = 0;
    return plain;
}

std::string FriendData::toString() const {
    return concat("[FriendData uid=", network_id, " firstName=", firstName, " level=", level, " score=", score,
                  " currentLevelScore=", currentLevelScore, "]");
}

} // namespace game
