#include "widgets/level/GoalRow.h"

#include "engine/text/TextField.h"
#include "ui/view/GUIHelper.h"

#include <cmath>

namespace game {

namespace {

constexpr int SLOTS = 4;
constexpr double INDENT = 6;
constexpr double GAP = 4;
constexpr Point BADGE_OVERLAP{0.91, 0.89}; ///< how much of a badge lies on its slot's lower right corner

Sprite* slotOf(Sprite& group, int index) {
    return dynamic_cast<Sprite*>(group.find("ContainerImage" + std::to_string(index + 1)));
}

TextField* badgeOf(Sprite& group, int index) {
    return dynamic_cast<TextField*>(group.find("tfCount" + std::to_string(index + 1)));
}

/// Answers with the slot's right edge.
double fillSlot(Sprite& row, int index, Sprite& slot, TextField* badge, Ref<DisplayObject> icon, int count) {
    const Point size{std::floor(slot.width()), std::floor(slot.height())};
    icon->setScale(std::min(size.x, size.y) / CELL_WIDTH);
    icon->centerPivot();
    icon->setPosition(size * 0.5);
    slot.add(icon);
    slot.setPosition(index * (size.x + GAP) + INDENT, 0);
    row.add(&slot);

    if (badge) {
        badge->setText("x" + std::to_string(count));
        badge->setPosition(slot.x() + size.x - BADGE_OVERLAP.x * badge->width(),
                           size.y - BADGE_OVERLAP.y * badge->height());
        row.add(badge);
    }
    return slot.x() + size.x;
}

/// Answers with the right edge of the last slot; 0 when none is used.
double fill(Sprite& row, Sprite& group, const LevelParams& level, const GoalRow::IconOf& iconOf) {
    for (int index = 0; index < SLOTS; ++index)
        if (TextField* badge = badgeOf(group, index))
            badge->setText("");
    GUIHelper::setVisible(false, {group.find("ContainerImageSprint"), group.find("tfCountSprint")});

    double right = 0;
    int index = 0;
    for (const VictoryParam& goal : level.victory) {
        const int count = GoalRow::isCombination(goal) ? goal.combination.amount : goal.count;
        if (count <= 0 || index == SLOTS)
            continue;
        if (Sprite* slot = slotOf(group, index))
            right = fillSlot(row, index, *slot, badgeOf(group, index), iconOf(goal), count);
        ++index;
    }
    return right;
}

} // namespace

void GoalRow::show(Sprite& group, const LevelParams& level, const IconOf& iconOf) {
    const Sprite* first = slotOf(group, 0);
    const Sprite* last = slotOf(group, SLOTS - 1);
    if (!first)
        return;
    const double middle = (first->x() + (last ? last : first)->bounds().right()) / 2;

    const auto row = make<Sprite>();
    row->setName("GoalRow");
    row->setY(first->y());
    group.addAt(row, group.indexOf(first));
    fill(*row, group, level, iconOf);
    row->setX(middle - row->width() / 2);
}

void GoalRow::showIn(Sprite& place, Sprite& group, const LevelParams& level, const IconOf& iconOf) {
    if (const double right = fill(place, group, level, iconOf); right > 0)
        place.setX(place.x() + (place.width() - right) / 2);
}

} // namespace game
