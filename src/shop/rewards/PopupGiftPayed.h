#pragma once

#include "widgets/dialog/KitDialog.h"

namespace game {

class CheckBox;

/// A choice among three gifts, those of `StartSequence::giftPayed`. No server sends any, and no command grants one:
/// taking it is reported as an error, and only the back key closes the dialog.
class PopupGiftPayed : public KitDialog {
public:
    PopupGiftPayed();
    ~PopupGiftPayed() override;

private:
    void onConstructComplete() override;
    void showGift(int choice, const Value& gift);
    void onChoice(const CheckBox& tapped);

    std::vector<Ref<CheckBox>> _choices;
    Ref<Button> _take;
};

} // namespace game
