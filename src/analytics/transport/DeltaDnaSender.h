#pragma once

#include "analytics/transport/StatSender.h"

namespace game {

/// The DeltaDNA service: events of a session, posted as JSON, several at a time.
class DeltaDnaSender : public StatSender {
public:
    static constexpr size_t BATCH_SIZE = 100;
    static constexpr double GATHER_MS = 1000;

    struct Settings {
        std::string key;
        std::string userId;
        std::string url;
        std::string platform;
    };

    explicit DeltaDnaSender(Settings settings);

    void track(const std::string& event, const Value& fields, double unixTime);
    void newSession();

protected:
    Promise<std::string> deliver(const Value& batch) override;

private:
    Settings _settings;
    std::string _session;
    int _sessions = 0; ///< of this run
    int _events = 0;   ///< of this session
};

} // namespace game
