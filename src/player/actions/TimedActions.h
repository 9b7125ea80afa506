#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"
#include "engine/time/Timer.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// A list of actions from the save backend, each with a `timeleft` that is counted down on the device. When one runs
/// out the list is asked for again; a load that fails is repeated when the internet comes or goes.
class TimedActions : public Dispatcher {
public:
    static constexpr const char* CHANGE = "change";

    /// With the backend's method that gives the list.
    explicit TimedActions(std::string method) : _method(std::move(method)) {}

    /// Ends when the load has, either way. All who ask during one load share it.
    Promise<> load();
    const std::vector<Value>& entries() const { return _entries; }

protected:
    void made() override;
    /// The list was replaced, or has lost an action.
    virtual void changed() { emit(CHANGE); }

private:
    void reload() { load(); }
    void replaceBy(const Value& actions);
    void countDown();
    void removeEnded();

    const std::string _method;
    std::vector<Value> _entries;
    std::optional<Promise<>> _pendingLoad;
    Ref<Timer> _timer;
    std::int64_t _lastTickMs = 0; ///< by `appTimer()`
};

} // namespace game
