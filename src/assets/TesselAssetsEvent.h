#pragma once

// The events that travel on the asset registry. None carries data.
namespace game::TesselAssetsEvent {

inline constexpr char LOCATIONS_COMPLETE[] = "TesselAssets.locationsPreloaded";     ///< a map location is ready
inline constexpr char ANIMATIONS_LOAD_COMPLETE[] = "TesselAssets.animationsLoaded"; ///< the start load has ended

} // namespace game::TesselAssetsEvent
