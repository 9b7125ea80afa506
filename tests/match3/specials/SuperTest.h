#pragma once

#include "engine/time/App.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"
#include "standin/Finger.h"

#include <algorithm>
#include <map>

namespace game {

using Slots = std::vector<Slot>;

/// A full board of plain pieces with a few words of the test's own, and a record of what leaves it before the next
/// fall.
class SuperTest : public kit::LevelTest {
protected:
    using LevelTest::LevelTest;
    using Words = std::map<Slot, std::string>;
    static constexpr Slot MIDDLE{4, 4};

    /// The pieces have three colours, no match and many moves. A word that begins with "+" marks the piece that is
    /// there.
    static std::string filled(const Words& words, std::string_view colors) {
        std::string drawing;
        for (const Slot slot : ALL_SLOTS) {
            const std::string word = words.contains(slot) ? words.at(slot) : "";
            if (word.empty() || word[0] == '+')
                drawing += colors[(slot.x() / 2 + FIELD_MAX_SIZE - slot.y()) % 3];
            drawing += word + (slot.x() == FIELD_MAX_SIZE - 1 ? "\n" : " ");
        }
        return drawing;
    }

    void playAmong(std::string_view colors, const Words& words, std::string_view extraJson = "{}") {
        _watch = make<Object>();
        play(filled(words, colors), extraJson);
        _start = field().forceCloneFruits();
        gone.clear();
        app().on("frame", _watch, [this] { noteGone(); });
    }

    /// Before the board goes.
    void stopWatching() { _watch = nullptr; }

    /// Starts a plain hit and returns at once.
    void startHit(Slot slot) {
        game().taskManager()->addUrgentTask(make<TaskRemoveOne>(field().getCellAt(slot)), 10);
        game().skipStep();
    }

    /// "x" where the piece has gone.
    std::string goneMap() const {
        std::string map;
        for (const Slot slot : ALL_SLOTS)
            (map += isGone(slot) ? 'x' : '.') += slot.x() == FIELD_MAX_SIZE - 1 ? " " : "";
        return map;
    }
    bool isGone(Slot slot) const { return std::count(gone.begin(), gone.end(), slot) > 0; }

    /// How many of the tasks that were started since the last call begin with each of these names.
    std::vector<int> countTasks(std::initializer_list<std::string_view> names) {
        const std::vector<std::string> tasks = takeTasks();
        std::vector<int> counts;
        for (const std::string_view name : names)
            counts.push_back(static_cast<int>(std::count_if(
                tasks.begin(), tasks.end(), [name](const std::string& task) { return task.starts_with(name); })));
        return counts;
    }

    Slots gone; ///< in the order of leaving

private:
    void noteGone() {
        for (const Slot slot : ALL_SLOTS)
            if (_start[slot] && !_start[slot]->slot() && !isGone(slot))
                gone.push_back(slot);
        if (currentTask() == "TaskFall")
            _watch->dispose();
    }

    void TearDown() override {
        stopWatching();
        LevelTest::TearDown();
    }

    BoardGrid::Layout _start;
    Ref<Object> _watch;
};

} // namespace game
