#pragma once

#include "analytics/transport/StatSender.h"

namespace game {

/// Our own statistics service: one GET for each event, a form post for the installation.
class KeltoSender : public StatSender {
public:
    static constexpr const char* INSTALL = "install";

    struct Settings {
        std::string userId;
        std::string appKey;
        std::string secret; ///< without one, requests are not signed
        std::string url;
    };

    explicit KeltoSender(Settings settings) : StatSender("KeltoStat", 1, 0), _settings(std::move(settings)) {}

    /// Fields that are not set are left out.
    void track(const std::string& event, const Value& fields, double unixTime);

protected:
    Promise<std::string> deliver(const Value& batch) override;

private:
    Settings _settings;
};

} // namespace game
