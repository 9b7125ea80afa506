#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <map>
#include <vector>

// What several kinds read from their entry in the level.
namespace game::ElementSettings {

/// The keys that are type codes, each with its value. Values of 0 or less are left out.
std::map<int, double> amountsByCode(const Value& entry);
/// The same for the keys that are colours, with whole values. Other codes are logged.
std::map<int, int> countsByColor(const Value& entry);
/// For an entry that names no colour: those that the running level drops. Red stands in when it drops none.
std::vector<int> levelColors();

} // namespace game::ElementSettings
