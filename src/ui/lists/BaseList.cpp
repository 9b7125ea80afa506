/*
 * Keeps the settings that lists share, and learns the size of a row by making a sample and
 * throwing it away.
 */
#include "ui/lists/BaseList.h"

#include "core/log/Autolog.h"
#include "engine/formats/Numbers.h"

namespace game {

BaseList::BaseList(DisplayObject* host, RendererFactory itemRenderer)
    : BaseControl(host), _itemRenderer(std::move(itemRenderer)) {}

void BaseList::initialize() {
    updateRendererSize();
}

void BaseList::destroy() {
    _dataProvider.clear();
    _dataProviderChanged = false;
    _itemRenderer = nullptr;
}

void BaseList::setItemRenderer(RendererFactory itemRenderer) {
    _itemRenderer = std::move(itemRenderer);
    updateRendererSize();
}

// When the factory throws, the error is logged and the former size stays, which is 100 x 100 at
// first. Without a factory nothing changes either.
void BaseList::updateRendererSize() {
    try {
        const Ref<DisplayObject> sample = makeRow();
        if (const auto* row = sample.as<IItemRenderer>()) {
            _itemWidth = row->w();
            _itemHeight = row->h();
            sample->dispose();
        }
    } catch (const std::exception& error) {
        Autolog::sendLogToServer("updateRendererSize", error);
    }
}

// 4.7 becomes 4, and -3 becomes 0.
void BaseList::setHgap(double gap) {
    _hgap = std::max(0, toInt32(gap));
}

void BaseList::setVgap(double gap) {
    _vgap = std::max(0, toInt32(gap));
}

} // namespace game
