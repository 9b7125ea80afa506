#include "assets/TesselAssets.h"
#include "core/screen/DimensionManager.h"
#include "engine/io/Files.h"
#include "kit/Packs.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/view/GUIConstructor.h"
#include "ui/view/GUIPart.h"

namespace {

using namespace game;

class ShippedLayouts : public kit::EngineTest {
protected:
    ShippedLayouts() : EngineTest(kit::withPacks()) {
        DimensionManager::init();
        GUIConstructor::initialize(1080, 1920);
    }
};

/// The documents say what each node measures, as their own tool has worked it out from the art.
void expectMeasuresAsDrawn(const Sprite& built, const Value& layout, const std::string& path) {
    int index = built.count() - static_cast<int>(layout["c"].size());
    for (const Value& node : layout["c"].items()) {
        const DisplayObject& child = *built.at(index++);
        const std::string name = path + "." + node["name"].toText();
        ASSERT_EQ(child.name(), node["name"].toText());
        EXPECT_NEAR(child.x(), node["m"].isNone() ? child.x() : node["m"]["tx"].toNumber(), 1) << name;
        EXPECT_NEAR(child.y(), node["m"].isNone() ? child.y() : node["m"]["ty"].toNumber(), 1) << name;
        // The size of a parent only gives the percents a meaning; that in a stretched one is not exact.
        if (node["c"].empty() && built.scaleX() == built.scaleY()) {
            EXPECT_NEAR(child.width(), node["width"].toNumber(), 2) << name;
            EXPECT_NEAR(child.height(), node["height"].toNumber(), 2) << name;
        }
        if (child.asSprite())
            expectMeasuresAsDrawn(*child.asSprite(), node, name);
    }
}

TEST_F(ShippedLayouts, AllBuildAndMeasureAsTheyWereDrawn) {
    int documents = 0;
    for (const std::string& file : files().list("art", Root::Install)) {
        bool loaded = false;
        const Ref<AssetManagerZip> assets = TesselAssets::loadNewAssets(
            {file.substr(0, file.find('.')), DialogPacks::ELEMENTS}, [&] { loaded = true; });
        ASSERT_TRUE(stepUntil([&] { return loaded; }, 10'000));
        for (const std::string& name : assets->getObjectNames()) {
            if (!assets->getObject(name).has("cn"))
                continue;
            const Ref<GUIView> view = GUIView::createAndConstructGUIView(assets, name);
            expectMeasuresAsDrawn(*view, assets->getObject(name), name);
            ++documents;
        }
        assets->purge();
    }
    EXPECT_GT(documents, 20);
}

TEST_F(ShippedLayouts, APartWithoutARegistryLoadsItsPackAndFreesIt) {
    bool reported = false;
    const auto part = make<GUIPart>("PreloaderMob", "ProgressBar", nullptr, [&] { reported = true; });
    EXPECT_EQ(part->count(), 0);
    ASSERT_TRUE(stepUntil([&] { return reported; }, 10'000));
    EXPECT_TRUE(part->findNode("tfPercent"));

    const Ref<AssetManagerZip> assets = part->assetManager();
    part->dispose();
    EXPECT_THAT(assets->getObjectNames(), testing::IsEmpty());
}

} // namespace
