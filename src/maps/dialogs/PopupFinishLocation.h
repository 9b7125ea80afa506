#pragma once

#include "ui/dialogs/requests/MapDialogs.h"
#include "widgets/dialog/KitDialog.h"

namespace game {

class Spinner;

/// Congratulates on a completed location, with its picture and an offer to tell the friends. However it closes, the
/// location's achievement is unlocked.
class PopupFinishLocation : public DialogOf<FinishLocationData, KitDialog> {
public:
    PopupFinishLocation();
    ~PopupFinishLocation() override;

    std::string statName() const override;

private:
    void onConstructComplete() override;
    void onShowComplete() override;
    void onClose() override;
    void onDispose() override;

    /// The number by which texts and posts know the location.
    int tag();
    std::string locationName();
    void loadPicture();
    void showPicture(const std::string& name);
    void share();

    Ref<AssetManagerZip> _pictureAssets;
    Ref<Spinner> _spinner;
};

} // namespace game
