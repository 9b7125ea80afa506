// The engine, used as a game uses it: one display object for each picture, text and node, moved through its setters.
#include "Scene.h"

#include "engine/display/Image.h"
#include "engine/display/Stage.h"
#include "engine/render/Screen.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextField.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"

namespace {

constexpr double RADIANS_PER_DEGREE = eng::PI / 180;

uint32_t swapRedAndBlue(uint32_t pixel) {
    return (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
}

eng::Ref<eng::Texture> takeAtlas(Scene& scene) {
    eng::Bitmap bitmap(atlasW, atlasH);
    std::transform(scene.atlas.begin(), scene.atlas.end(), bitmap.editPixels().begin(),
                   [](uint32_t pixel) { return eng::premultiply(swapRedAndBlue(pixel)); });
    scene.atlas = std::vector<uint32_t>();
    return eng::make<eng::Texture>(bitmap);
}

std::string describeFont(const Scene& scene) {
    const auto attribute = [](const char* name, double value) {
        return std::string(" ") + name + "='" + std::to_string(value) + "'";
    };
    std::string xml = "<font" + attribute("size", fontSize) + attribute("line", 2 * fontSize) +
                      attribute("base", fontSize) + "><pages><page file='atlas'/></pages>";
    for (int code = 32; code < 127; ++code) {
        const Glyph& glyph = scene.font[code];
        xml += "<glyph" + attribute("code", code) + attribute("x", glyph.src.x) + attribute("y", glyph.src.y) +
               attribute("w", glyph.src.w) + attribute("h", glyph.src.h) + attribute("dx", glyph.left) +
               attribute("dy", fontSize - glyph.top) + attribute("step", glyph.advance) + "/>";
    }
    return xml + "</font>";
}

/// The scene as a display tree on the stage.
class Display {
public:
    explicit Display(Scene& scene) : _scene(scene), _atlas(takeAtlas(scene)) {
        for (const Sprite& sprite : scene.sprites)
            _sprites.push_back(addImage(eng::stage(), sprite));
        if (!scene.texts.empty())
            _sprites[0]->setBlend(eng::Blend::None); // the level's background
        addTexts();
        const auto glows = eng::make<eng::Sprite>();
        glows->setBlend(eng::Blend::Screen);
        eng::stage().add(glows);
        for (const Sprite& glow : scene.glows)
            _glows.push_back(addImage(*glows, glow));
        for (const Node& node : scene.tree)
            addNode(node);
    }

    void follow() {
        for (size_t i = _scene.still; i < _sprites.size(); ++i)
            place(*_sprites[i], _scene.sprites[i]);
        for (size_t i = 0; i < _glows.size(); ++i)
            _glows[i]->setY(_scene.glows[i].y);
        for (size_t i = 0; i < _texts.size(); ++i)
            _texts[i]->setY(_scene.texts[i].y - fontSize);
        for (const int i : _scene.moved)
            place(*_nodes[i], _scene.tree[i]);
    }

private:
    template <class Thing>
    static void place(eng::DisplayObject& object, const Thing& thing) {
        object.setPosition(thing.x, thing.y);
        object.setRotation(thing.angle * RADIANS_PER_DEGREE);
    }

    eng::Ref<eng::Image> makeImage(Rect source, double width, double height) const {
        const auto image =
            eng::make<eng::Image>(_atlas->region({1.0 * source.x, 1.0 * source.y, 1.0 * source.w, 1.0 * source.h}));
        image->centerPivot();
        image->setWidth(width);
        image->setHeight(height);
        return image;
    }

    eng::Image* addImage(eng::Sprite& parent, const Sprite& sprite) const {
        const auto image = makeImage(sprite.src, sprite.w, sprite.h);
        image->setAlpha((sprite.rgba >> 24) / 255.0);
        place(*image, sprite);
        parent.add(image);
        return image;
    }

    void addTexts() {
        eng::fonts().addBitmap("scene", _atlas, describeFont(_scene));
        for (const Text& text : _scene.texts) {
            const auto field = eng::make<eng::TextField>(400, 2 * fontSize, text.string, "scene", fontSize, eng::WHITE);
            field->setHAlign("left");
            field->setVAlign("top");
            field->setX(text.x);
            eng::stage().add(field);
            _texts.push_back(field);
        }
    }

    void addNode(const Node& node) {
        eng::Ref<eng::DisplayObject> object = eng::make<eng::Sprite>();
        if (node.src.w)
            object = makeImage(node.src, leafSize, leafSize);
        object->setScale(object->scale() * node.scale);
        place(*object, node);
        (node.parent < 0 ? &eng::stage() : _nodes[node.parent]->asSprite())->add(object);
        _nodes.push_back(object);
    }

    const Scene& _scene;
    eng::Ref<eng::Texture> _atlas;
    std::vector<eng::DisplayObject*> _sprites, _glows, _texts, _nodes;
};

void readPicture(void* rgba) {
    const eng::Bitmap picture = eng::stage().capture();
    auto* to = static_cast<uint32_t*>(rgba);
    for (int row = screenH - 1; row >= 0; --row) // the others read from the bottom up
        for (const eng::Argb pixel : picture.pixels().subspan(row * screenW, screenW))
            *to++ = swapRedAndBlue(pixel);
}

} // namespace

int main(int argc, char** argv) {
    expectArguments(argc);
    Scene scene(std::atoi(argv[2]));
    const eng::Run run({.backend = eng::Backend::Offscreen, .stageW = screenW, .stageH = screenH});
    eng::engine().start();
    Display display(scene);
    const auto draw = [&] {
        display.follow();
        eng::screen().drawFrame();
        eng::screen().flush();
    };
    return measure(
        argc, argv, scene, draw, [] { eng::screen().finish(); }, readPicture);
}
