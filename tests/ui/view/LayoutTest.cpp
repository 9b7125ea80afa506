#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "core/log/TraceLog.h"
#include "engine/display/Glow.h"
#include "engine/formats/Json.h"
#include "engine/formats/Xml.h"
#include "engine/skeleton/Armature.h"
#include "kit/Packs.h"
#include "kit/SmallArt.h"
#include "ui/view/GUIConstructor.h"
#include "ui/view/GUIHelper.h"
#include "ui/view/GUIPart.h"

#include <numbers>

namespace {

using namespace game;
using testing::ElementsAre;

constexpr char LAYOUT[] = R"({"name": "View", "width": 1000, "height": 2000, "c": [
  {"name": "Bar", "x": 10, "y": 5, "width": 905, "height": 342, "a": 50, "xs": 30, "r": 180,
   "m": {"a": 1, "b": 0, "c": 0, "d": 1, "tx": 7, "ty": 7}, "c": [
    {"name": "tfPercent", "x": 33.123, "y": 0, "width": 293, "height": 86, "r": 90, "m": {"a": 2, "b": 0, "c": 0, "d": 2},
     "fontName": " Dom ", "fontSize": 69, "text": "100%", "textColor": 255, "bold": false, "hAlign": "left",
     "filters": [{"cn": "glow", "blurX": 7, "blurY": 7, "strength": 20, "color": 11283583, "alpha": 1, "quality": 1}]},
    {"name": "Leaf", "x": -1.625, "y": 0, "width": 40, "height": 20, "m": {"a": -1, "b": 0, "c": 0, "d": 1}, "c": []},
    null,
    {"name": "AfterTheEnd", "c": []}]},
  {"name": "Place", "cn": "gui::Container", "x": 0, "y": 50, "width": 2049, "height": 250,
   "m": {"a": 3, "b": 0, "c": 0, "d": 3}, "c": []},
  {"name": "actionZone", "x": 90, "y": 0, "width": 10, "height": 10, "m": {"a": 3, "b": 0, "c": 0, "d": 3}, "c": []},
  {"name": "NoPicture", "x": 0, "y": 0, "width": 100, "height": 100, "c": [{"name": "Leaf", "x": 50, "y": 0}]}]})";

class Layouts : public kit::EngineTest {
protected:
    Layouts() {
        TraceLog::settings().output = [](const std::string&) {};
        Log::setWarnLog([this](Printables line) { warnings.push_back(joined(line)); });
        GUIConstructor::initialize(1080, 1920);
        assets->addObject("View", layout);
        for (const char* name : {"View", "Bar", "Leaf"})
            assets->addTexture(name, makeTexture(40, 20, 0xFFFFFFFF));
    }
    ~Layouts() override { Log::setWarnLog({}); }

    Ref<GUIView> build(GUIView::Mode mode = {}) { return GUIView::createAndConstructGUIView(assets, "View", mode); }

    Value layout = parseJson(LAYOUT);
    Ref<AssetManagerZip> assets = make<AssetManagerZip>();
    std::vector<std::string> warnings;
};

TEST_F(Layouts, PlaceNodesInRoundedPercentsOfTheirParentAtEitherQuality) {
    struct Case {
        double quality;
        Value uniqueScale;
        double fontSize, width, height, textX, leafX, blur;
    };
    for (const Case& expected : {Case{1, {}, 69, 293, 86, 300, -15, 7}, Case{0.5, {}, 35, 147, 43, 150, -7, 3.5},
                                 Case{0.5, 1, 69, 293, 86, 300, -15, 7}}) {
        GUIConstructor::initialize(1080, 1920, 1, 1, expected.quality);
        layout.set("uniqueScale", expected.uniqueScale);
        const auto bar = make<GUIPart>("View", "Bar", assets);
        const TextField& text = bar->field("tfPercent");
        EXPECT_EQ(text.fontSize(), expected.fontSize);
        EXPECT_EQ(text.boundsIn(&text), (Rect{0, 0, expected.width, expected.height}));
        EXPECT_EQ(text.x(), expected.textX);
        EXPECT_EQ(text.filters().at(0).as<Glow>()->blurX(), expected.blur);
        EXPECT_EQ(bar->node("Leaf").x(), expected.leafX);
    }
}

