#pragma once

#include "engine/formats/Unicode.h"

#include <map>
#include <string>

namespace eng {

struct HeaderNameOrder {
    bool operator()(const std::string& a, const std::string& b) const { return compareNoCase(a, b) < 0; }
};

/// Values by name; the case of a name does not count.
using HttpHeaders = std::map<std::string, std::string, HeaderNameOrder>;

} // namespace eng
