#include "match3/specials/boosters/lightning/BoosterThunderBolt.h"

#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/specials/boosters/lightning/BoosterThunderSequence.h"
#include "rules/FruitConstants.h"

#include <cmath>

namespace game {

namespace {

constexpr BoosterThunderSequence::Art PIECE{"BoosterThunderLite", 15, 0};
/// The next piece comes with the third frame of the one before.
constexpr double PIECE_TIME = 2 / PIECE.fps;
constexpr double PIECE_OVERLAP = 1;

} // namespace

BoosterThunderBolt::BoosterThunderBolt(Point way, OnComplete onArrived)
    : _length(toInt32(way.length())), _onArrived(std::move(onArrived)) {
    setRotation(std::atan2(way.y, way.x));
}

/// Pieces are never shortened: the last one may reach past the struck point.
void BoosterThunderBolt::showPiece(int index) {
    const auto piece = make<BoosterThunderSequence>(PIECE);
    const double width = piece->width() > 0 ? piece->width() : CELL_WIDTH;
    piece->setPosition(index * (width - PIECE_OVERLAP), -piece->height() / 2);
    add(piece);

    const bool arrives = toInt32(_length - width * (index + 1)) <= 0;
    const auto goOn = [this, index, arrives] { arrives ? arrive() : showPiece(index + 1); };
    call(PIECE_TIME, goOn, this);
}

void BoosterThunderBolt::arrive() {
    dispose();
    _onArrived();
}

} // namespace game
