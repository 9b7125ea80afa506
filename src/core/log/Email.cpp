#include "core/log/Email.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/services/Services.h"

namespace game {

void Email::toSupport(const std::string& title, const std::string& body) {
    openUrl(concat("mailto:", reportURL(), "?subject=", encodeComponent(title), "&body=", encodeComponent(body)));
}

void Email::sendBugReport(const std::string& reply) {
    Log::add("[Email]::sendBugReport URL:", reply);
    if (reply.empty())
        return;
    // The blank lines are where the player writes.
    toSupport(LangManager::get("support_email_title"), "\n \n \n \nlog: " + reply + "\n");
}

std::string Email::reportURL() {
    const std::string lang = LangManager::currentLanguageName();
    Log::add("[Email]::reportURL - Lang:", lang);
    const std::string configured = Config::getSetting("support_maillist_android_int", false).toText();
    return configured.empty() ? Config::getSetting("support_mail_by_language", false)[lang].toText() : configured;
}

} // namespace game
