#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Json.h"
#include "engine/time/Clock.h"

#include <string>
#include <vector>

namespace game {

inline Value json(std::string_view text) {
    return parseJson(text);
}

/// Turns the device's clock; no timer runs meanwhile.
inline void turnClock(double seconds) {
    setWallClock(wallMs() + seconds * 1000);
}

/// Notes the events of some types, and the lists of ids that they carry.
class Listener : public Object {
public:
    using Ids = std::vector<int>;

    Listener(Dispatcher& source, std::vector<std::string> types) {
        for (const std::string& type : types)
            source.on(type, this, &Listener::hear);
    }

    // Since the last call.
    std::vector<std::string> takeTypes() { return std::exchange(_types, {}); }
    std::vector<Ids> takeIds() { return std::exchange(_ids, {}); }

private:
    void hear(Event& event) {
        _types.push_back(event.type);
        if (const Ids* ids = event.dataAs<Ids>())
            _ids.push_back(*ids);
    }

    std::vector<std::string> _types;
    std::vector<Ids> _ids;
};

inline Ref<Listener> listenTo(Dispatcher& source, std::vector<std::string> types = {"change"}) {
    return make<Listener>(source, std::move(types));
}

} // namespace game
