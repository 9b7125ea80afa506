// libFuzzer's way in: `fuzzer --format=zip <folders and libFuzzer's own options>`. See tools/fuzz.sh.
#include "engine/fuzz/Feeder.h"

#include <cstdio>
#include <cstdlib>
#include <string>

namespace {

const fuzz::Format* chosen = nullptr;

} // namespace

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
    for (const std::string_view argument : std::span(*arguments, static_cast<size_t>(*count)))
        for (const fuzz::Format& format : fuzz::allFormats())
            if (argument == "--format=" + std::string(format.name))
                chosen = &format;
    if (!chosen) {
        std::fputs("Give --format=<name of a folder in tests/engine/fuzz/corpus>\n", stderr);
        std::exit(2);
    }
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static std::optional<fuzz::Feeder> feeder;
    const bool first = !feeder;
    if (first)
        feeder.emplace(*chosen);
    feeder->feed({data, size});
    // Registered after the engine has made its statics, so the run ends while they still exist.
    if (first)
        std::atexit([] { feeder.reset(); });
    return 0;
}
