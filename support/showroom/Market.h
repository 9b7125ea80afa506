#pragma once

#include <string_view>

/// A store, an advertiser and sales, for a player in the showroom. Nothing can be paid for here.
namespace game::Showroom {

/// The store tells the catalog's prices of the coin packs.
void priceCoinPacks();
/// There is a video, and it is watched in a second.
void offerVideo();
/// Starts the actions of these JSON lists, as the save backend sends them.
void startSales(std::string_view onBoosters, std::string_view onCoins = "[]");

} // namespace game::Showroom
