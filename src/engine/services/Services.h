#pragma once

#include "engine/base/Ref.h"
#include "engine/formats/Value.h"
#include "engine/services/Device.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

class Billing;
class Games;
class Ids;
class Notifications;
class Social;
class Video;
class Web;

/// A call of a service, as the log keeps it.
struct ServiceCall {
    std::string name; ///< "billing.purchase"
    Value arguments;  ///< a list
    double timeMs = 0;
};

/// The way to all that a phone's platform offers. A desktop has none of it, so the answers come from a script
/// (`Config::servicesFile`); a call that the script does not know is refused as a device without the service would.
///
///     { "facts": { "language": "ru" },
///       "billing.purchase": [ { "after": 500, "fail": "Cancel" }, { "ok": { "token": "t1" } }, { "never": true } ],
///       "events": [ { "at": 5000, "name": "notifications.resumed", "data": { "id": 3 } } ] }
///
/// A call takes the next answer of its list; the last one repeats.
class Services {
public:
    Services();
    ~Services();

    Billing& billing();
    Social& social();
    Notifications& notifications();
    Video& video();
    Games& games();
    Ids& ids();
    Web& web();
    const Device& device() const { return _device; }

    // The application's own service in place of the script's. Before anybody has used that.
    void install(std::unique_ptr<Billing> billing);
    void install(std::unique_ptr<Social> social);
    void install(Ref<Video> video);

    /// Adds to the script; a list of answers replaces that of the same call.
    void script(const Value& script);
    /// By its name in `Device`. A change of "reachable" raises "networkChange" on the application, in the next turn.
    void setFact(std::string_view name, const Value& value);
    /// All calls, in simulated time; also those of `openUrl`.
    const std::vector<ServiceCall>& log() const;

private:
    friend bool openUrl(const std::string& address);
    struct Desktop;

    void readScriptFile(const std::string& path);
    void raise(const std::string& event, const Value& data);

    Device _device;
    std::unique_ptr<Desktop> _desktop;
};

Services& services();

/// Hands an http, https, mailto or market address to the desktop; false for any other. Simulated time only logs it.
bool openUrl(const std::string& address);

} // namespace eng
