#include "ui/WebBrowser.h"

#include "core/log/Log.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using namespace testing;

class WebView : public kit::EngineTest {
protected:
    WebView() {
        kit::scriptServices(R"({"web.open": [{"ok": {}}], "web.load": [{"ok": {}}], "web.back": [{"never": true}]})");
        Root3d::initTessel();
        step(1);
    }

    static auto timesSentBack() { return std::ranges::count(services().log(), "web.back", &ServiceCall::name); }
};

TEST_F(WebView, LocksTheGameWhileItIsOpen) {
    int closings = 0;
    WebBrowser::dispatcher().on(WebBrowser::WEB_BROWSER_CLOSED, nullptr, [&] { ++closings; });
    WebBrowser::show("https://a.test/");
    EXPECT_FALSE(Root3d::instance().touchable());
    WebBrowser::close(false);
    EXPECT_TRUE(Root3d::instance().touchable());

    Root3d::instance().setTouchable(false);
    WebBrowser::close(false);
    EXPECT_FALSE(Root3d::instance().touchable()) << "that lock is somebody else's";
    EXPECT_EQ(closings, 2);
}

TEST_F(WebView, GuardAndLogSeeTheAddressWithoutQueryAndFragment) {
    std::vector<std::string> heard;
    WebBrowser::show();
    WebBrowser::setCheckURL("a.test/oauth/");
    WebBrowser::swv()->on(WebBrowser::LOCATION_CHANGE, nullptr,
                          [&](Event& event) { heard.push_back(*event.dataAs<std::string>()); });
    WebBrowser::load("https://a.test/oauth/done#code=s3cr3t");
    step(1);
    EXPECT_EQ(timesSentBack(), 0);
    EXPECT_THAT(heard, ElementsAre(EndsWith("s3cr3t")));
    EXPECT_THAT(Log::getLoggerData().log, AllOf(HasSubstr("/oauth/done"), Not(HasSubstr("s3cr3t"))));

    WebBrowser::load("https://evil.test/?a.test/oauth/");
    step(1);
    EXPECT_EQ(timesSentBack(), 1);
}

} // namespace
} // namespace game
