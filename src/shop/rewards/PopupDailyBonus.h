#pragma once

#include "shop/rewards/DailyItem.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/KitDialog.h"

#include <optional>

namespace game {

class CheckBox;

/// The five days of the login bonus, which the game server keeps for players on a social network. Its button and
/// closing it both ask for today's prize; the command credits that, and the dialog only lets it fly to its place.
class PopupDailyBonus : public DialogOf<DailyBonusData, KitDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupDailyBonus]";
    static constexpr int DAYS = 5;

    PopupDailyBonus();
    ~PopupDailyBonus() override;

    // Today's rays reach beyond the panel, and do not count.
    double width() const override { return _width ? *_width : DialogOf::width(); }

    void onShowComplete() override;

private:
    void onConstructComplete() override;
    void onSocClickHandler() override;
    void onClose() override;
    void onDispose() override;

    void showDays();
    void updateTakeText();
    void applySocialRule();

    void onTakeClick();
    void takePrize(bool closeOnFail);
    void onPrizeTaken(const Value& reply);
    void flyTo(const DisplayObject& target);
    void settle();

    std::optional<DailyItem> _today;
    std::optional<double> _width;
    Ref<Button> _take;
    Ref<CheckBox> _share;
    bool _isSettled = false; ///< the request has ended, and the dialog only has to go
};

} // namespace game
