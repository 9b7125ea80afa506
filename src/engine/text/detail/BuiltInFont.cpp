#include "engine/text/detail/BuiltInFont.h"

// The assembler copies the file in; the build says where it lies.
asm(".pushsection .rodata\n"
    ".balign 16\n"
    "engBuiltInFontBegin:\n"
    ".incbin \"" BUILT_IN_FONT_FILE "\"\n"
    "engBuiltInFontEnd:\n"
    ".popsection\n");

extern "C" [[gnu::visibility("hidden")]] const uint8_t engBuiltInFontBegin[];
extern "C" [[gnu::visibility("hidden")]] const uint8_t engBuiltInFontEnd[];

namespace eng {

ByteView builtInFontFile() {
    return {engBuiltInFontBegin, uintptr_t(engBuiltInFontEnd) - uintptr_t(engBuiltInFontBegin)};
}

} // namespace eng
