#pragma once

#include "app/boot/Preloader.h"

namespace game {

/// The loader's view. It has no picture of its own: it passes percentage and text to the loading screen once there is
/// one, keeps the device awake, and holds `appState().isLoading` until shortly after the hand-over.
class PreloaderView : public IPreloaderView {
public:
    void init() override;
    void setPercent(double percent) override;
    void setText(const std::string& text) override;

private:
    void onViewAdded();
    void complete();
    void endLoading();
};

} // namespace game
