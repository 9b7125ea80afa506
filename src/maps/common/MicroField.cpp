#include "maps/common/MicroField.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/display/Image.h"
#include "engine/display/QuadBatch.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

constexpr double PITCH = MicroField::SIZE_BRUSH + MicroField::INDIENT;
constexpr double SQUARE_ALPHA = 0.75;

struct Canvas {
    Ref<QuadBatch> picture;
    Ref<Image> brush;
    int cellsOnASide = 0;
};

bool isPlayable(int cell) {
    return cell == CELL_SIMPLE || cell == CELL_DROP_DOWN || cell == CELL_FLYING;
}

} // namespace

QuadBatch& MicroField::getThePictureLevel(const std::optional<GroundMap>& ground) {
    Canvas& canvas = runState<Canvas>();
    if (!canvas.picture) {
        canvas.picture = make<QuadBatch>();
        canvas.brush = make<Image>(makeTexture(SIZE_BRUSH, SIZE_BRUSH, 0xFFFFFFFF));
        canvas.brush->setAlpha(SQUARE_ALPHA);
    }
    canvas.picture->clear();
    canvas.cellsOnASide = ground ? FIELD_MAX_SIZE : 0;
    if (!ground)
        Log::e("MicroField.getThePictureLevel() get null");
    for (int row = 0; row < canvas.cellsOnASide; ++row) {
        for (int column = 0; column < canvas.cellsOnASide; ++column) {
            if (!isPlayable((*ground)[row][column]))
                continue;
            canvas.brush->setPosition(PITCH * column, PITCH * row);
            canvas.picture->add(canvas.brush);
        }
    }
    return *canvas.picture;
}

int MicroField::getWidth() {
    return std::max(0, toInt32(runState<Canvas>().cellsOnASide * PITCH - INDIENT));
}

int MicroField::getHeight() {
    return getWidth();
}

void MicroField::destruct() {
    if (const Canvas old = std::exchange(runState<Canvas>(), {}); old.picture)
        old.picture->dispose();
}

} // namespace game
