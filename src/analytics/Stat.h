#pragma once

#include "analytics/StatNames.h"
#include "core/Prelude.h"

#include <string>
#include <vector>

namespace eng {
class Value;
}

namespace game {

/// What the game reports about its use; docs/analytics.md lists the events. Every call may be made at any time, returns
/// at once and never throws. A service that was not started, or has no address, gets nothing and keeps nothing.
class Stat : public StatNames {
public:
    using Text = const std::string&;
    using Ids = const std::vector<std::string>&;

    // The services' settings, from the configuration; "" when not set. The keys are never logged.
    static std::string KELTO_STAT_APP_ID();
    static std::string KELTO_STAT_URL();
    static std::string STAT_DELTA_DNA_KEY();
    static std::string STAT_DELTA_DNA_URL();

    // Starting the services.
    static void initMobileReferrer();
    static void initAppsFlyer();
    static void initKeltoStat(Text userId, Text appKey, Text secret, Text url);
    static void initDeltaDNA(Text key, Text userId, Text url, Text platform);
    /// Once the local stores are open: the queues begin to go out, and the player's models to report.
    static void init();
    /// Turns on the social network's app events; they are sent only while the player is logged in.
    static void allowSharely();

    // The installation and the start.
    static void appInstall();
    /// Keeps the keys of a launch link that tell where the installation came from.
    static void invokeParams(const Value& params);
    /// The packs have changed: this start is an installation, or an update.
    static void changeloadType();
    static void setLoadProgress(Text part, double fraction);
    static void loadAssetsAdd() {} ///< nothing here calls it
    static void loadFinished();
    /// The frame rate follows by itself, once the run is 30 seconds old.
    static void appLaunch();
    // Coming back from the background, and going there.
    static void sessionStart();
    static void sessionEnd();

    // Screens and dialogs.
    static void ingameLoadStarted(Text type);
    static void mapLoaded(int seconds, Text type);
    static void uiInteraction(Text location, Text action, Text type, Text name);

    // Levels. `limit` and `left` are moves or seconds, `percent` is how much of the goals was reached.
    static void levelStartButtonClick(int level);
    static void levelStart(int level, Text gameType, int limit, bool tutorial);
    static void levelRestart(int level, Text gameType, int limit, int left, bool tutorial);
    static void levelWin(int level, Text gameType, int limit, int left, bool tutorial);
    static void levelLose(int level, Text gameType, int percent, int limit, int left, bool tutorial);
    static void levelAbort(int level, Text gameType, int percent, int limit, int left, bool tutorial);
    static void levelContinuePaid(Text from);
    static void boosterUsed(int boosterId);
    static void userLevelUp(int level);
    static void unlockFeature(Text kind, int id, Text reason);

    // Coins and goods.
    static void resourceAdded(Text from, Text resource, int count, bool isFree = true);
    static void resourceSpent(Text from, Text resource, int count);
    static void paymentVirtualComplete(Text from, Text itemId, int price, int amount);
    static void coinsNoneLeft();
    static void shopWindowOpen();

    // Real money.
    static void buyCurrencyWindowOpen();
    static void buyCurrencyWindowClick();
    static void buyCurrencyComplete();
    static void buyCurrencyCancel();
    static void buyCurrencyError();
    static void paymentFirstPurchase();
    /// Remembers the terms for `paymentInAppComplete`, which may come in a later run.
    static void paymentInAppStart(Text itemId, double price, Text currency, Text from);
    /// `amount` is the coins that it gave. A test purchase is not reported.
    static void paymentInAppComplete(Text itemId, int amount, bool isTest);
    /// A new object that describes the installation and the player; it goes with every purchase.
    static Value getStatSettings();

    // Friends.
    static void socialConnect();
    static void feedPost(Text from, int level, Text recipient, Text postId = {});
    static void inviteSent(Ids recipients, Text requestId);
    static void inviteSingle(Text from, Ids recipients);
    static void giftSent(Ids recipients, int coins = 0, Text item = {}, int itemCount = 0);
    static void requestAsked(Text from, Text item, Ids recipients);
    static void requestSent(Text from, Text item, Ids recipients);
    static void mailRequestAccept(Text userId, Text socRequestId);
};

} // namespace game
