#include "core/log/Email.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/services/Alerts.h"
#include "engine/services/Services.h"

namespace game {

void Email::toSupport(const std::string& title, const std::string& body) {
    openUrl(concat("mailto:", reportURL(), "?subject=", encodeComponent(title), "&body=", encodeComponent(body)));
}

void Email::sendBugReport(const std::string& reply) {
    Log::add("[Email]::sendBugReport URL:", reply);
    if (reply.empty())
        return;
    const std::string title = LangManager::get("support_email_title");
    if (!reportURL().empty()) // the blank lines are where the player writes
        return toSupport(title, "\n \n \n \nlog: " + reply + "\n");
    const std::string path = replaceAll(reply, "/", "\u200B/"); // a long one may go on in the next line
    alert(title, LangManager::get("support_log_text", path), "OK");
}

std::string Email::reportURL() {
    const std::string lang = LangManager::currentLanguageName();
    Log::add("[Email]::reportURL - Lang:", lang);
    const std::string configured = Config::getText("support_maillist_android_int");
    return configured.empty() ? Config::getSetting("support_mail_by_language", false)[lang].toText() : configured;
}

} // namespace game
