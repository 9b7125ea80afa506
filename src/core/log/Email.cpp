#include "core/log/Email.h"

#include "core/config/Config.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "engine/formats/UrlEncoding.h"
#include "engine/services/Services.h"

namespace game {

void Email::sendBugReport(const std::string& reply) {
    Log::add("[Email]::sendBugReport URL:", reply);
    if (reply.empty())
        return;
    const std::string title = LangManager::get("support_email_title");
    // The blank lines are where the player writes.
    const std::string body = "\n \n \n \nlog: " + reply + "\n";
    openUrl(concat("mailto:", reportURL(), "?subject=", encodeComponent(title), "&body=", encodeComponent(body)));
}

std::string Email::reportURL() {
    const std::string lang = LangManager::currentLanguageName();
    Log::add("[Email]::reportURL - Lang:", lang);
    const std::string configured = Config::getSetting("support_maillist_android_int", false).toText();
    return configured.empty() ? Config::getSetting("support_mail_by_language", false)[lang].toText() : configured;
}

} // namespace game
