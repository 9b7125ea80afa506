#pragma once

#include "ui/dialogs/TesselBaseDialog.h"

namespace game {

/// The toast that tells of a lost or a restored connection. It passes over everything and is in no queue.
class PopupConnection : public TesselBaseDialog {
public:
    static constexpr double SLIDE_TIME = 0.5;
    static constexpr double HOLD_TIME = 2;

    /// Dropped while a toast of either kind is under way.
    static void show(bool restored);
    static bool isShow() { return instance() != nullptr; }
    /// The one that is under way, or none.
    static PopupConnection* instance();

    explicit PopupConnection(bool restored);

private:
    void onConstructComplete() override;
    void onResized() override;
    void onDispose() override;
    void slideIn();
    void slideOut();

    bool _connectionStatus;
};

} // namespace game
