#include "friends/login/PopupFacebookConnect.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/time/Clock.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* CHANNEL = "[PopupFacebookConnect]";
constexpr double DAY_MS = 86'400'000;

double lastClose() {
    return SharedManager::getSetting(PopupFacebookConnect::SHARED_KEY, PopupFacebookConnect::KEY_LAST_CLOSE).toNumber();
}

} // namespace

PopupFacebookConnect::PopupFacebookConnect() : DialogOf({.modal = false}) {}

void PopupFacebookConnect::onWantShare() {
    if (needPermissions)
        DialogManager::showDialog(Dialogs::PopupFacebookConnect);
}

void PopupFacebookConnect::info() {
    Log::i(CHANNEL, "A Day Has Passed", wallMs() - lastClose() >= DAY_MS);
    if (CurrentNetwork::isFb())
        Log::i(CHANNEL, "needAtStart", needAtStart, "needPermissions", needPermissions, KEY_COUNT_OPEN_AT_START,
               SharedManager::getSetting(SHARED_KEY, KEY_COUNT_OPEN_AT_START).toInt());
}

void PopupFacebookConnect::unwindOneDay() {
    SharedManager::setSetting(SHARED_KEY, KEY_LAST_CLOSE, lastClose() - DAY_MS);
}

void PopupFacebookConnect::debugReset() {
    SharedManager::clear(SHARED_KEY);
}

void PopupFacebookConnect::onConstructComplete() {
    setToken("tfTitle", "accept_post_1");
    setToken("tfDiscriptionTitle", "accept_post_2");
    setText("tfDiscription", join({LangManager::get("accept_post_3"), LangManager::get("accept_post_4"),
                                   LangManager::get("accept_post_5")},
                                  "\n"));
    labelButton(
        "BtnAccept", {}, [] {}, Click::Silent)
        ->setText("tfCount", LangManager::get("button_accept"));
    DialogOf::onConstructComplete();
}

void PopupFacebookConnect::onHide() {
    data().callbackOk = nullptr;
    if (const Action onClosed = std::exchange(data().callback, nullptr))
        onClosed();
}

} // namespace game
