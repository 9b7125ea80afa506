#include "core/text/LangManager.h"
#include "kit/Packs.h"
#include "showroom/Tour.h"

namespace {

using namespace game;

class EveryDialog : public testing::TestWithParam<std::string_view> {};

// `gallery dialogs --language L NAME` shows what a fault means.
TEST_P(EveryDialog, OpensReadsWellTakesTouchesAndLeavesNothingBehind) {
    const kit::TemporaryFolder folder;
    const Tour tour{.config = kit::withPacks({.backend = Backend::Null, .storageDir = folder.path() + "/storage"}),
                    .language = std::string(GetParam())};
    for (const std::string& fault : tour.walk())
        ADD_FAILURE() << fault;
}

INSTANTIATE_TEST_SUITE_P(In, EveryDialog, testing::ValuesIn(LangManager::VALID_LANGS),
                         [](const auto& language) { return std::string(language.param); });

} // namespace
