#include "Canvas.h"

#include "engine/base/Random.h"
#include "engine/display/Glow.h"
#include "engine/render/detail/Damage.h"
#include "engine/text/TextField.h"

namespace {

using namespace eng;

TEST(DamageParts, AreFewAndCoverAllThatWasAdded) {
    Damage damage({1000, 1000});
    damage.add(Rect{10.5, 10.5, 20, 20});
    damage.add(Rect{25, 12, 20, 20});
    ASSERT_EQ(damage.parts().size(), 1);
    EXPECT_EQ(damage.parts()[0], (Rect{10, 10, 35, 22}));
    damage.add(Rect{-50, 900, 60, 500});
    damage.add(Rect{2000, 0, 10, 10});
    ASSERT_EQ(damage.parts().size(), 2);
    EXPECT_EQ(damage.parts()[1], (Rect{0, 900, 10, 100}));
    for (int i = 0; i < 40; ++i)
        damage.add(Rect{300.0 + 17 * i, 20.0 * (i * 7 % 40), 5, 5});
    EXPECT_LE(damage.parts().size(), 8);
    damage.add(Rect{0, 0, 1000, 700});
    EXPECT_TRUE(damage.isWhole());

    Damage unsparing({1000, 1000}, 0);
    unsparing.add(Rect{2000, 0, 10, 10});
    EXPECT_TRUE(unsparing.empty());
    unsparing.add(Rect{5, 5, 1, 1});
    EXPECT_TRUE(unsparing.isWhole());
}

class PartsDrawnAgain : public Canvas {
protected:
    /// The software rasteriser has a fast way for upright rectangles, which it takes or not by what lies beside them.
    static constexpr int ROUNDING = 4;

    /// The largest difference in any channel of any pixel.
    static int farthestApart(const Bitmap& a, const Bitmap& b) {
        int most = 0;
        for (size_t i = 0; i < a.pixels().size(); ++i)
            for (const int shift : {0, 8, 16})
                most = std::max(most, std::abs(static_cast<int>(a.pixels()[i] >> shift & 255) -
                                               static_cast<int>(b.pixels()[i] >> shift & 255)));
        return most;
    }

    /// A picture of another size has nothing to spare.
    static Bitmap drawnAfresh() {
        stage().setSize(199, 199);
        stage().capture();
        stage().setSize(200, 200);
        return stage().capture();
    }
};

/// Whatever changes between two frames, the picture is as if it had been drawn afresh.
TEST_F(PartsDrawnAgain, GiveTheSamePictureAsTheWhole) {
    Bitmap speckled(16, 16);
    for (int i = 0; i < 256; ++i)
        speckled.setPixel(i % 16, i / 16, 0x60000000u * (1 + i % 2) + 0x9E3779u * i % 0xFFFFFF);
    const auto texture = make<Texture>(speckled);
    quad({0, 0, 200, 200}, 0x204060);
    std::vector<Ref<Sprite>> things;
    for (int i = 0; i < 24; ++i) {
        const auto thing = put(make<Sprite>(), {eng::random() * 200, eng::random() * 200});
        thing->add(make<Image>(texture));
        if (i % 6 == 1)
            thing->setFilter(make<Glow>(WHITE, 1, 4, 4));
        if (i % 6 == 2)
            thing->setMask(make<Quad>(9, 12));
        if (i % 6 == 3)
            thing->setClip(Rect{2, 2, 10, 9});
        if (i % 6 == 4)
            thing->add(make<TextField>(30, 16, "a" + std::to_string(i), "", 12, WHITE));
        things.push_back(thing);
    }
    for (int frame = 0; frame < 200; ++frame) {
        const Ref<Sprite>& thing = things[static_cast<size_t>(eng::random() * 24)];
        switch (frame % 8) {
        case 0: thing->setRotation(eng::random() * 6); break;
        case 1: thing->setAlpha(eng::random()); break;
        case 2: thing->setVisible(!thing->visible()); break;
        case 3: thing->setBlend(eng::random() < 0.5 ? Blend::Add : Blend::Inherit); break;
        case 4: stage().add(thing); break;
        case 5: thing->setScale(0.5 + eng::random()); break;
        case 6: texture->uploadPart(Bitmap(2, 2, 0xFF00FF00u + frame), frame % 14, 3); break;
        default: thing->setPosition(eng::random() * 200, eng::random() * 200);
        }
        const Bitmap parts = stage().capture();
        ASSERT_LE(farthestApart(parts, drawnAfresh()), ROUNDING) << "frame " << frame;
    }
}

} // namespace
