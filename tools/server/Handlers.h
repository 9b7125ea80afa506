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

// Uploads.cpp
Reply takeLog(const Visit& visit);
Reply takeErrorReport(const Visit& visit);
Reply takePushToken(const Visit& visit);

} // namespace backend
