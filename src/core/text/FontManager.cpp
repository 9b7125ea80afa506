/*
 * Picks the Asian font for Japanese, the default font otherwise.
 */
#include "core/text/FontManager.h"

#include "core/text/LangManager.h"

namespace game {

const char* FontManager::defaultFont() {
    return LangManager::currentLanguageName() == LangManager::JA ? FONT_ASIAN : FONT_DEFAULT;
}

} // namespace game
