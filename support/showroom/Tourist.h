#pragma once

#include <string>
#include <string_view>

/// Somebody whom the map tutorial shows around. They read the bubble, and tap where the hand points.
namespace game::Tourist {

/// Moves time until Mirel speaks and can be read. Empty when the tutorial ends instead, or nothing comes for a minute.
std::string awaitSentence();
/// Without a hand, taps anywhere.
void act();
/// Does both until she says the text of that token. False when she never does.
bool followTo(std::string_view token);

} // namespace game::Tourist
