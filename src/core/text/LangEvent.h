#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"

#include <memory>
#include <string>
#include <string_view>

namespace game {

/// News about one language, on `LangManager::eventDispatcher()`.
class LangEvent : public Event {
public:
    static constexpr const char* UPDATE = "update"; ///< a file was merged into a loaded language
    static constexpr const char* CHANGE_LANG = "change";
    static constexpr const char* CHANGING_LANG = "changing"; ///< never sent; nothing here uses it
    static constexpr const char* LOAD_LANG = "load_lang";
    static constexpr const char* LOAD_LANG_ERROR = "load_lang_error";

    LangEvent(std::string_view type, std::string_view lang) : Event(type), lang(lang) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<LangEvent>(type, lang); }
    std::string_view className() const override { return "LangEvent"; }

    std::string lang;
};

} // namespace game
