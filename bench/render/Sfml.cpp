// SFML: "sfml-sprites" draws sf::Sprite and sf::Text one by one, "sfml-array" fills one sf::VertexArray.
#include "Scene.h"
#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>
#include <memory>

static const sf::BlendMode screenBlending(sf::BlendMode::One, sf::BlendMode::OneMinusSrcColor);
static sf::Color colour(uint32_t c) {
    return sf::Color(c, c >> 8, c >> 16, c >> 24);
}
static sf::IntRect rect(Rect r) {
    return {r.x, r.y, r.w, r.h};
}

struct Entity : sf::Drawable, sf::Transformable { // the tree from SFML's own documentation
    sf::Sprite sprite;
    std::vector<std::unique_ptr<Entity>> children;
    void draw(sf::RenderTarget& target, sf::RenderStates states) const override {
        states.transform *= getTransform();
        if (sprite.getTexture())
            target.draw(sprite, states);
        for (auto& child : children)
            target.draw(*child, states);
    }
};

static void quad(sf::VertexArray& to, const Point p[4], sf::Color c, Rect r) {
    float x = r.x, y = r.y, u = x + r.w, v = y + r.h;
    to.append({{p[0].x, p[0].y}, c, {x, y}});
    to.append({{p[1].x, p[1].y}, c, {u, y}});
    to.append({{p[2].x, p[2].y}, c, {u, v}});
    to.append({{p[3].x, p[3].y}, c, {x, v}});
}

static void addTree(sf::VertexArray& to, const Entity& e, const sf::Transform& above) {
    sf::Transform t = above * e.getTransform();
    if (e.sprite.getTexture()) {
        constexpr float h = leafSize / 2;
        sf::Vector2f a = t.transformPoint(-h, -h), b = t.transformPoint(h, -h), c = t.transformPoint(h, h),
                     d = t.transformPoint(-h, h);
        auto r = e.sprite.getTextureRect();
        Point p[] = {{a.x, a.y}, {b.x, b.y}, {c.x, c.y}, {d.x, d.y}};
        quad(to, p, e.sprite.getColor(), {int16_t(r.left), int16_t(r.top), int16_t(r.width), int16_t(r.height)});
    }
    for (auto& child : e.children)
        addTree(to, *child, t);
}

int main(int argc, char** argv) {
    expectArguments(argc);
    bool array = std::string_view(argv[1]) == "sfml-array";
    Scene scene(std::atoi(argv[2]));
    sf::RenderWindow window(sf::VideoMode(screenW, screenH), "", sf::Style::None);
    sf::Texture atlas;
    atlas.create(atlasW, atlasH);
    atlas.setSmooth(true);
    atlas.update(reinterpret_cast<const sf::Uint8*>(scene.atlas.data()));
    scene.atlas = {};
    sf::Font font;
    font.loadFromFile(fontFile());

    auto sprite = [&](Rect src, float w, float h) {
        sf::Sprite s(atlas, rect(src));
        s.setOrigin(src.w / 2.f, src.h / 2.f);
        s.setScale(w / src.w, h / src.h);
        return s;
    };
    std::vector<sf::Sprite> sprites, glows;
    for (auto& s : scene.sprites)
        sprites.push_back(sprite(s.src, s.w, s.h));
    for (auto& s : scene.glows)
        glows.push_back(sprite(s.src, s.w, s.h));
    std::vector<sf::Text> texts;
    for (auto& t : scene.texts)
        texts.emplace_back(t.string, font, fontSize);
    std::vector<Entity*> entities;
    std::unique_ptr<Entity> root;
    for (auto& n : scene.tree) {
        auto e = std::make_unique<Entity>();
        entities.push_back(e.get());
        e->setPosition(n.x, n.y), e->setRotation(n.angle), e->setScale(n.scale, n.scale);
        if (n.src.w)
            e->sprite = sprite(n.src, leafSize, leafSize);
        (n.parent < 0 ? root : entities[n.parent]->children.emplace_back()) = std::move(e);
    }

    auto drawAll = [&](std::vector<sf::Sprite>& to, const std::vector<Sprite>& from, sf::BlendMode blending) {
        for (size_t i = 0; i < to.size(); ++i) {
            to[i].setPosition(from[i].x, from[i].y);
            to[i].setRotation(from[i].angle);
            to[i].setColor(colour(from[i].rgba));
            window.draw(to[i], blending);
        }
    };
    sf::VertexArray vertices(sf::Quads);
    auto addAll = [&](const std::vector<Sprite>& from) {
        Point p[4];
        for (auto& s : from)
            corners(s, p), quad(vertices, p, colour(s.rgba), s.src);
    };
    auto flush = [&](sf::BlendMode blending) {
        sf::RenderStates states(&atlas);
        states.blendMode = blending;
        window.draw(vertices, states);
        vertices.clear();
    };
    auto draw = [&] {
        window.clear();
        for (int i : scene.moved)
            entities[i]->setPosition(scene.tree[i].x, scene.tree[i].y), entities[i]->setRotation(scene.tree[i].angle);
        if (!array) {
            drawAll(sprites, scene.sprites, sf::BlendAlpha);
            for (size_t i = 0; i < texts.size(); ++i)
                texts[i].setPosition(scene.texts[i].x, scene.texts[i].y - fontSize), window.draw(texts[i]);
            drawAll(glows, scene.glows, screenBlending);
            if (root)
                window.draw(*root);
            return;
        }
        addAll(scene.sprites);
        for (auto& t : scene.texts) {
            float x = t.x;
            for (unsigned char c : t.string) {
                auto& g = scene.font[c];
                float l = x + g.left, u = t.y - g.top;
                Point p[] = {{l, u}, {l + g.src.w, u}, {l + g.src.w, u + g.src.h}, {l, u + g.src.h}};
                quad(vertices, p, sf::Color::White, g.src), x += g.advance;
            }
        }
        if (root)
            addTree(vertices, *root, {});
        if (vertices.getVertexCount())
            flush(sf::BlendAlpha);
        addAll(scene.glows);
        if (vertices.getVertexCount())
            flush(screenBlending);
    };
    return measure(argc, argv, scene, draw, glFinish,
                   [](void* to) { glReadPixels(0, 0, screenW, screenH, GL_RGBA, GL_UNSIGNED_BYTE, to); });
}
