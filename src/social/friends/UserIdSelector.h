#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <string>
#include <vector>

namespace game {

/// The friends who are ticked in a request dialog, shared by the dialog and its rows.
class UserIdSelector : public Dispatcher {
public:
    static constexpr const char* CHANGE = "change";

    static UserIdSelector& instance();

    bool isSelected(const std::string& id) const;
    /// In the order of ticking. It is the live list: copy it before `clear()`.
    const std::vector<std::string>& getSelected() const { return _ids; }

    // With the event.
    /// Ticks or unticks; true when the id is ticked afterwards.
    bool select(const std::string& id);
    void clear();

    // Without it, for many at once; `say()` sends it at the end.
    void selectOnly(const std::string& id);
    void unSelectOnly(std::string id);
    void say() { emit(CHANGE); }

private:
    std::vector<std::string> _ids;
};

} // namespace game
