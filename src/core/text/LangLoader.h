#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>

namespace game {

/// One download of a token file for `LangManager::loadLang`. It lives by itself until it has sent LOAD_LANG or
/// LOAD_LANG_ERROR.
class LangLoader : public Object {
public:
    LangLoader(std::string url, std::string lang) : _url(std::move(url)), _lang(std::move(lang)) {}

protected:
    void made() override;

private:
    void request();
    void onArrival(const std::string& reply);
    void onFailure(const char* step);
    void retry();
    void finish(const char* eventType);

    std::string _url;
    std::string _lang;
    int _failures = 0;
    int _watchdog = 0;
};

} // namespace game
