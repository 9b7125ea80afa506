#pragma once

#include "ui/controls/BaseControl.h"

#include <limits>

namespace game {

/// A bar whose fill, a child of the container, slides in from the left behind the window of its own first place.
/// It looks empty until it is given a range.
class ProgressBar : public BaseControl {
public:
    explicit ProgressBar(DisplayObject* container, std::string fillName = "Progress");

    /// A new range puts the progress at its minimum. The bar shows progress ÷ maximum.
    void setMinMax(double minimum, double maximum);
    double progress() const { return _progress; }
    void setProgress(double progress);
    /// Takes the place where the fill is now as the full one, and empties the bar.
    void reset();

    double tweenDuration = 0.2; ///< seconds

protected:
    void initialize() override;
    void destroy() override;

private:
    std::string _fillName;
    Ref<DisplayObject> _fill;
    double _minimum = 0;
    double _maximum = std::numeric_limits<double>::max();
    double _progress = 0;
    double _fullX = 0;
    double _fillWidth = 0;
};

} // namespace game
