#pragma once

#include "assets/AssetManagerZip.h"
#include "engine/formats/Value.h"

#include <string>
#include <string_view>
#include <vector>

/// What the home and its dialogs ask about a building. An `entry` is its record in CraftResources.
namespace game::Buildings {

inline constexpr char HOUSE[] = "House";
inline constexpr char BENCHS[] = "Benchs";
inline constexpr char FENCE[] = "Fence";
inline constexpr char BRIDGE[] = "Bridge"; ///< stands from the beginning

// The catalog.
std::vector<Value> all();
/// Undefined when it has no such building.
Value entryOf(std::string_view name);
/// In the player's language.
std::string titleOf(std::string_view name);
std::string effectOf(const Value& entry);

// The player.
bool isBuilt(const Value& entry);
/// Its level is reached.
bool isOpen(const Value& entry);

// Pictures. Where the one that is wanted is missing, that of the first built state stands in; none without both.
std::vector<std::string> iconPacks();
Ref<Texture> icon(const AssetManagerZip& icons, std::string_view name);
/// The icon, or a silhouette while it is not open.
Ref<Texture> iconOrSilhouette(const AssetManagerZip& icons, const Value& entry);
/// What it will be when the player has one more than `count`.
Ref<Texture> nextState(const AssetManagerZip& icons, std::string_view name, int count);

} // namespace game::Buildings
