/*
 * Shows a share by sliding the fill sideways under a fixed clip. Initializing wraps the fill in
 * the clipping window and moves it out of sight; setProgress then slides it in. Without a fill,
 * the progress is still kept but nothing is drawn.
 */
#include "ui/controls/ProgressBar.h"

#include "engine/tween/Scheduler.h"

namespace game {

ProgressBar::ProgressBar(DisplayObject* container, std::string fillName)
    : BaseControl(container), _fillName(std::move(fillName)) {}

void ProgressBar::initialize() {
    Sprite& node = *getParent();
    _fill = node.find(_fillName);
    if (!_fill)
        return;
    const auto window = make<Sprite>();
    window->setTouchable(false);
    // The index is read while the fill is still in the node, so the window takes over its place in
    // the drawing order.
    node.addAt(window, node.indexOf(_fill));
    window->add(_fill);
    // The clip must be taken before reset moves the fill away.
    window->setClip(_fill->bounds());
    reset();
}

void ProgressBar::destroy() {
    if (_fill)
        scheduler().removeTweens(std::exchange(_fill, nullptr));
}

// Calling this again on an emptied bar takes the shifted place as full: a fill 100 wide at x 10
// goes to -90, then to -190.
void ProgressBar::reset() {
    if (!_fill)
        return;
    _fillWidth = _fill->width();
    _fullX = _fill->x();
    _fill->setX(_fullX - _fillWidth);
}

void ProgressBar::setMinMax(double minimum, double maximum) {
    // Setting the same range again keeps the progress.
    if (minimum == _minimum && maximum == _maximum)
        return;
    _minimum = minimum;
    _maximum = maximum;
    setProgress(minimum);
}

void ProgressBar::setProgress(double progress) {
    _progress = std::max(_minimum, std::min(progress, _maximum));
    if (!_fill)
        return;
    // A maximum of 0 would divide by zero, so it counts as empty. With 50 of 200, a fill 100 wide
    // and a full place at x 10, the share is 0.25 and the fill slides to 10 - 75 = -65.
    const double share = _maximum == 0 ? 0 : std::min(_progress / _maximum, 1.0);
    // A slower slide that is still running would otherwise have the last word.
    scheduler().removeTweens(_fill);
    tween(_fill, tweenDuration)->to("x", _fullX - _fillWidth * (1 - share))->owner(this);
}

} // namespace game
