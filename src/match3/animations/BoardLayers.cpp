#include "match3/animations/BoardLayers.h"

namespace game {

void BoardLayers::createLayers(Sprite& board) {
    for (Ref<Sprite>& layer : _layers) {
        layer = make<Sprite>();
        board.add(layer);
    }
    backRect()->setTouchable(false);
}

} // namespace game
