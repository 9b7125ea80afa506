#pragma once

// The events that travel on the asset registry. None carries data.
namespace game::TesselAssetsEvent {

inline constexpr char LOAD_COMPLETE[] = "TesselAssets.assetsLoaded";
inline constexpr char PRELOAD_COMPLETE[] = "TesselAssets.assetsPreloaded";
inline constexpr char LOCATIONS_COMPLETE[] = "TesselAssets.locationsPreloaded";     ///< a map location is ready
inline constexpr char ANIMATIONS_LOAD_COMPLETE[] = "TesselAssets.animationsLoaded"; ///< the start load has ended
inline constexpr char HQ_LOAD_COMPLETE[] = "TesselAssets.HQLoaded";
inline constexpr char MAP_LOADED[] = "maploaded";

} // namespace game::TesselAssetsEvent
