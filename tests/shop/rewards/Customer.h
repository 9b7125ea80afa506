#pragma once

#include "core/util/Texts.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/services/Services.h"
#include "kit/GameTest.h"
#include "kit/Gestures.h"
#include "player/User.h"
#include "showroom/Inspection.h"
#include "showroom/Showroom.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"

#include <filesystem>

namespace game {

/// The whole program on an empty map, with a store that answers as it is told and a process that can be killed.
class Customer : public kit::GameTest {
protected:
    static constexpr int START_COINS = 50;

    // Runs.
    void play(const Value& user = {}) {
        script("billing.available", R"({"ok": true})");
        script("billing.consume", R"({"ok": true})");
        script("billing.details", R"({"ok": [{"id": "wheel", "price": "1,49 €", "currency": "€"},
            {"id": "coins_pack_1", "price": "0.99", "currency": "USD"},
            {"id": "starterpack", "price": "1.99", "currency": "USD"},
            {"id": "coins_sale_pack_1", "price": "1.99", "currency": "USD"}]})");
        script("billing.owned", writeJson(Value::object({{"ok", _sold}})));
        kit::launchGame(servers, {.user = user});
        kit::useBlankMap();
        for (const std::string network : {"no", "adv", "gpg", "fbm"}) // or an invitation greets the player
            SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_VISIT_MIRELWORLD + network, 1);
        afterLaunch();
        ASSERT_TRUE(kit::stepToFirstScreen());
        step(1000);
    }
    void playAsNewCustomer(int level = 1005) { play(Value::object({{"mirel_level", level}, {"coins", START_COINS}})); }
    /// The next run finds what was on the disk at this moment, and a store that has forgotten no sale.
    void killAndPlayAgain(double laterMs = 1000) {
        namespace fs = std::filesystem;
        const fs::path storage = folder() + "/storage/.stores";
        const fs::path atTheKill = folder() + "/at-the-kill";
        fs::copy(storage, atTheKill, fs::copy_options::recursive);
        const double nextStart = wallMs() + laterMs;
        for (const auto& call : services().log())
            if (call.name == "billing.purchase")
                _sold[_sold.size() - 1].set("payload", call.arguments[1]);
        restart();
        setWallClock(nextStart);
        fs::remove_all(storage);
        fs::rename(atTheKill, storage);
        play();
    }
    virtual void afterLaunch() {}

    // The store.
    static void script(const std::string& call, const std::string& answer) {
        services().script(Value::object({{call, Value::list({parseJson(answer)})}}));
    }
    void willSell(const std::string& product, int afterMs = 100) {
        const std::string order = concat("order", _sold.size());
        const std::string receipt = writeJson(Value::object({{"order", order}, {"product", product}}));
        const Value sale = Value::object({{"id", product},
                                          {"token", "token-" + order},
                                          {"order", order},
                                          {"receipt", receipt},
                                          {"signature", md5("practice:" + receipt)},
                                          {"test", true}});
        _sold.push(sale);
        script("billing.purchase", writeJson(Value::object({{"after", afterMs}, {"ok", sale}})));
    }
    static auto purchasesAsked() {
        return std::ranges::count_if(services().log(),
                                     [](const auto& call) { return call.name == "billing.purchase"; });
    }

    // Playing.
    static void open(const DialogRequest& request) {
        if (!DialogManager::isVisible(request.id))
            DialogManager::showDialog(request);
        ASSERT_TRUE(Showroom::settle());
        ASSERT_TRUE(DialogManager::isVisible(request.id));
    }
    static DisplayObject& nodeAt(std::string_view path) { return kit::node(path, DialogManager::currentDialog()); }
    static std::string text(std::string_view path) { return dynamic_cast<TextField&>(nodeAt(path)).text(); }
    static bool canTouch(std::string_view path) { return Inspection::touchPlace(nodeAt(path)).has_value(); }
    static void click(std::string_view path) { ASSERT_TRUE(Showroom::tap(nodeAt(path))) << path; }
    static void doubleClick(std::string_view path) {
        const auto [x, y] = Inspection::touchPlace(nodeAt(path)).value();
        for (int clicks = 0; clicks < 2; ++clicks) {
            input().down(0, x, y);
            stepFrames(1);
            input().up(0, x, y);
            stepFrames(1);
        }
    }
    static void pressBack() {
        input().keyDown(Key::Back);
        input().keyUp(Key::Back);
        stepFrames(2);
    }
    /// With all that waits behind it.
    static void closeDialogs() {
        DialogManager::clearQueue();
        pressBack();
        step(2000);
        EXPECT_FALSE(DialogManager::isDialogs());
        expectNothingLocked();
    }
    static void expectNothingLocked() {
        EXPECT_FALSE(screenState().turnWheel);
        EXPECT_FALSE(BackLoading::checkBackLoading());
        EXPECT_TRUE(Root3d::instance().touchable());
    }

private:
    Value _sold = Value::list();
};

} // namespace game
