#include "core/config/Config.h"
#include "kit/EngineTest.h"
#include "state/LaunchVarsHelper.h"

namespace game {
namespace {

using LaunchVars = kit::EngineTest;
using Vars = LaunchVarsHelper;

TEST_F(LaunchVars, AnEmptyTextTakesADefaultButNoOtherKeysValue) {
    game::Config::setSetting("auth_key", "123");
    Vars::init(Value::object({{"lang", ""},
                              {"auth_key", ""},
                              {"user_is_new", "abc"},
                              {"cross_promo", "0"},
                              {"kt_utt_tag", ""},
                              {"kt_utt_stream", "stream"},
                              {"user_social_id", "7"}}));
    EXPECT_EQ(Vars::lang(), "en");
    EXPECT_EQ(Vars::authKey(), "123");
    EXPECT_EQ(Vars::userIsNew(), 0);
    EXPECT_TRUE(Vars::crossPromoEnabled());
    EXPECT_EQ(Vars::KtUniqueTrackingTag(), "");
    EXPECT_EQ(Vars::KtMmUid(), "7");
    EXPECT_EQ(Vars::userTestGroup(), std::nullopt);
}

} // namespace
} // namespace game
