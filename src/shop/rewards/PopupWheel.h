#pragma once

#include "shop/StorePurchase.h"
#include "shop/rewards/WheelDialog.h"
#include "shop/rewards/WheelPrizes.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {

/// The wheel of fortune. A spin is bought in the store, and starts when it is credited, also in a later run. Its prize
/// can be given up once for another spin, by watching a video; taking it and closing the dialog both grant it.
///
/// What the player has paid for or won is in PaidSpins: the dialog only shows it.
class PopupWheel : public DialogOf<WheelData, WheelDialog> {
public:
    static constexpr const char* LOG_CH = "[PopupWheel]";

    /// Once at the start: lets the crediting and the reminders reach it, and opens it on every map for a spin or a
    /// prize that the player is owed.
    static void install();
    /// A spin was credited to the current player: the wheel spins, or opens to do so.
    static void setRollBought();
    /// Undefined, because nothing notes the time of a turn.
    static Value lastTurnTime();
    /// Whether the daily reminder is wanted: from the first turn on.
    static bool canPush();

    PopupWheel();

    std::string statName() const override;
    void onShowComplete() override;
    void onHideComplete() override;

private:
    enum class State { Buy, Purchasing, Rolling, Prize };

    // Its life.
    void onData() override;
    void onLoadComplete() override;
    void onConstructComplete() override;
    void onCloseHandler();
    void onHide() override;
    void onDispose() override;

    // Its looks.
    void setState(State state);
    void updateWheelItems();
    void showSector(int sector, const WheelPrize* prize);
    void animateWonItem();
    void clearWonAnimation();

    // Buying a spin.
    void onBuyRollClick();
    void onPurchaseFailed(const std::string& reason);
    void onNetworkChanged();
    void checkBoughtRoll();

    // The spin.
    void rollBought();
    void onVideoRetryClick();
    void rollAgain();
    void onRetryFailed(const std::string& reason);
    /// `keep` puts the drawn prize into the books, before anything is shown of it.
    void startRoll(const Value& result, void (*keep)(const WheelPrize&));
    void onRollAnimationComplete();
    std::optional<int> sectorOf(int prizeId) const;

    // The prize.
    void resumePrize();
    void offerRating() const;
    void onGrabPrizeClick();
    void grabPrize();

    StorePurchase _store{*this, {.spinner = false, .reportsEnd = false}};
    std::optional<WheelPrizes> _prizes;
    std::vector<WheelPrize> _sectors;
    std::optional<WheelPrize> _won; ///< from the draw until it is granted
    std::string _wonBy;             ///< the account that it belongs to
    State _state = State::Buy;
    bool _retryUsed = false;
    bool _spinWaits = false; ///< one was credited when the wheel could not turn

    Ref<Button> _close;
    Ref<Button> _buy;
    Ref<Button> _take;
    Ref<Button> _video;
    std::vector<Ref<DisplayObject>> _icons;
    Ref<Sprite> _wonDisplay;
};

} // namespace game
