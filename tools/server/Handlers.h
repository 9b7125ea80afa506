#pragma once

#include "tools/server/Settings.h"
#include "tools/server/Shelf.h"

/// The handlers of all services but the game server, which is a class of its own.
namespace backend {

/// All that a handler gets.
struct Visit {
    const Request& request;
    std::string rest; ///< of the path, after the service's own part
    const Settings& settings;
    Shelf& shelf;
};

// AssetServer.cpp
Reply serveAsset(const Visit& visit);
Reply serveLanguage(const Visit& visit);
Reply servePortrait(const Visit& visit);

// SaveBackend.cpp
Reply serveSaveBackend(const Visit& visit);

// Purchases.cpp
Reply verifyPurchase(const Visit& visit);
/// The signature with which the practice store vouches for a receipt.
std::string practiceSignatureOf(std::string_view receipt);

// Promotions.cpp
constexpr std::string_view OFFER_APP_ID = "potions";
Reply serveOffers(const Visit& visit);
Reply serveBanner(const Visit& visit);
/// Adds the pack of the settings to a reply on its days, unless the save that was sent or the one that is kept has
/// paid.
void offerFirstPurchase(const Settings& settings, const Value& sent, const Value& kept, Value reply);

// Uploads.cpp
Reply takeLog(const Visit& visit);
Reply takeErrorReport(const Visit& visit);
Reply takePushToken(const Visit& visit);

} // namespace backend
