/*
 * Keeps the coloured lines on the sides of a cell and opens or closes them on a button's command.
 * setDoorsState finds the lines that the command means, and setLineState changes each one's wall
 * state at once, while fades and flying stars only follow it. Queries go through lineAt, where a
 * side without a line counts as open. A line that is not drawn works as a wall but has no image,
 * so it sends no stars and no callback.
 */
#include "match3/board/covers/CellDoorEffect.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CollectDoorsAnimation.h"
#include "match3/board/covers/DoorEffectAnimation.h"
#include "match3/board/covers/MagicExplosionAnimation.h"

namespace game {
namespace {

constexpr double FADE_SECONDS = 0.2;

struct Edge {
    Direction side;
    double rotation;
    GridPoint marks[2]; ///< corners of the cell
};
/// In the order in which they open.
constexpr Edge EDGES[] = {{NEAR_LEFT, -PI / 2, {{0, 0}, {0, 1}}},
                          {NEAR_RIGHT, PI / 2, {{1, 0}, {1, 1}}},
                          {NEAR_BOTTOM, PI, {{0, 1}, {0, 1}}},
                          {NEAR_TOP, 0, {{0, 0}, {0, 0}}}};

} // namespace

CellDoorEffect::CellDoorEffect(const DoorEntry* config) {
    // The default line also stands in when there is a config but its list is empty, so a door has
    // at least one line.
    if (!config || config->lines.empty())
        _lines.emplace_back();
    else
        for (const DoorLine& line : config->lines)
            _lines.push_back({line});
}

CellDoorEffect::~CellDoorEffect() = default;

void CellDoorEffect::made() {
    CellEffect::made();
    for (Line& line : _lines)
        draw(line);
    Log::i("DOOR_EFFECT added succesfully", "top", getColor(NEAR_TOP), "right", getColor(NEAR_RIGHT), "left",
           getColor(NEAR_LEFT), "bottom", getColor(NEAR_BOTTOM));
}

const CellDoorEffect::Line* CellDoorEffect::lineAt(Direction side) const {
    for (const Line& line : _lines)
        if (line.side == side && side != Direction{})
            return &line;
    return nullptr;
}

bool CellDoorEffect::isOpen(Direction side) const {
    const Line* line = lineAt(side);
    return !line || line->open;
}

int CellDoorEffect::getColor(Direction side) const {
    const Line* line = lineAt(side);
    return line ? line->color : -1;
}

bool CellDoorEffect::openAll() const {
    return std::all_of(NEAR_ORTHOGONAL.begin(), NEAR_ORTHOGONAL.end(), [this](Direction side) { return isOpen(side); });
}

bool CellDoorEffect::isCloseAllDoors() const {
    // A side without a line is open, so this holds only when all four sides have a line and each
    // is closed.
    return std::none_of(NEAR_ORTHOGONAL.begin(), NEAR_ORTHOGONAL.end(),
                        [this](Direction side) { return isOpen(side); });
}

void CellDoorEffect::draw(Line& line) {
    const auto edge =
        std::find_if(std::begin(EDGES), std::end(EDGES), [&](const Edge& e) { return e.side == line.side; });
    if (!line.drawn || edge == std::end(EDGES))
        return;
    line.image = make<DoorEffectAnimation>(line.color);
    // The middle of the side: a side pointing left has x = -1 and y = 0, which gives (0,
    // HALF_CELL).
    line.image->placeLine({HALF_CELL * (1 + line.side.x), HALF_CELL * (1 + line.side.y)}, edge->rotation);
    for (const GridPoint mark : edge->marks)
        line.image->addPoint(mark.corner());
    add(line.image);
}

bool CellDoorEffect::isMeant(const Line& line, const DoorCommand& command) {
    return isColor(line.color) && line.color == command.color &&
           (line.side.x != 0 ? command.leftRight : command.topBottom);
}

bool CellDoorEffect::answers(const DoorCommand& command) const {
    // The image is required because setLineState returns before the stars, and so before the
    // callback, when there is none. The two must stay in step, or a caller would wait for a call
    // that does not come.
    const auto sendsStars = [&](const Line& line) { return line.image && isMeant(line, command); };
    return command.open && std::any_of(_lines.begin(), _lines.end(), sendsStars);
}

void CellDoorEffect::setDoorsState(const DoorCommand& command) {
    // Going through EDGES first makes the opening order left, right, bottom, top, whatever the
    // order in the settings.
    for (const Edge& edge : EDGES)
        for (Line& line : _lines)
            if (line.side == edge.side && isMeant(line, command))
                setLineState(line, command);
}

void CellDoorEffect::setLineState(Line& line, const DoorCommand& command) {
    line.open = command.open;
    if (!line.image)
        return;
    // A fade still running from an earlier opening would otherwise go on hiding a line that has
    // just closed.
    scheduler().removeTweens(line.image);
    if (line.open) {
        addCollectAnimations(line, command);
        tween(line.image, FADE_SECONDS)->to("alpha", 0)->owner(this);
    } else {
        line.image->setAlpha(1);
    }
}

/// Every star mark bursts and flies to the button; the first one carries the callback.
void CellDoorEffect::addCollectAnimations(const Line& line, const DoorCommand& command) {
    const Fruit* button = FruitField::current()->getFruitAt(command.button);
    OnComplete onCollected(command.onCollected, this);
    for (const Point mark : line.image->points()) {
        const Point place = position() + mark;
        showAbove(make<MagicExplosionAnimation>(line.color), place);
        // With no piece at the button's slot the marks still burst, but nothing flies.
        if (!button)
            continue;
        // The target is taken when the star starts, so it does not follow the button afterwards.
        const Point target = button->toGlobal({HALF_CELL, HALF_CELL});
        // The exchange gives the callback to the first star and leaves an empty one for the rest,
        // so a line with two marks calls back once.
        showAbove(make<CollectDoorsAnimation>(line.color, target, std::exchange(onCollected, {})),
                  place - Point{0, HALF_CELL});
    }
    // The callback is still here only if no star took it, because the button was missing or the
    // line had no marks. It then runs at once, so the opening is reported all the same.
    onCollected();
}

} // namespace game
