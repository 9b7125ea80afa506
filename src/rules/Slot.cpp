#include "rules/Slot.h"

namespace game {

std::string Slot::toString() const {
    return *this ? "(x=" + std::to_string(x()) + ", y=" + std::to_string(y()) + ")" : "null";
}

} // namespace game
