#pragma once

#include "ui/controls/BaseControl.h"

#include <optional>
#include <string>

namespace eng {
class DelayedCall;
class TextField;
} // namespace eng

namespace game {

class Button;

/// The player's lives over a map: their number, the countdown to the next one, and the button that gets more; under the
/// amulet of life an infinity sign and the amulet's time. It has a life credited when its countdown has run out, and
/// ends when a level starts.
class HealthPanel : public BaseControl {
public:
    static constexpr const char* LOG_CH = "[HealthPanel]";
    static constexpr int MAX_TIMEOUT_TIME_SECONDS = 20; ///< between two requests for a refill

    explicit HealthPanel(DisplayObject* view);
    ~HealthPanel() override;

    /// While it is locked it shows no change.
    bool locked() const { return _locked; }
    void setLocked(bool locked);

private:
    void initialize() override;
    void destroy() override;
    void bindNodes();
    void refresh();
    void showCountdown(std::optional<int> seconds);
    void requestRefill();
    void onTick();
    static void onAddClick();

    Ref<TextField> _count, _time;
    Ref<DisplayObject> _infinity, _timeBack;
    Ref<Button> _addButton;
    Ref<Object> _listening = make<Object>(); ///< owns its subscriptions and calls
    Ref<DelayedCall> _tick;                  ///< while a countdown is shown
    Ref<DelayedCall> _spacing;               ///< after a request
    std::int64_t _tickedAtSec = 0;           ///< by the server's clock
    bool _locked = false;
};

} // namespace game
