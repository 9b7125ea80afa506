#include "core/util/FileUtil.h"

#include "engine/formats/Numbers.h"

#include <iterator>

namespace game {

std::string FileUtil::formatFileSize(double bytes) {
    static constexpr const char* UNITS[] = {"b", "Kb", "Mb", "Gb"};
    constexpr double STEP = 1024;
    size_t unit = 0;
    for (; bytes >= STEP && unit + 1 < std::size(UNITS); ++unit)
        bytes /= STEP;
    return eng::fixed(bytes, 2) + " " + UNITS[unit];
}

} // namespace game
