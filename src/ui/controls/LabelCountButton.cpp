/*
 * Adds a number and its background to a label button. The count is kept apart from its field, so
 * it can be set before the field is found, and initialize then shows it.
 */
#include "ui/controls/LabelCountButton.h"

#include "core/log/Log.h"

namespace game {

LabelCountButton::LabelCountButton(DisplayObject* container, ClickCallback callback, std::string textFieldName)
    : LabelButton(container, std::move(callback), {std::move(textFieldName)}) {}

void LabelCountButton::initialize() {
    LabelButton::initialize();
    // The base must have run first: it moves the children to where container() finds them.
    _countTf = dynamic_cast<TextField*>(container()->find("tfCount"));
    setCount(_count);
    if (!_countTf)
        return;
    _countTf->setAutoScale(true);
    _countTf->setTouchable(false);
    _back = container()->find("BackElement");
    // Repeats the left margin on the right: a number 30 wide at x 10 on a background at x 4 gives
    // 30 + 2 × 6 = 42. Later counts do not resize it.
    if (_back)
        _back->setWidth(_countTf->width() + 2 * (_countTf->x() - _back->x()));
}

void LabelCountButton::setCount(int count) {
    _count = count;
    if (_countTf)
        _countTf->setText(std::to_string(count));
    else
        Log::w("No _countTf");
}

void LabelCountButton::showCountTF(bool shown) {
    if (_countTf)
        _countTf->setVisible(shown);
    if (_back)
        _back->setVisible(shown);
}

} // namespace game
