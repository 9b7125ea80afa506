#pragma once

#include "core/Prelude.h"
#include "engine/graphics/Color.h"

namespace game::SafeBlendMode {

/// The blend mode of every glow. It looks additive, but does not burn out to white on a bright ground.
inline constexpr Blend ADD = Blend::Screen;

} // namespace game::SafeBlendMode
