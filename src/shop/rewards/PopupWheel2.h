#pragma once

#include "shop/rewards/MinePrize.h"
#include "shop/rewards/WheelDialog.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "widgets/mine/MineWheelFace.h"

namespace game {

class CheckBox;
class ImageLoader;
class MineData;
class SocApiUser;
struct MapMineEvent;
struct MineRoll;

/// The wheel of a mine. A spin is free once the mine has cooled down and costs coins before; a free one can be repeated
/// by inviting a friend. Stars won in the mine widen the part of the wheel that wins. The roll
/// itself credits them, so however the dialog ends, nothing is lost.
class PopupWheel2 : public DialogOf<MineWheelData, WheelDialog>, public MineWheelFace {
public:
    static constexpr const char* LOG_CH = "[PopupWheelMine]";
    /// A named callback of EventManager, called when the wheel has stopped.
    static constexpr const char* ROLL_COMPLETE = "mineWheelRollComplete";

    PopupWheel2();
    ~PopupWheel2() override;

    std::string statName() const override;
    DisplayObject* getSpinWheelButton() override;
    void onShowComplete() override;

private:
    enum class State { Free, Countdown, PrizeFriendRetry, Prize, PrizeTutorial };

    struct Sector {
        int resId;
        Ref<DisplayObject> icon;
        double scale; ///< of the icon at rest
    };

    // Its life.
    void onData() override;
    void onConstructComplete() override;
    void createElements();
    void initWheelItems();
    void showStars(bool earned);
    void onCloseHandler();
    void onDispose() override;

    // Its states.
    void setState(State state);
    void awaitSpin();
    void updateCountdown();
    void showClose(bool visible);
    void showShareBox(bool visible);

    // The spin.
    void onRollWheelFreeHandler();
    void onRollWheelPaidHandler();
    void requestRoll();
    void onWheelRollStartDataReceived(const MineRoll& roll);
    void onWheelRollAnimationComplete(int winner);
    void onPrizeAnimationComplete();

    // The prize.
    void onTakeShareHandler();
    void onTutorialTake();
    void onResetTime(MapMineEvent& event);

    // The friend.
    void initFriend();
    void onFriendRetryHandler();
    void onFriendInvited();

    int timeLeft() const;
    int price() const;

    Ref<MineData> _mine;
    int _stars = 0;
    std::vector<Sector> _sectors;
    std::optional<State> _state;
    int _countdown = 0; ///< its next tick

    MinePrize _prize;
    Value _wonResources; ///< as the roll gave them
    bool _isPaidSpin = false;
    bool _retryUsed = false;
    bool _collectPending = false;
    Ref<SocApiUser> _friend;

    Ref<Button> _take;
    Ref<Button> _free;
    Ref<Button> _paid;
    Ref<CheckBox> _share;
    Ref<ImageLoader> _photo;
};

} // namespace game
