#pragma once

namespace eng {
double random();
} // namespace eng

/// The game sees the engine's names without a prefix.
namespace game {
using namespace eng;
using eng::random; // hides the C library's function of that name
} // namespace game
