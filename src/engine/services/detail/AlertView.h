#pragma once

#include "engine/display/Sprite.h"
#include "engine/services/Alerts.h"

namespace eng {

/// An alert as it is seen: a shade over the whole stage, and in its middle a card with title, text and one button.
/// The button is named "alertButton"; its "triggered" bubbles up to this view.
class AlertView : public Sprite {
public:
    explicit AlertView(Alert alert) : _alert(std::move(alert)) {}

private:
    void made() override;
    void fitStage();
    Ref<Sprite> makeCard() const;

    Alert _alert;
};

} // namespace eng
