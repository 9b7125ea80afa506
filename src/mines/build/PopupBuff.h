#pragma once

#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/dialog/KitDialog.h"
#include "widgets/mine/BuildFaces.h"

namespace game {

/// Celebrates a finished building, and offers to tell friends; under the tutorial it offers to go on instead. Without
/// the home, whose pictures it shows, it closes at once.
class PopupBuff final : public DialogOf<BuffData, KitDialog>, public BuffDialogFace {
public:
    PopupBuff();

    DisplayObject* nextButton() override { return _next ? _next->getParent() : nullptr; }
    std::string statName() const override { return "popup_buff"; }
    void onShowComplete() override;

private:
    void onLoadComplete() override;
    void onConstructComplete() override;
    void onDispose() override;
    void addButtons();
    void showPicture();
    void post();
    void onNextClick();

    Ref<Button> _next;
};

} // namespace game
