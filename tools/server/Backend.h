#pragma once

#include "tools/server/game/GameServer.h"

#include <optional>

namespace backend {

enum class Service {
    Configuration,
    VersionList,
    Packs,
    Languages,
    Portraits,
    Ping,
    SaveBackend,
    GameServer,
    Purchases,
    PushTokens,
    Logs,
    ErrorReports,
    Offers,
    Banner,
};

/// All the servers that the game talks to, behind one address. It knows nothing of sockets or threads: `mirel-server`
/// and the test kit bring it one request at a time.
class Backend {
public:
    /// What it is sent is kept in the folder, and found there by the next one.
    Backend(Settings given, const std::string& keepFolder) : settings(std::move(given)), shelf(keepFolder) {}

    /// Never throws. A request that is refused changes nothing.
    Reply answer(const Request& request);

    /// The "config.json" that it serves: that of the settings, with its own addresses.
    Value configuration() const;
    std::string addressOf(Service service) const;
    /// Whom a request with this path and query is for.
    static std::optional<Service> serviceOf(std::string_view target);

    Settings settings;
    Shelf shelf;
    GameServer gameServer;

private:
    Reply serve(Service service, const Visit& visit) const;
};

} // namespace backend
