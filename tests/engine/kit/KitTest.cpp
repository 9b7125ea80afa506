#include "engine/display/Quad.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/HttpRequest.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "kit/Outside.h"
#include "kit/Pictures.h"

#include <fstream>
#include <gtest/gtest-spi.h>

namespace {

using namespace eng;

struct Kit : kit::EngineTest {
    void TestBody() override {}
};

Sprite* addNamed(Sprite* parent, std::string name) {
    const auto sprite = make<Sprite>();
    sprite->setName(std::move(name));
    parent->add(sprite);
    return sprite;
}

TEST(KitFixture, FailsATestThatLeavesAnErrorUntaken) {
    const auto carelessTest = [] {
        const Kit fixture;
        after(0, [] { throw Error("overlooked"); });
        step(0);
    };
    EXPECT_NONFATAL_FAILURE(carelessTest(), "overlooked");
}

TEST_F(Kit, FindsTheVisibleNodeInFrontAndTellsWhatThereIs) {
    Sprite* back = addNamed(addNamed(addNamed(&stage(), "shop"), ""), "ok");
    Sprite* front = addNamed(addNamed(&stage(), "question"), "ok");
    EXPECT_EQ(kit::findNode("ok"), front);
    EXPECT_EQ(kit::findNode("shop/ok"), back);
    front->parent()->setVisible(false);
    EXPECT_EQ(kit::findNode("ok"), back);
    EXPECT_EQ(kit::findNode("question/ok"), front);
    EXPECT_THAT([] { kit::tap("shop/cancel"); }, testing::ThrowsMessage<Error>(testing::HasSubstr("shop\n  ok\n")));
}

TEST_F(Kit, PlaysTheWorldOutside) {
    kit::scriptServices(R"({"facts": {"language": "ru"}})");
    EXPECT_EQ(services().device().language, "ru");

    kit::serve("http://shop/", "open", 200, 30);
    std::int64_t answeredAt = 0;
    const auto request = make<HttpRequest>("http://shop/hours");
    request->on("complete", nullptr, [&] { answeredAt = nowMs(); });
    request->send();
    step(100);
    EXPECT_EQ(answeredAt, 30);
}

TEST_F(Kit, SavesWhatTheStageShows) {
    restart({.backend = Backend::Offscreen, .stageW = 40, .stageH = 20});
    stage().add(make<Quad>(20, 20, 0xFF8000));
    std::ifstream file(kit::savePicture("kit/orange"), std::ios::binary);
    const Bitmap picture = decodeImage(std::string(std::istreambuf_iterator<char>(file), {}));
    EXPECT_EQ(picture.width(), 40);
    EXPECT_EQ(picture.pixel(10, 10), 0xFFFF8000);
}

} // namespace
