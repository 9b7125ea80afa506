#pragma once

#include "app/update/UpdateManagerMobile.h"

namespace game {

/// The application's side of the loader: the weights of the start's parts, the facts of the installation, and the
/// step from the loader to the first screen.
class PreloaderModel final : public UpdateManagerMobile::Listener {
public:
    void init();
    void setText(const std::string& text) override;
    /// The bar stops showing the download and shows the sum of the other parts.
    void updateComplete() override;
    void onHidePreloader();
};

} // namespace game