TEST_F(Layouts, TakeFromEachKindOfNodeOnlyWhatItUses) {
    const Ref<GUIView> view = build();
    EXPECT_EQ(view->at(0)->name(), "Bar") << "a root that is named like the view has no picture";

    const Sprite& bar = view->sprite("Bar");
    EXPECT_EQ(bar.position(), (Point{100, 100}));
    EXPECT_EQ(std::tuple(bar.alpha(), bar.scaleX(), bar.rotation()), std::tuple(1, 1, 0));
    EXPECT_TRUE(dynamic_cast<Image*>(bar.at(0)));
    EXPECT_EQ(bar.count(), 3) << "a null ends the list";
    EXPECT_EQ(view->node("Bar.Leaf").scaleX(), -1);

    const TextField& text = view->field("Bar.tfPercent");
    EXPECT_EQ(text.fontName(), "Dom");
    EXPECT_TRUE(text.bold() && text.autoScale() && !text.touchable());
    EXPECT_EQ(text.scaleX(), 1);
    EXPECT_DOUBLE_EQ(text.rotation(), std::numbers::pi / 2);

    EXPECT_EQ(view->node("Place").bounds(), (Rect{0, 1000, 2049, 250}));
    EXPECT_EQ(view->hitTest({2000, 1100}), &view->node("Place.>"));
    EXPECT_EQ(view->node("actionZone").width(), 30);
    EXPECT_EQ(view->node("NoPicture.>").name(), "Leaf");

    GUIConstructor::setCommonTextureAtlas(kit::makeAtlas({"NoPicture", "Bar"}));
    const Ref<GUIView> richer = build();
    EXPECT_EQ(richer->node("NoPicture.>").width(), 10);
    EXPECT_EQ(richer->node("Bar.>").width(), 40) << "the view's own pictures go first";
}

TEST_F(Layouts, FailWithoutTheirDocumentAndThrowForAnUnknownFilter) {
    EXPECT_FALSE(GUIView::createAndConstructGUIView(assets, "Other"));
    EXPECT_FALSE(GUIView::createAndConstructGUIView(nullptr, "View"));
    EXPECT_THROW(build()->field("Bar.Leaf"), Error);
    layout["c"][0]["c"][0]["filters"][0].set("cn", "bevel");
    EXPECT_THROW(build(), Error);
}

TEST_F(Layouts, TakeTheApplicationsScaleOrSpreadWithIt) {
    GUIConstructor::initialize(1080, 1920, 2, 3);
    EXPECT_EQ(build()->scale(), 1);
    EXPECT_DOUBLE_EQ(build({.isScaleDownToScreen = true})->width(), 1080);

    const Ref<GUIView> fluid = build({.isFluidScaleMode = true});
    EXPECT_EQ(fluid->node("Bar").position(), (Point{200 + 453, 300 + 34}));
    EXPECT_EQ(fluid->node("actionZone").x(), 1800 + 27);
    EXPECT_EQ(fluid->node("Bar.tfPercent").x(), 300);
}

