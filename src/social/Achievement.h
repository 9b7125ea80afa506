#pragma once

#include <optional>
#include <string>

namespace game {

/// The achievements as the game service knows them: one for each location of the two worlds and for each mine's boss.
///
/// Their identifiers come with the product's registration. The setting "achievements" lists all 56 in the order in
/// which they were registered; one that it lacks is called by its number.
struct Achievement {
    static constexpr int MAIN_LOCATIONS = 16;
    static constexpr int MIREL_LOCATIONS = 10;
    static constexpr int MINES = 30;

    /// The index counts from 1; none when there is no such location or mine. `isMine` goes before the world.
    static std::optional<std::string> getExternalAchievementID(int index, bool isMine = false,
                                                               bool isMirelWorld = false);
};

} // namespace game
