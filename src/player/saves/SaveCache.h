#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <map>
#include <set>
#include <string>

namespace game {

/// The saves in memory, by the names of their stores. Each is decoded once in a run, and the changes of one turn cost
/// one write.
class SaveCache : public Object {
public:
    /// The save itself; empty when there is none.
    Value get(const std::string& name);
    /// Has it written on the next turn; in the background, at once, or when nothing holds it any longer.
    void markChanged(const std::string& name);
    void hold(bool hold);
    /// False while the disk refuses one of them; the next write tries again.
    bool writeAll();
    /// Here and on the disk.
    void erase(const std::string& name);
    /// The same for one that takes another's place.
    void move(const std::string& from, const std::string& to);

private:
    void write(const std::string& name);

    std::map<std::string, Value> _saves;
    std::set<std::string> _changed;
    int _pendingWrite = 0;
    int _holds = 0;
};

} // namespace game
