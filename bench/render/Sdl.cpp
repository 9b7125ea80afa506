// SDL's own renderer: "sdl-copy" calls SDL_RenderCopyExF per picture, "sdl-geometry" gathers quads for
// SDL_RenderGeometry.
#include "Scene.h"
#include <SDL.h>
#include <SDL_ttf.h>

static SDL_Color colour(uint32_t c) {
    return {Uint8(c), Uint8(c >> 8), Uint8(c >> 16), Uint8(c >> 24)};
}

struct Item { // what an SDL user writes for a display tree
    float x, y, angle, scale;
    Rect src;
    std::vector<Item*> children;
};

int main(int argc, char** argv) {
    expectArguments(argc);
    bool geometry = std::string_view(argv[1]) == "sdl-geometry";
    Scene scene(std::atoi(argv[2]));
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, screenW, screenH, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer)
        return std::puts(SDL_GetError()), 1;
    auto finish = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"));
    SDL_Texture* atlas = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, atlasW, atlasH);
    SDL_UpdateTexture(atlas, nullptr, scene.atlas.data(), atlasW * 4);
    scene.atlas = {};
    auto screenBlending =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_COLOR, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    TTF_Init();
    TTF_Font* font = TTF_OpenFont(fontFile(), fontSize * 3 / 4); // points at 96 dpi
    TTF_SetFontSizeDPI(font, fontSize, 72, 72);
    std::vector<SDL_Texture*> texts;
    for (auto& t : scene.texts) {
        SDL_Surface* s = TTF_RenderUTF8_Blended(font, t.string.c_str(), {255, 255, 255, 255});
        texts.push_back(SDL_CreateTextureFromSurface(renderer, s));
        SDL_FreeSurface(s);
    }
    std::vector<Item> items;
    for (auto& n : scene.tree)
        items.push_back({n.x, n.y, n.angle, n.scale, n.src, {}});
    for (size_t i = 1; i < items.size(); ++i)
        items[scene.tree[i].parent].children.push_back(&items[i]);

    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    auto quad = [&](const Point p[4], SDL_Color c, Rect r) {
        int first = vertices.size();
        float x = float(r.x) / atlasW, y = float(r.y) / atlasH, u = float(r.x + r.w) / atlasW,
              v = float(r.y + r.h) / atlasH;
        vertices.insert(vertices.end(), {{{p[0].x, p[0].y}, c, {x, y}},
                                         {{p[1].x, p[1].y}, c, {u, y}},
                                         {{p[2].x, p[2].y}, c, {u, v}},
                                         {{p[3].x, p[3].y}, c, {x, v}}});
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    };
    auto flush = [&](SDL_BlendMode blending) {
        SDL_SetTextureBlendMode(atlas, blending);
        SDL_RenderGeometry(renderer, atlas, vertices.data(), vertices.size(), indices.data(), indices.size());
        vertices.clear(), indices.clear();
    };
    auto put = [&](const Sprite& s) {
        if (geometry) {
            Point p[4];
            corners(s, p), quad(p, colour(s.rgba), s.src);
            return;
        }
        SDL_Rect from{s.src.x, s.src.y, s.src.w, s.src.h};
        SDL_FRect to{s.x - s.w / 2, s.y - s.h / 2, s.w, s.h};
        SDL_Color c = colour(s.rgba);
        SDL_SetTextureColorMod(atlas, c.r, c.g, c.b);
        SDL_SetTextureAlphaMod(atlas, c.a);
        SDL_RenderCopyExF(renderer, atlas, &from, &to, s.angle, nullptr, SDL_FLIP_NONE);
    };
    auto walk = [&](auto& self, const Item& item, float x, float y, float angle, float scale) -> void {
        float a = angle * 0.01745329252f, c = std::cos(a) * scale, n = std::sin(a) * scale;
        x += item.x * c - item.y * n, y += item.x * n + item.y * c;
        angle += item.angle, scale *= item.scale;
        if (item.src.w)
            put({x, y, leafSize * scale, leafSize * scale, angle, ~0u, item.src});
        for (Item* child : item.children)
            self(self, *child, x, y, angle, scale);
    };
    auto draw = [&] {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        for (int i : scene.moved)
            items[i].x = scene.tree[i].x, items[i].angle = scene.tree[i].angle;
        SDL_SetTextureBlendMode(atlas, SDL_BLENDMODE_BLEND);
        for (auto& s : scene.sprites)
            put(s);
        for (size_t i = 0; i < texts.size(); ++i) {
            float x = scene.texts[i].x;
            if (geometry) {
                for (unsigned char c : scene.texts[i].string) {
                    auto& g = scene.font[c];
                    float l = x + g.left, u = scene.texts[i].y - g.top;
                    Point p[] = {{l, u}, {l + g.src.w, u}, {l + g.src.w, u + g.src.h}, {l, u + g.src.h}};
                    quad(p, colour(~0u), g.src), x += g.advance;
                }
                continue;
            }
            int w, h;
            SDL_QueryTexture(texts[i], nullptr, nullptr, &w, &h);
            SDL_FRect to{x, scene.texts[i].y - TTF_FontAscent(font), float(w), float(h)};
            SDL_RenderCopyF(renderer, texts[i], nullptr, &to);
        }
        if (!items.empty())
            walk(walk, items[0], 0, 0, 0, 1);
        if (!vertices.empty())
            flush(SDL_BLENDMODE_BLEND);
        SDL_SetTextureBlendMode(atlas, screenBlending);
        for (auto& s : scene.glows)
            put(s);
        if (!vertices.empty())
            flush(screenBlending);
        SDL_RenderFlush(renderer);
    };
    return measure(argc, argv, scene, draw, finish,
                   [&](void* to) { SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, to, screenW * 4); });
}
