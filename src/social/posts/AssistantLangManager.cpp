#include "social/posts/AssistantLangManager.h"

#include "core/config/IpManager.h"
#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "core/util/Texts.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "engine/formats/Xml.h"
#include "engine/net/HttpRequest.h"
#include "player/User.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/SocApiUser.h"

#include <map>

namespace game {
namespace {

/// The separate file of texts, in every language that was loaded.
struct TextFiles : Object {
    void load(const std::string& language) {
        if (request)
            request->dispose();
        lang = language;
        request = make<HttpRequest>(VersionGame::doAntiCache(IpManager::langURL() + language + ".xml"));
        request->on(HttpEvent::COMPLETE, this, &TextFiles::onArrival);
        for (const auto failure : {HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
            request->on(failure, this, [this](HttpEvent& event) { onFailure(event.message); });
        request->send();
    }

    void onArrival(HttpEvent& event) {
        XmlNode file;
        try {
            file = parseXml(event.text());
        } catch (const std::exception& error) {
            return onFailure(error.what());
        }
        auto& texts = byLanguage[lang] = {};
        for (const XmlNode& element : file.children())
            texts[element.name()] = element.text();
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::LANG_READY));
    }

    void onFailure(const std::string& reason) {
        Log::e("[AssistantLangManager]", "Error Load Texts", lang, reason);
        if (lang != LangManager::EN)
            load(LangManager::EN);
    }

    std::string lang = LangManager::EN;
    Ref<HttpRequest> request;
    std::map<std::string, std::map<std::string, std::string>> byLanguage;
};

/// One, few or many, as in Russian: whatever the language is.
size_t formOf(int count) {
    if (count % 100 >= 11 && count % 100 <= 14)
        return 2;
    if (count % 10 == 1)
        return 0;
    return count % 10 >= 2 && count % 10 <= 4 ? 1 : 2;
}

} // namespace

std::string AssistantLangManager::getRandomTagFrom(Tags tags) {
    return tags.empty() ? "" : tags[Utils::randRange(0, static_cast<int>(tags.size()) - 1)];
}

std::string AssistantLangManager::getRandomTextFrom(Tags tags, std::string_view sex, int value) {
    const std::string text = getSexText(getRandomTagFrom(tags), sex);
    return replaceAll(text, "{0}", std::to_string(value > -1 ? value : player().level() - 1));
}

std::string AssistantLangManager::getSexText(std::string_view token, std::string_view sex) {
    const std::string text = LangManager::get(token);
    std::string result;
    std::string_view rest = text;
    while (true) {
        const size_t open = rest.find('[');
        const size_t close = rest.find(']', open);
        if (close == rest.npos)
            return result.append(rest);
        const auto forms = split(rest.substr(open + 1, close - open - 1), '|');
        if (forms.size() < 2)
            result += rest.substr(0, close + 1);
        else
            result.append(rest.substr(0, open)).append(forms[sex == SocApiUser::MALE ? 0 : 1]);
        rest.remove_prefix(close + 1);
    }
}

std::string AssistantLangManager::getForms(int count, const std::vector<std::string>& tokens, bool asToken) {
    std::vector<std::string> forms;
    for (const std::string& token : tokens)
        if (LangManager::hasText(token))
            forms.push_back(asToken ? token : LangManager::get(token));
    forms.resize(3);
    const std::string& chosen = forms[formOf(count)];
    return chosen.empty() ? forms.front() : chosen;
}

void AssistantLangManager::load(const std::string& language) {
    runState<TextFiles>().load(language);
}

std::string AssistantLangManager::lang() {
    return runState<TextFiles>().lang;
}

std::string AssistantLangManager::loadedText(const std::string& language, const std::string& key) {
    return runState<TextFiles>().byLanguage[language][key];
}

} // namespace game
