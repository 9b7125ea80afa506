#pragma once

#include "analytics/Stat.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "engine/time/Run.h"
#include "showroom/Company.h"

namespace kit {

/// Hears what a dialog in the showroom tells the analytics. It puts the player online.
class Reports {
public:
    Reports() {
        eng::http().route(OWN, [this](const eng::HttpCall& call) {
            _ownCalls.push_back(call);
            return eng::HttpReply();
        });
        eng::http().route(DELTA, [this](const eng::HttpCall& call) {
            for (const eng::Value& event : eng::parseJson(call.body)["events"].items())
                _events.push_back(event);
            return eng::HttpReply();
        });
        game::Stat::initKeltoStat("1", "key", "", OWN);
        game::Stat::initDeltaDNA("key", "nid", DELTA, "ANDROID");
        game::Stat::init();
        game::Showroom::setOnline();
    }

    // All wait until everything is sent.
    /// A line for each event of that name at our own service, with those of its fields.
    std::vector<std::string> events(std::string_view name, std::initializer_list<const char*> fields) const {
        eng::step(SEND_MS);
        Lines lines;
        for (const eng::HttpCall& call : _ownCalls) {
            if (call.field("event") != name)
                continue;
            Lines values;
            for (const char* field : fields)
                values.push_back(call.field(field));
            lines.push_back(game::join(values, " "));
        }
        return lines;
    }
    /// "source level recipient"
    std::vector<std::string> posts() const { return events("post", {"add", "add2", "user_to_"}); }
    /// "location action type name"
    std::vector<std::string> interactions() const {
        eng::step(SEND_MS);
        Lines lines;
        for (const eng::Value& event : _events)
            if (const eng::Value ui = event["params"]; event["event"] == "uiInteraction")
                lines.push_back(game::join(Lines{ui["UILocation"].toText(), ui["UIAction"].toText(),
                                                 ui["UIType"].toText(), ui["UIName"].toText()},
                                           " "));
        return lines;
    }

private:
    using Lines = std::vector<std::string>;

    static constexpr const char* OWN = "http://own.test/track";
    static constexpr const char* DELTA = "http://delta.test";
    static constexpr double SEND_MS = 10'000;

    std::vector<eng::HttpCall> _ownCalls;
    std::vector<eng::Value> _events;
};

/// The names of the sounds that were started since the last call.
inline std::vector<std::string> takeSounds() {
    eng::stepFrames(2); // effects are gathered for a moment
    std::vector<std::string> names;
    for (const auto& started : eng::mixer().log())
        names.push_back(started.sound->name());
    eng::mixer().clearLog();
    return names;
}

} // namespace kit
