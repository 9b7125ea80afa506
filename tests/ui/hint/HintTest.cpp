#include "ui/hint/Hint.h"

#include "assets/TesselAssets.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Stage.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "kit/SmallArt.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/hint/HintBubble.h"
#include "ui/hint/HintContainer.h"
#include "ui/hint/HintMarker.h"

namespace game {
namespace {

class Tooltip : public kit::EngineTest {
protected:
    Tooltip() {
        DimensionManager::init();
        stage().add(root);
        root->add(make<Quad>(1080, 1920));
        root->add(carrier);
        carrier->add(marker);
        Hint::init(root);
    }

    static HintBubble* bubble() { return dynamic_cast<HintBubble*>(kit::findNode(Hint::NODE_NAME)); }
    static TextField& words() { return dynamic_cast<TextField&>(*bubble()->at(1)); }

    Ref<Sprite> root = make<Sprite>();
    Ref<HintContainer> carrier = make<HintContainer>();
    Ref<HintMarker> marker = make<HintMarker>(100, 100, WHITE, 0);
};

TEST_F(Tooltip, ShowsTheNearestTextUntilATouchADialogOrForFourSeconds) {
    carrier->setHint("outer");
    kit::tap({50, 50});
    EXPECT_EQ(words().text(), "outer");
    EXPECT_EQ(words().fontSize(), 18);
    EXPECT_EQ(bubble()->position(), (Point{58, 68}));

    step(3900);
    marker->setHint("inner"); // in type of 12
    kit::tap({50, 50});
    step(3900);
    EXPECT_EQ(words().text(), "inner");
    EXPECT_GE(words().fontSize() * bubble()->scale(), 34) << "too small to read";
    step(200);
    EXPECT_EQ(bubble(), nullptr);

    kit::tap({50, 50});
    kit::tap({500, 500});
    EXPECT_EQ(bubble(), nullptr);

    for (const char* change : {ApplicationEvents::DIALOG_SHOW, ApplicationEvents::DIALOG_HIDE}) {
        kit::tap({50, 50});
        DialogManager::instance().emit(change);
        EXPECT_EQ(bubble(), nullptr) << "lies over the dialog, or tells of it when it has gone";
    }
}

TEST_F(Tooltip, StaysOnTheScreenAndWidensForALongText) {
    carrier->setPosition(980, 1820);
    std::string text;
    for (int word = 0; word < 40; ++word)
        text += "да ";
    carrier->setHint(text);
    kit::tap({1070, 1910});
    EXPECT_NEAR(bubble()->x() + bubble()->size().x, 1080, 0.5);
    EXPECT_NEAR(bubble()->y() + bubble()->size().y, 1920, 0.5);
    EXPECT_EQ(words().position(), (Point{8, 10}));
    EXPECT_GT(words().width(), 300);
}

TEST_F(Tooltip, TheCoinTakesTheRoomOfItsMarker) {
    TesselAssets::instance().getAssets().addTextureAtlas("icons", kit::makeAtlas({"IconCoin"}));
    const auto widthWith = [&](const char* text) {
        marker->setHint(text);
        kit::tap({50, 50});
        return bubble()->size().x;
    };
    const double plain = widthWith("Buy\nfor 29 ");
    EXPECT_GT(widthWith("Buy\nfor 29 ($)"), plain);
    EXPECT_EQ(words().text(), "Buy\nfor 29 ");
    EXPECT_DOUBLE_EQ(kit::node("IconCoin").x(), (words().width() + words().textBounds().width) / 2 + 18);
}

TEST_F(Tooltip, OneThatIsPinnedStaysAndFollowsItsCarriersText) {
    marker->setHint("here");
    Hint::showHint(marker, 300, 400);
    EXPECT_EQ(bubble()->position(), (Point{308, 418}));
    kit::tap({500, 500});
    step(5000);
    marker->setHint("and now");
    EventManager::dispatch(GameEvent(GameEvent::UI_UPDATE_HINT));
    EXPECT_EQ(words().text(), "and now");

    EXPECT_FALSE(Hint::stringHasNonLatinChars("l\u2019été, лето"));
    EXPECT_TRUE(Hint::stringHasNonLatinChars("夏"));
}

} // namespace
} // namespace game
