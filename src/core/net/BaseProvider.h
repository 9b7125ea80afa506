#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <string_view>
#include <utility>

namespace game {

/// Something that is available or not, and raises CHANGE when that changes.
class BaseProvider : public Dispatcher {
public:
    static constexpr std::string_view CHANGE = "change";

    bool available() const { return _available; }

protected:
    void setAvailable(bool available) {
        if (std::exchange(_available, available) != available)
            emit(CHANGE);
    }

private:
    bool _available = false;
};

} // namespace game
