#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// A place that keeps values from one run to the next.
class IStorageService {
public:
    virtual ~IStorageService() = default;

    virtual void save(const std::string& key, const Value& value) = 0;
    /// Undefined when nothing was saved under the key.
    virtual Value load(const std::string& key) = 0;
};

} // namespace game
