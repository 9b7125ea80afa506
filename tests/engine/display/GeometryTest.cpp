#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/QuadBatch.h"
#include "engine/display/Shadow.h"
#include "engine/display/Stage.h"
#include "engine/formats/Value.h"
#include "engine/text/TextField.h"
#include "kit/EngineTest.h"

#include <cmath>

using namespace eng;

namespace {

using Placing = kit::EngineTest;

MATCHER_P(IsNear, wanted, "") {
    *result_listener << arg.x << ", " << arg.y << ", " << arg.width << " x " << arg.height;
    return std::abs(arg.x - wanted.x) + std::abs(arg.y - wanted.y) + std::abs(arg.width - wanted.width) +
               std::abs(arg.height - wanted.height) <
           1e-9;
}

template <class T, class... Args>
Ref<T> put(Sprite* parent, Point place, Args... args) {
    const auto object = make<T>(args...);
    object->setPosition(place);
    parent->add(object);
    return object;
}

TEST_F(Placing, AnEmptyContainerCountsAsAPointAndAClipCutsBoundsAndTouches) {
    const auto behind = put<Quad>(&stage(), {}, 500, 500);
    const auto sprite = put<Sprite>(&stage(), {});
    const auto quad = put<Quad>(sprite, {10, 10}, 100, 50);
    put<Sprite>(sprite, {200, 0})->setVisible(false);
    EXPECT_THAT(sprite->bounds(), IsNear(Rect{10, 0, 190, 60}));
    EXPECT_EQ(stage().targetAt({50, 50}), quad);

    sprite->setClip(Rect{0, 0, 40, 40});
    EXPECT_THAT(sprite->bounds(), IsNear(Rect{10, 0, 30, 40}));
    EXPECT_THAT(sprite->boundsIn(sprite, true), IsNear(Rect{10, 0, 190, 60}));
    EXPECT_EQ(stage().targetAt({50, 50}), behind);
    EXPECT_EQ(stage().targetAt({30, 30}), quad);

    sprite->setClip(Rect{300, 5, 40, 40});
    EXPECT_THAT(sprite->bounds(), IsNear(Rect{300, 5, 0, 0}));
    sprite->setClip(std::nullopt);
    sprite->removeAll();
    EXPECT_THAT(sprite->bounds(), IsNear(Rect{}));
}

TEST_F(Placing, ScaleAndRotationTurnAboutThePivotThroughEveryParent) {
    const auto parent = put<Sprite>(&stage(), {100, 200});
    const auto quad = put<Quad>(parent, {10, 0}, 40, 20);
    const auto cousin = put<Sprite>(&stage(), {50, 50});
    parent->setScale(2);
    quad->setPivot(20, 10);
    quad->setRotation(PI / 2 + 4 * PI);
    EXPECT_NEAR(quad->rotation(), PI / 2, 1e-9);
    EXPECT_THAT(quad->bounds(), IsNear(Rect{0, -20, 20, 40}));
    EXPECT_THAT(quad->boundsIn(cousin), IsNear(Rect{50, 110, 40, 80}));
    EXPECT_LT((quad->toGlobal({40, 10}) - Point{120, 240}).length(), 1e-9) << "clockwise";
    EXPECT_LT((quad->toLocal({120, 240}) - Point{40, 10}).length(), 1e-9);

    parent->setScale(0);
    EXPECT_THAT(quad->boundsIn(parent), IsNear(quad->bounds())) << "a dialog that pops up can be laid out";
    EXPECT_EQ(stage().targetAt({100, 200}), &stage());
}

TEST_F(Placing, AMatrixReadsBackAsItWasSet) {
    const auto object = make<Sprite>();
    for (const Matrix m : {Matrix{-1, 0, 0, 2, 5, 6}, Matrix{0, 2, -3, 0, 1, 1}, Matrix{1, 0.5, 0.25, -2, 0, 0}}) {
        object->setPivot(7, 7);
        object->setMatrix(m);
        for (const Point p : {Point{0, 0}, Point{1, 0}, Point{0, 1}})
            EXPECT_LT((object->matrix().apply(p) - m.apply(p)).length(), 1e-9);
    }
    object->setMatrix({0, 2, -3, 0});
    EXPECT_EQ(std::tuple(object->rotation(), object->skewX(), object->scaleY()), std::tuple(PI / 2, 0, 3));
    object->setMatrix({-1, 0, 0, 1});
    EXPECT_EQ(std::tuple(object->rotation(), object->scaleX()), std::tuple(0, -1));
}

TEST_F(Placing, WritingASizeChangesTheScale) {
    const auto quad = make<Quad>(50, 0);
    quad->setScaleX(-2);
    quad->setWidth(25);
    EXPECT_EQ(quad->scaleX(), -0.5);
    quad->setScale(0);
    quad->setWidth(150);
    quad->setHeight(150);
    EXPECT_EQ(quad->scaleX(), 3);
    EXPECT_EQ(quad->scaleY(), 0);
}

TEST_F(Placing, PropertiesByNameGoThroughTheSettersAndRefuseWhatIsNoNumber) {
    struct Cell : Quad {
        Cell() : Quad(10, 10) {}
        void setX(double x) override { arrowX = x, Quad::setX(x); }
        double arrowX = 0;
    };
    const auto cell = make<Cell>();
    const Value wanted = Value::object({{"x", 4},
                                        {"scale", 2},
                                        {"height", 5},
                                        {"skewY", 0.5},
                                        {"visible", false},
                                        {"touchable", false},
                                        {"touchGroup", true},
                                        {"handCursor", true},
                                        {"clip", Value::object({{"x", 1}, {"y", 2}, {"width", 3}, {"height", 4}})},
                                        {"tint", 0x123456},
                                        {"color", 0xFF},
                                        {"blend", "screen"},
                                        {"name", "cell"}});
    for (const auto& [name, value] : wanted.entries()) {
        EXPECT_TRUE(cell->setProp(name, value)) << name;
        EXPECT_EQ(cell->getProp(name), value) << name;
    }
    EXPECT_EQ(cell->arrowX, 4);
    EXPECT_FALSE(cell->setProp("", 1));
    EXPECT_TRUE(cell->getProp("flavour").isUndefined());

    cell->setY(NAN);
    cell->setRotation(INFINITY);
    EXPECT_EQ(cell->y() + cell->rotation(), 0);
    EXPECT_EQ(takeLog().size(), 2u);

    const auto text = make<TextField>(100, 20, "", "");
    const Value lettering = Value::object({{"text", "Mirel"},
                                           {"fontName", "Title"},
                                           {"fontSize", 33},
                                           {"color", 0xFF},
                                           {"bold", true},
                                           {"hAlign", "right"},
                                           {"vAlign", "bottom"}});
    for (const auto& [name, value] : lettering.entries())
        EXPECT_TRUE(text->setProp(name, value) && text->getProp(name) == value) << name;

    const auto shadow = makeFilter("shadow");
    for (const char* name : {"distance", "strength", "blurY", "resolution", "color"})
        EXPECT_TRUE(shadow->setProp(name, 3) && shadow->getProp(name) == 3) << name;
    EXPECT_TRUE(shadow->setProp("knockout", true));
    EXPECT_THROW(makeFilter("bevel"), Error);
}

TEST_F(Placing, TouchesFindTheFrontmostRectangleOrAShapeOfItsOwn) {
    struct Round : Sprite {
        bool hits(Point local) override { return local.length() < 30; }
    };
    const auto group = put<Sprite>(&stage(), {});
    const auto clear = put<Image>(group, {10, 10}, makeTexture(20, 20, 0));
    const auto batch = put<QuadBatch>(group, {});
    batch->add(clear);
    EXPECT_THAT(batch->bounds(), IsNear(clear->bounds()));
    EXPECT_EQ(stage().targetAt({10, 10}), clear);
    EXPECT_EQ(stage().targetAt({30, 10}), &stage());
    group->setTouchGroup(true);
    EXPECT_EQ(stage().targetAt({10, 10}), group);
    EXPECT_EQ(stage().targetAt({10, 10}, true), &stage());

    const auto round = put<Round>(stage().overlay(), {});
    EXPECT_EQ(stage().targetAt({15, 15}), round);
    EXPECT_EQ(stage().targetAt({25, 25}), group);
}

} // namespace
