#pragma once

#include "core/Prelude.h"
#include "engine/graphics/Atlas.h"

#include <string>
#include <vector>

namespace game {

/// The pictures of an atlas whose names begin with `prefix`, in the order of their names. Every new piece asks for
/// some, so they are looked up once and kept for as long as the atlas lives. They are shared: do not dispose them.
std::vector<Ref<Texture>> sequenceFrames(Atlas& atlas, const std::string& prefix);

} // namespace game
