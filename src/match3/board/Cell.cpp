/*
 * Answers what may happen in one slot by looking at the effects on it, and passes each hit to the
 * first effect that stands in its way. The effects are plain pointers that the cell forgets but
 * does not dispose. Frame and stone are children of the cell, while road and exit arrow lie on
 * layers of the field. These and the effects are therefore moved along whenever the cell's
 * position is set.
 */
#include "match3/board/Cell.h"

#include "core/log/Log.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellChainEffect.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/board/covers/CellFogEffect.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/CellMapleEffect.h"
#include "match3/board/fruit/StorageFruit.h"

namespace game {
namespace {

struct RoadPicture {
    int firstCode;
    int turns; ///< codes that follow show it turned by a further quarter each
    const char* image;
};
constexpr RoadPicture ROADS[] = {{CELL_ROAD_1_0, 4, "road_1"},
                                 {CELL_ROAD_2_0, 4, "road_2"},
                                 {CELL_ROAD_3, 1, "road_3"},
                                 {CELL_ROAD_4, 1, "road_4"},
                                 {CELL_ROAD_5, 1, "road_5"}};

Ref<Image> makeRoad(int code) {
    for (const RoadPicture& road : ROADS) {
        // A code below the row's first one gets `turns`, which fails the next test. In a row of
        // four turns, the first code plus 3 gives three quarters, a rotation of 3 * PI / 2.
        const int quarters = code >= road.firstCode ? code - road.firstCode : road.turns;
        if (const Ref<Image> image = quarters < road.turns ? findImage(road.image) : nullptr) {
            image->centerPivot();
            image->setRotation(quarters * PI / 2);
            return image;
        }
    }
    // Reached both for an unknown code and for a matching row whose picture is not found.
    Log::e("road textures are absent");
    return nullptr;
}

void addCellSized(Sprite& cell, const char* name) {
    if (const Ref<Image> image = findImage(name)) {
        image->setWidth(CELL_WIDTH);
        image->setHeight(CELL_WIDTH);
        cell.add(image);
    }
}

const char* wordOfKind(int kind) {
    switch (kind) {
    case CELL_CLOUD: return "Cloud";
    case CELL_WHITE: return "White";
    case CELL_DROP_DOWN: return "Drop";
    case CELL_FLYING: return "FLYING";
    default: return "";
    }
}

} // namespace

// `config` is used only for a flying cell; the other kinds ignore it.
Ref<Cell> Cell::create(int kind, const PlatformEntry* config) {
    if (kind == CELL_FLYING)
        return make<FlyingCell>(config);
    return isOneOf(kind, CELL_SIMPLE, CELL_DROP_DOWN, CELL_WHITE) || isCloudCode(kind) ? make<Cell>(kind) : nullptr;
}

Cell::Cell(int kind) : _kind(kind) {}

Cell::~Cell() = default;

void Cell::made() {
    Sprite::made();
    // Drawn here and not in the constructor, where a virtual call would not reach the override of
    // a derived class.
    draw();
}

void Cell::dispose() {
    // Arrow and road are not children of the cell, so they are discarded separately from the base
    // disposal.
    discard(_arrow);
    discard(_road);
    _chain = nullptr;
    _maple = nullptr;
    _fog = nullptr;
    _ice = nullptr;
    _door = nullptr;
    _storage = nullptr;
    Sprite::dispose();
}

// Looked up on the running board each time, so it is null while the cell has no slot or no board
// is running.
Fruit* Cell::fruit() const {
    return _slot && FruitField::current() ? FruitField::current()->getFruitAt(_slot) : nullptr;
}

std::string Cell::toString() const {
    return concat(wordOfKind(_kind),
                  isDoubleChained() ? "net x2"
                  : _chain          ? "net x1"
                                    : "",
                  _door ? " door" : "", _ice ? " ice" : "", _fog ? " fog" : "",
                  fruit() ? " " + fruit()->toString() : " EMPTY " + _slot.toString());
}

void Cell::setX(double x) {
    Sprite::setX(x);
    placeAttachments();
}

void Cell::setY(double y) {
    Sprite::setY(y);
    placeAttachments();
}

void Cell::placeAttachments() {
    for (DisplayObject* effect : std::initializer_list<DisplayObject*>{_chain, _maple, _door, _ice, _fog})
        if (effect)
            effect->setPosition(position());
    // Adding the pivot keeps the picture's corner on the cell's corner. With x at 140 and a pivot
    // of 35 it is set to 175, and its left edge is at 140 again.
    for (Image* image : {_arrow.get(), _road.get()})
        if (image)
            image->setPosition(x() + image->pivotX(), y() + image->pivotY());
}

/// A cloud blocks only when what lies under it does.
bool Cell::isBlocked() const {
    if (isStorage() || isDarkness())
        return true;
    const Fruit* element = fruit();
    // The cell below answers in the same way, so a stack of clouds is followed down to the first
    // cell without one. A hole counts as blocked, so a cloud above it blocks.
    return element && (!element->isCloud() || FruitField::current()->isBlockedCell(_slot + NEAR_BOTTOM));
}

bool Cell::canInteractWithBooster(int boosterId) const {
    const bool breaksCovers = isOneOf(boosterId, BOOSTER_FIREBALL, BOOSTER_FROZEN);
    // The first cover found decides, in the order chain, fog, leaves. Lightning needs an element
    // under a chain, but not under leaves.
    if (isChained())
        return breaksCovers || (boosterId == BOOSTER_LIGHTING && fruit());
    if (isDarkness())
        return breaksCovers;
    if (isMaple())
        return breaksCovers || boosterId == BOOSTER_LIGHTING;
    return _storage ? _storage->canInteractWithBooster(boosterId) : fruit() != nullptr;
}

int Cell::chainLife() const {
    return _chain ? _chain->life() : -1;
}

bool Cell::isChainBlocked() const {
    return _chain && _chain->blocked();
}

bool Cell::isDarkness() const {
    // Fog that is about to die no longer counts, even while the pointer is still set.
    return _fog && !_fog->wantDie();
}

bool Cell::hasDoor(Direction side) const {
    return _door && _door->hasDoor(side) && !FruitField::isGameWin();
}

bool Cell::isCloseDoor(Direction side) const {
    return _door && !_door->isOpen(side) && !FruitField::isGameWin();
}

bool Cell::isCloseAllDoors() const {
    return _door && _door->isCloseAllDoors() && !FruitField::isGameWin();
}

bool Cell::openAllDoors() const {
    return !_door || _door->openAll();
}

int Cell::getDoorColor(Direction side) const {
    return _door ? _door->getColor(side) : -1;
}

bool Cell::canSwapThroughDoor(Slot from, Slot to) const {
    const Direction way = getDirection(from, to);
    // A diagonal way is split into its two sides: {1, −1} asks for {1, 0} and {0, −1}. A straight
    // way leaves {0, 0} as one part, which the door has to report as open.
    return !_door || (_door->isOpen({way.x, 0}) && _door->isOpen({0, way.y}));
}

void Cell::setSpawn(Spawn spawn) {
    _spawn = spawn;
    if (isOneOf(spawn.id(), SPAWN_DROP, SPAWN_BALL_DROP))
        drawExitArrow();
}

// Only the first layer takes the hit: tray link, fog, leaves, then chain. The result is true when
// none of them is there, or when this very hit breaks the chain.
bool Cell::burnAtCell(const Hit& hit) {
    if (_storage) {
        _storage->damageCell(hit);
    } else if (_fog) {
        hitFog(hit.boosterId);
    } else if (_maple) {
        hitMaple(hit.boosterId);
    } else if (_chain) {
        // The local pointer is still needed for the answer after the member has been cleared.
        CellChainEffect* chain = _chain;
        chain->damage(hit.boosterId);
        if (chain->wantDie())
            _chain = nullptr;
        return chain->wantDie();
    } else {
        return true;
    }
    return false;
}

// Here the chain stays attached whatever the outcome, and a tray link is not asked.
void Cell::burnNear() {
    if (_fog)
        hitFog(NO_BOOSTER);
    else if (_maple)
        hitMaple(NO_BOOSTER);
    else if (_chain)
        _chain->burnNear();
}

void Cell::hitFog(int boosterId) {
    // One hit is enough for fog. It is detached before the damage runs, so the cell already counts
    // as clear during that call.
    std::exchange(_fog, nullptr)->damage(boosterId);
    if (FruitField* field = FruitField::current())
        field->fogCleared = true;
}

void Cell::hitMaple(int boosterId) {
    CellMapleEffect* maple = _maple;
    maple->damage(boosterId);
    // Leaves stay attached, and go on covering the cell, until a hit makes them want to die.
    if (maple->wantDie())
        _maple = nullptr;
}

void Cell::burnIceAtCell() {
    // The element must still be in its slot when this is called, or the ice is not damaged.
    if (_ice && fruit() && fruit()->isBurnIceCell() && !isChained() && !isMaple())
        _ice->damage();
}

void Cell::doHighlight() {
    if (_storage)
        _storage->doHighlight();
}

void Cell::unHighlight() {
    if (_storage)
        _storage->unHighlight();
    // The filter is cleared with or without a tray link.
    setFilter(nullptr);
}

void Cell::setScaleForShaking(double scale) {
    if (_road)
        _road->setScale(scale);
}

void Cell::draw() {
    if (!isWhiteCell())
        addCellSized(*this, "cell_frame");
    if (isCantDropDown())
        addCellSized(*this, "stone_block");
}

void Cell::drawRoad() {
    const FruitField& field = *FruitField::current();
    const int code = field.level().ballGroundConfig[roadSlot()];
    // A road that is already there is kept, so a repeated call adds no second picture.
    if (isWhiteCell() || _road || code == CELL_ROAD_NONE)
        return;
    _road = makeRoad(code);
    // Goes beneath what is already on the layer. Its position is not set here; it follows when the
    // cell's x or y is next set.
    if (_road)
        field.roadLayer()->addAt(_road, 0);
}

void Cell::drawExitArrow() {
    const FruitField* field = FruitField::current();
    // The picture is found once and reused. Without a running board it is kept but not shown.
    if (!_arrow)
        _arrow = findImage("ingredient_arrow");
    if (!_arrow || !field)
        return;
    if (spawnId() == SPAWN_BALL_DROP) {
        // Found by the cell's slot, so the slot must be set before the spawn. An entry of 90
        // degrees turns the arrow by 270; without an entry it is turned by 180.
        const BallDropEntry* exit = field->level().getBallDropAt(_slot);
        _arrow->setPivot(HALF_CELL, HALF_CELL); // its tip reaches beyond the cell
        _arrow->setRotation((exit ? exit->rotation : 0) * PI / 180 + PI);
    }
    field->cellEffectsLayer()->add(_arrow);
    placeAttachments();
}

} // namespace game
