#include "social/friends/UserIdSelector.h"

#include "engine/base/RunState.h"

#include <algorithm>

namespace game {

UserIdSelector& UserIdSelector::instance() {
    return runState<UserIdSelector>();
}

bool UserIdSelector::isSelected(const std::string& id) const {
    return std::find(_ids.begin(), _ids.end(), id) != _ids.end();
}

bool UserIdSelector::select(const std::string& id) {
    const bool ticked = !isSelected(id);
    if (ticked)
        selectOnly(id);
    else
        unSelectOnly(id);
    say();
    return ticked;
}

void UserIdSelector::clear() {
    _ids.clear();
    say();
}

void UserIdSelector::selectOnly(const std::string& id) {
    if (!isSelected(id))
        _ids.push_back(id);
}

void UserIdSelector::unSelectOnly(std::string id) {
    std::erase(_ids, id);
}

} // namespace game
