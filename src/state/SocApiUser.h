#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>
#include <utility>

namespace game {

/// A person as a login network knows them: the player, or a friend. All lists share the one object of a friend, so a
/// mark that the server sets is seen everywhere.
class SocApiUser : public Object {
public:
    static constexpr const char* FEMALE = "1";
    static constexpr const char* MALE = "2";
    static constexpr const char* UNKNOWN_YEAR = "9999";

    /// The key under which requests to this friend are locked. It is the id, except for those whom Facebook gives a
    /// passing token in place of one: they are known by name and sex. Fixed at the first reading.
    const std::string& hash() const;

    /// From "1990-05-17" or "17.05.1990"; UNKNOWN_YEAR for every other form.
    std::string birthYear() const;
    /// 0 when the year is unknown.
    int getAge() const;
    bool isMale() const { return sex == MALE; } ///< nothing here calls it
    std::string nameSurname() const { return first_name + " " + last_name; }
    std::string toString() const;

    /// The address of the large picture; that of the small one while there is none.
    const std::string& photo200() const { return _photo200.empty() ? photo : _photo200; }
    void setPhoto200(std::string address) { _photo200 = std::move(address); } ///< nothing here calls it

    // From the network.
    std::string network_id = "0";
    std::string first_name;
    std::string last_name;
    std::string email;
    std::string sex;   ///< FEMALE, MALE, or "" when not stated
    std::string bdate; ///< in the network's own form
    std::string photo; ///< an address

    // From the game server; -1 while unknown.
    int level = -1; ///< on the main map
    int mirel_level = -1;
    int last_level_score = -1;
    int total_score = 0;
    int last_days_visit = -1; ///< days since the last visit
    int paying = 0;
    bool vip = false;
    bool jammed = false;    ///< stuck on a level
    bool collected = false; ///< their help was collected

    // No network tells these.
    std::string dbID = "0";
    std::string country;
    int score = 0;
    int friends_count = 0;
    bool online = false;
    bool in_top_friends_list = false;

private:
    std::string _photo200;
    mutable std::string _hash;
};

} // namespace game