TEST_F(Layouts, HangTheirGroupsOnTheBonesOfASkeleton) {
    assets->addObject("skeleton", parseJson(R"({"armatures": [{"name": "art/View",
        "bones": [{"name": "Bar"}, {"name": "Star"}], "movements": [{"name": "Idle", "frames": 1}],
        "slots": [{"name": "Star", "bone": "Star", "pictures": [{"texture": "art/star_1"}]}]}]})"));
    EXPECT_EQ(build({.isCreateBySkeleton = true})->count(), 0) << "without its atlas it stays empty";

    assets->addTextureAtlas("View", make<Atlas>(makeTexture(8, 8, 0), parseXml(R"(<TextureAtlas>
        <region name="Star" x="0" y="0" w="8" h="8"/></TextureAtlas>)")));
    const Ref<GUIView> view = build({.isCreateBySkeleton = true});
    ASSERT_TRUE(view->armature());
    EXPECT_EQ(view->at(0), view->armature()->display());
    EXPECT_EQ(view->armature()->bone("Star")->display()->width(), 8);
    EXPECT_TRUE(GUIHelper::getChild("tfPercent", view->armature()->bone("Bar")->display()));
    const Ref<Armature> armature = view->armature();
    view->dispose();
    EXPECT_TRUE(armature->disposed()) << "the clock would go on moving it";
}

TEST_F(Layouts, APartReportsInALaterTurnAndOnlyWhenItWasBuilt) {
    std::vector<std::string> reports;
    const auto part = [&](std::string path) {
        return make<GUIPart>("View", path, assets, [&, path] { reports.push_back(path); });
    };
    const auto parts = {part("Bar.Leaf"), part("Bar.Missing"), part("Place")};
    EXPECT_EQ(parts.begin()[0]->width(), 40) << "its top node brings its picture";
    EXPECT_THAT(reports, testing::IsEmpty());
    parts.begin()[2]->dispose();
    step(0);
    EXPECT_THAT(reports, ElementsAre("Bar.Leaf"));
}

TEST_F(Layouts, PathsKnowAlternativesAndSkipWhatLeadsNowhere) {
    const Ref<GUIView> view = build();
    Sprite& bar = view->sprite("Bar");
    const std::pair<const char*, DisplayObject*> cases[] = {
        {"Nothing|Bar.>2|Place", bar.at(2)}, {">.>", bar.at(0)}, {"Bar.>9", &bar}, {"Bar.>.Below", bar.at(0)}};
    for (const auto& [path, node] : cases)
        EXPECT_EQ(GUIHelper::getChildByPath(path, view), node) << path;
    EXPECT_FALSE(view->getChildByPath("Bar.>"));
    EXPECT_THAT(warnings, testing::IsEmpty());

    EXPECT_FALSE(view->setText("A|B", "text"));
    EXPECT_EQ(GUIHelper::setText("text", "Bar", view), &bar);
    EXPECT_THAT(warnings, ElementsAre("[GUIHelper]::getChildByPath -  A|B not found, parentName=View",
                                      "[GUIHelper]::setText A|B not found", "[GUIHelper]::setText Bar not found"));
}

TEST_F(Layouts, PicturesShrinkToTheLongerSideOfTheirBox) {
    const std::tuple<Point, Point, Rect> cases[] = {{{300, 100}, {100, 50}, {0, 8, 100, 100.0 / 3}},
                                                    {{41, 40}, {100, 60}, {29.5, 10, 41, 40}},
                                                    {{150, 100}, {100, 200}, {-25, 50, 150, 100}},
                                                    {{800, 400}, {100, 100}, {0, 25, 100, 50}}};
    for (const auto& [size, box, expected] : cases) {
        const auto picture = make<Quad>(size.x, size.y);
        GUIHelper::fitAndAlign(picture, make<Quad>(box.x, box.y));
        EXPECT_EQ(picture->position(), (Point{expected.x, expected.y}));
        EXPECT_DOUBLE_EQ(picture->width(), expected.width);
        EXPECT_DOUBLE_EQ(picture->height(), expected.height);
    }
}

TEST_F(Layouts, WrappedElementsKeepTheirPlaceOnTheScreen) {
    const Ref<GUIView> view = build();
    DisplayObject& leaf = view->node("Bar.Leaf");
    const Point before = leaf.toGlobal({});
    GUIHelper::wrapElements(&view->sprite("Place"), {&leaf, nullptr});
    EXPECT_EQ(view->findNode("Place.Leaf"), &leaf);
    EXPECT_EQ(leaf.toGlobal({}), before);
}

} // namespace
