/*
 * Holds weak references to the notes handed out, so a note counts only while its sender keeps it.
 */
#include "match3/play/OnItsWay.h"

#include "match3/play/LevelState.h"

#include <vector>

namespace game {

namespace {

struct Notes {
    std::vector<Weak<OnItsWay>> kept;
};

} // namespace

Ref<OnItsWay> OnItsWay::note() {
    const auto note = make<OnItsWay>();
    levelState<Notes>().kept.push_back(note);
    return note;
}

bool OnItsWay::any() {
    std::vector<Weak<OnItsWay>>& kept = levelState<Notes>().kept;
    // Swept only when asked; ended notes stay listed until then.
    std::erase_if(kept, [](const Weak<OnItsWay>& note) { return note == nullptr; });
    return !kept.empty();
}

} // namespace game
