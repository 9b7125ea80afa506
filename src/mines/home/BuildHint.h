#pragma once

#include "engine/formats/Value.h"
#include "ui/view/GUIPart.h"

namespace game {

/// A panel about one building: its picture, its name, what it gives and what it takes.
class BuildHint final : public GUIPart {
public:
    static constexpr int SLOTS = 3;

    BuildHint();

    /// `needs` is a list of {id, count}, of which the first three are shown.
    void update(const std::string& building, int state, const Value& needs, bool hideResources = false);
    void clear();

private:
    void showPicture(const std::string& building, int state);
    void showNeeds(const Value& needs);
    void showNeed(int slot, const Value& need, double x);
    DisplayObject& inPanel(std::string_view name, int slot);
};

} // namespace game
