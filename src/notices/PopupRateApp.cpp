/*
 * Asks for an opinion with two buttons and hides the letter form that the layout also holds.
 * BtnRate_5 goes through praise() to the store page, BtnRate_1 through complain() to a mail for
 * the support. Both mark the question as answered before anything else, while onClose() alone
 * marks nothing.
 */
#include "notices/PopupRateApp.h"

#include "core/log/Email.h"
#include "core/log/Log.h"
#include "core/screen/Device.h"
#include "player/User.h"
#include "shell/Prompts.h"
#include "state/ServerSettings.h"
#include "ui/controls/InputText.h"
#include "ui/view/GUIHelper.h"
#include "widgets/StoreLink.h"

namespace game {

namespace {

constexpr int STARS = 5;

/// The form for a letter. It is never seen: the player's own mail program takes the letter.
constexpr std::pair<const char*, const char*> FORM_TEXTS[] = {
    {"tfTextSend", "RatingGameWindow_send_support"},
    {"tfTestimonialTitle", "RatingGameWindow_title2"},
    {"tfTestimonial", "RatingGameWindow_textbox_mob"},
};

} // namespace

PopupRateApp::PopupRateApp() : KitDialog({.pack = "PopupBuildRateApp", .node = "PopupRateApp"}) {}

void PopupRateApp::onConstructComplete() {
    closeButton();
    labelButton(
        "BtnRate_1", LangManager::get("RatingGameWindow_button_rate1-4"), [this] { complain(); }, Click::Silent);
    labelButton(
        "BtnRate_5", LangManager::get("RatingGameWindow_button_rate5"), [this] { praise(); }, Click::Silent);
    setToken("tfTitle", "RatingGameWindow_title1");
    // The nodes count from 1, so this shows StarRate_1 to StarRate_5.
    for (int star = 1; star <= STARS; ++star)
        node(concat("StarRate_", star)).setVisible(true);
    // The picture of the other platform goes: ImgRateAndroid on iOS, ImgRateIos elsewhere.
    GUIHelper::setVisible(false, {findNode(Device::isIOS() ? "ImgRateAndroid" : "ImgRateIos")});

    setToken("BtnAccept.txt", "RatingGameWindow_button_request");
    node("BtnAccept").setVisible(false);
    // A layout may lack some of these nodes, so each is looked up before its text is set.
    for (const auto& [name, token] : FORM_TEXTS)
        if (findNode(name))
            setToken(name, token)->setVisible(false);
    InputText::destroyNativeGlintTextInput();
    KitDialog::onConstructComplete();
}

void PopupRateApp::onClose() {
    InputText::destroyNativeGlintTextInput();
    hide();
}

void PopupRateApp::praise() {
    // Marked first, so the answer counts even when goToRatePage() finds no link and opens nothing.
    RatePrompt::markAnswered();
    goToRatePage();
    onClose();
}

void PopupRateApp::complain() {
    RatePrompt::markAnswered();
    Email::toSupport(concat(LangManager::get("game_name"), " ", player().user_id),
                     LangManager::get("RatingGameWindow_textbox_mob"));
    hide();
}

void PopupRateApp::goToRatePage() {
    const std::string& link = serverSettings().STORE_LINK;
    // Without a link from the server an error is logged and the store stays closed; praise()
    // closes the dialog all the same.
    if (link.empty())
        return Log::e("[RateBoxApp]::goToRatePage - no url");
    Log::add("[RateBoxApp]::goToRatePage - url = " + link);
    openStoreLink(link);
}

} // namespace game
