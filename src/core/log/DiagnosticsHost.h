#pragma once

#include <memory>
#include <string>

namespace game {

/// What logs and reports need from the application. This class itself serves while nothing is installed: nobody is
/// logged in, no level runs and there is no spinner.
class DiagnosticsHost {
public:
    struct Identity {
        std::string network; ///< empty on a local network
        std::string userId;
        std::string gameServiceId;
        std::string advertisingId;
        std::string installId;
        std::string model;
    };

    static DiagnosticsHost& instance();
    static void install(std::unique_ptr<DiagnosticsHost> host);
    virtual ~DiagnosticsHost() = default;

    // What goes with a log.
    virtual Identity identity() const;
    virtual std::string applicationDump() const { return "NO GAME DUMP"; }

    // What the player sees during an upload.
    virtual void addSpinner(double /*rollSeconds*/, double /*backAlpha*/, const std::string& /*reason*/) {}
    virtual void removeSpinner() {}
};

} // namespace game
