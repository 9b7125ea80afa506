#include "shell/Language.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/text/LangManager.h"
#include "engine/formats/Xml.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
#include "state/SharedManager.h"

namespace game {
namespace {

struct Choice {
    std::string lang;
};

/// A language without a file gets an empty table, and so all its texts from English.
void addLanguage(const std::string& code) {
    const XmlNode* file = TesselAssets::instance().getLanguage(code);
    if (!file && code == LangManager::JA)
        file = TesselAssets::instance().getLanguage(LangManager::WRONG_JA);
    const XmlNode none;
    LangManager::addLangXML(file ? *file : none, code);
}

} // namespace

void Language::loadLanguage(std::string_view wish) {
    Log::add("[Main]::loadLanguage");
    LangManager::setNetworkSettings(CurrentNetwork::network(), LangManager::EN);
    addLanguage(LangManager::EN);
    const std::string stored = SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::LANG).toText();
    changeLanguage(wish.empty() ? stored : wish);
}

void Language::changeLanguage(std::string_view code) {
    Log::i("[Main]", "Change Language", lang(), ">", code);
    const std::string chosen = runState<Choice>().lang = LangManager::validLanguage(code);
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::LANG, chosen);
    addLanguage(chosen);
    LangManager::switchCurrentLang(chosen);

    Log::add("[Main]::loadLangHandler", chosen);
    appState().langReady = true;
    GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::LANG_READY));
}

std::string Language::lang() {
    return runState<Choice>().lang;
}

} // namespace game
