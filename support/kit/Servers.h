#pragma once

#include "engine/net/HttpCall.h"
#include "kit/TemporaryFolder.h"
#include "tools/server/Backend.h"

#include <limits>

namespace kit {

using backend::Service;

/// What can go wrong between the game and a server.
enum class Fault {
    // The server never hears of the request.
    Down,        ///< no connection, at once
    Silence,     ///< nothing, until the request gives up
    ServerError, ///< status 500
    Rubbish,     ///< status 200 with somebody's web page
    // The server does the work.
    HalfReply,  ///< the transfer breaks off in the middle
    LostAnswer, ///< nothing, until the request gives up
};
constexpr Fault ALL_FAULTS[] = {Fault::Down,    Fault::Silence,   Fault::ServerError,
                                Fault::Rubbish, Fault::HalfReply, Fault::LostAnswer};
void PrintTo(Fault fault, std::ostream* out);

/// The handlers of `mirel-server` behind the engine's routes, in simulated time. Make it a member of the fixture:
///
///     Connection::setConfig(servers.configuration());   // or start the game with "--asset-host=" + Servers::ADDRESS
///     servers.fail(Service::GameServer, Fault::LostAnswer, {.times = 1, .name = "save"});
///     ...
///     EXPECT_THAT(servers.names(Service::GameServer), ElementsAre("auth", "save"));
///
/// It remembers what it was sent across a `restart()`; call `connect()` after each. Its clock is the run's. For an
/// answer of your own, give the service's address a route (Outside.h), or add a handler to `backend().gameServer`.
class Servers {
public:
    static constexpr const char* ADDRESS = "http://servers.test";

    /// Which requests of a service a fault strikes.
    struct Aim {
        int times = std::numeric_limits<int>::max();
        int skip = 0;     ///< so many go through first
        std::string name; ///< only those of this name
    };
    /// A request that was made, whether or not it got through.
    struct Call {
        Service service;
        std::string name;  ///< the command, the method, or the name of the file
        eng::Value fields; ///< the envelope of a command, otherwise the form
        int status = 0;    ///< of the handler's answer; 0 when it was not asked
    };

    /// Serves build/data, and connects itself.
    Servers();
    Servers(const Servers&) = delete;
    ~Servers();
    /// Lets the current run reach it.
    void connect();

    // What it serves.
    backend::Backend& backend() { return _backend; }
    /// The data folder, the configuration, the sales, the forced update, the clock.
    backend::Settings& settings() { return _backend.settings; }
    eng::Value configuration() const { return _backend.configuration(); }
    std::string addressOf(Service service) const { return _backend.addressOf(service); }
    /// How long every answer takes.
    void setLatency(double ms) { _latencyMs = ms; }

    // Faults. Of several that aim at a request, the one that was scripted first strikes.
    void fail(Service service, Fault fault);
    void fail(Service service, Fault fault, Aim aim);
    /// With `Fault::Down` the machine is offline.
    void failAll(Fault fault);
    void mend(Service service);
    void mendAll() { _faults.clear(); }

    // What it was asked.
    std::vector<Call> calls(Service service) const;
    std::vector<std::string> names(Service service) const;
    void forgetCalls() { _calls.clear(); }

    // What it keeps.
    /// The save backend's save of an owner such as "kelto_id=…", "advertising_id=…" or "gs_uid=…"; undefined for none.
    eng::Value saveOf(const std::string& owner) const;
    /// The game server's record of a player: "save", "mail", "locks", "daily_bonus".
    eng::Value account(const std::string& userId) const;
    void setAccount(const std::string& userId, const eng::Value& account);

private:
    struct Scripted {
        std::optional<Service> service; ///< none for all
        Fault fault;
        Aim aim;
    };

    eng::HttpReply answer(const eng::HttpCall& sent);
    std::optional<Fault> faultFor(const Call& call);

    TemporaryFolder _folder;
    backend::Backend _backend;
    double _latencyMs = 0;
    std::vector<Scripted> _faults;
    std::vector<Call> _calls;
};

} // namespace kit
