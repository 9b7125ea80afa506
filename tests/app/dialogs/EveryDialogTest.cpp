#include "assets/TesselAssets.h"
#include "core/text/LangManager.h"
#include "kit/DialogTest.h"
#include "kit/Packs.h"
#include "showroom/Tour.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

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

using ListDialogs = kit::DialogTest;

TEST_F(ListDialogs, AreGivenUpWhenTheirRowsHaveNoLayout) {
    Value views = TesselAssets::instance().getAssets().getObject(TesselAtlas::COMMON_ATLAS_NAME)["c"];
    for (size_t index = views.size(); index-- > 0;)
        if (views[index]["name"].toText().starts_with("ItemShopBoosters"))
            views.removeAt(index);
    EXPECT_THROW(show(Dialogs::PopupShop), Error);
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(show(Dialogs::PopupLevelExit({})).id(), Dialogs::PopupLevelExit) << "the queue goes on";
}

} // namespace
