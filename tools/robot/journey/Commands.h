#pragma once

#include <string>
#include <vector>

// The robot's commands that play the whole program. Each takes the words after its name, and gives the exit code.
namespace game {

int journeyCommand(const std::vector<std::string>& words);
int monkeyCommand(const std::vector<std::string>& words);

} // namespace game
