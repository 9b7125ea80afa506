#pragma once

#include "core/Prelude.h"

#include <string_view>

namespace game {
class ScreenGame;
}

namespace game::Showroom {

/// The real level screen behind the dialogs, once its board waits for a move. `changes` is JSON with keys that take the
/// place of the level's own.
ScreenGame& openLevel(int number, std::string_view changes = "{}");
void closeLevel();

} // namespace game::Showroom
