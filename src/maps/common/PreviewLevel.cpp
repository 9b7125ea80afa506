#include "maps/common/PreviewLevel.h"

#include "assets/AssetStores.h"
#include "engine/display/Image.h"
#include "engine/display/QuadBatch.h"
#include "engine/tween/Scheduler.h"
#include "maps/common/MicroField.h"

namespace game {
namespace {

constexpr double BOARD_SCALE = 0.9;
constexpr double TAIL_HEIGHT = 16;
constexpr double SMALL = 0.3;
constexpr double SECONDS = 0.3;

} // namespace

PreviewLevel::PreviewLevel() : _background(make<Image>()) {
    setName("PreviewLevel");
    setTouchable(false);
}

PreviewLevel::~PreviewLevel() = default;

void PreviewLevel::setBoard(const std::optional<GroundMap>& ground, const AssetStores* assets) {
    // The bubble outlives the maps, and their pictures end with them.
    _background->setTexture(assets ? assets->getTexture("PreviewLevel") : nullptr);
    _background->readSize();
    addAt(_background, 0);

    QuadBatch& board = MicroField::getThePictureLevel(ground);
    const Point boardSize = Point{double(MicroField::getWidth()), double(MicroField::getHeight())} * BOARD_SCALE;
    const Point size = _background->texture() ? Point{_background->width(), _background->height()} : boardSize;
    board.setScale(BOARD_SCALE);
    board.setPosition((size.x - boardSize.x) / 2, (size.y - boardSize.y - TAIL_HEIGHT) / 2);
    add(&board);
    setPivot(size.x / 2, size.y);
}

void PreviewLevel::popUp() {
    scheduler().removeTweens(this);
    setVisible(true);
    setScale(SMALL);
    tween(this, SECONDS, "easeOutBack")->to("scale", 1)->to("alpha", 1)->owner(this);
}

void PreviewLevel::shrinkAway() {
    scheduler().removeTweens(this);
    tween(this, SECONDS, "easeOutBack")->to("scale", SMALL)->to("alpha", 0)->owner(this)->onDone([this] {
        setVisible(false);
        removeFromParent();
    });
}

} // namespace game
