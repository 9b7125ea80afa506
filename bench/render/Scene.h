// What every renderer here shares: the atlas, the moving workloads and the clock.
#pragma once
#include <ft2build.h>
#include FT_FREETYPE_H
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <random>
#include <string>
#include <string_view>
#include <time.h>
#include <vector>

constexpr int screenW = 1080, screenH = 1920;
constexpr int atlasW = 2048 + screenW, atlasH = 2048; // the background lies right of the small pictures
constexpr int fontSize = 36;

inline const char* fontFile() {
    return std::getenv("BENCH_FONT");
}
unsigned drawCalls(); // since the start of the process; see DrawCounter.cpp

struct Rect {
    int16_t x, y, w, h;
};
struct Glyph {
    Rect src;
    float left, top, advance;
};
struct Sprite {
    float x, y, w, h, angle;
    uint32_t rgba;
    Rect src;
}; // x, y: its centre; angle in degrees
struct Text {
    float x, y;
    std::string string;
}; // x, y: where its baseline starts
struct Node {
    int parent;
    float x, y, angle, scale;
    Rect src;
}; // src.w == 0: a container
struct Point {
    float x, y;
};

// The corners of a turned sprite, in the order top left, top right, bottom right, bottom left.
inline void corners(const Sprite& s, Point out[4]) {
    float a = s.angle * 0.01745329252f, c = std::cos(a) * 0.5f, n = std::sin(a) * 0.5f;
    float wx = s.w * c, wy = s.w * n, hx = -s.h * n, hy = s.h * c;
    out[0] = {s.x - wx - hx, s.y - wy - hy};
    out[1] = {s.x + wx - hx, s.y + wy - hy};
    out[2] = {s.x + wx + hx, s.y + wy + hy};
    out[3] = {s.x - wx + hx, s.y - wy + hy};
}

class Scene {
public:
    std::vector<uint32_t> atlas = std::vector<uint32_t>(atlasW * atlasH); // freed by the renderer after upload
    std::vector<Glyph> font = std::vector<Glyph>(128);
    std::vector<Sprite> sprites, glows; // drawn in the order sprites, texts, glows; glows with screen blending
    std::vector<Text> texts;
    std::vector<Node> tree; // in drawing order, parents before their children
    size_t still = 0;       // so many sprites at the front never move
    std::vector<int> moved; // the nodes that step() has changed

    explicit Scene(int workload) {
        paintAtlas();
        if (workload == 1)
            manySprites();
        if (workload == 2)
            levelFrame();
        if (workload == 3)
            displayTree();
        start = sprites, startGlows = glows, startTexts = texts;
    }

    void step(int frame) {
        float t = frame / 60.f;
        for (size_t i = still; i < sprites.size(); ++i) {
            float phase = t * (1 + i % 7) + i;
            sprites[i].x = start[i].x + 9 * std::sin(phase);
            sprites[i].y = start[i].y + 9 * std::cos(phase);
            sprites[i].angle = start[i].angle + spin * std::sin(phase);
        }
        for (size_t i = 0; i < glows.size(); ++i)
            glows[i].y = startGlows[i].y - 3 * ((frame + i * 7) % 60);
        for (size_t i = 0; i < texts.size(); ++i)
            texts[i].y = startTexts[i].y + (frame + i) % 12;
        moved.clear();
        for (size_t i = 1; i < tree.size(); ++i)
            if (group[i] == frame % 20)
                moved.push_back(i), tree[i].angle += 3, tree[i].x += frame / 20 % 2 ? 1 : -1;
    }

private:
    std::mt19937 random{1};
    std::vector<Sprite> start, startGlows;
    std::vector<Text> startTexts;
    std::vector<int> group;
    float spin = 180;
    Rect background, cell, glow, dots[64], pieces[6][2], hud[8];
    int shelfX = 0, shelfY = 0, shelfH = 0;

    float between(float low, float high) { return low + (high - low) * (random() >> 8) / 16777216.f; }

    template <class Pixel>
    Rect paint(int x, int y, int w, int h, Pixel pixel) {
        for (int j = 0; j < h; ++j)
            for (int i = 0; i < w; ++i)
                atlas[(y + j) * atlasW + x + i] = pixel(i, j);
        return {int16_t(x), int16_t(y), int16_t(w), int16_t(h)};
    }
    template <class Pixel>
    Rect add(int w, int h, Pixel pixel) { // a new small picture, 2 px from its neighbours
        if (shelfX + w > 2046)
            shelfX = 0, shelfY += shelfH, shelfH = 0;
        Rect r = paint(shelfX, shelfY, w, h, pixel);
        shelfX += w + 2, shelfH = std::max(shelfH, h + 2);
        return r;
    }
    Rect disc(int w, int h, uint32_t rgb, float radius) { // a filled ellipse with a soft edge
        return add(w, h, [=](int i, int j) {
            float d = std::hypot((i + .5f) / w - .5f, (j + .5f) / h - .5f) * 2;
            return rgb | uint32_t(std::clamp((radius - d) * 20, 0.f, 1.f) * 255) << 24;
        });
    }
    void paintAtlas() {
        background = paint(2048, 0, screenW, screenH,
                           [](int x, int y) { return 0xff000000u | (x / 9 & 127) << 8 | (y / 16 & 127) << 16 | 40; });
        cell = add(120, 120, [](int x, int y) { return x < 3 || y < 3 ? 0xc0ffffffu : 0x60402010u; });
        for (int c = 0; c < 6; ++c)
            for (int layer = 0; layer < 2; ++layer)
                pieces[c][layer] = disc(142, 142, 0x3060a0 * (c + 1) & 0xffffff, layer ? 0.6 : 0.95);
        for (int i = 0; i < 8; ++i)
            hud[i] = disc(60 + 25 * i, 60 + 12 * i, 0x2090f0 * (i + 1) & 0xffffff, 1);
        for (auto& dot : dots)
            dot = add(8, 8, [c = uint32_t(random())](int, int) { return c | 0xff000000u; });
        glow = add(32, 32, [](int x, int y) {
            uint32_t v = 160 * std::max(0.f, 1 - std::hypot(x - 15.5f, y - 15.5f) / 15);
            return 0xff000000u | v << 16 | v << 8 | v;
        });
        FT_Library library;
        FT_Face face;
        if (FT_Init_FreeType(&library) || !fontFile() || FT_New_Face(library, fontFile(), 0, &face))
            std::puts("no font"), std::exit(1);
        FT_Set_Pixel_Sizes(face, 0, fontSize);
        for (int c = 32; c < 127; ++c) {
            FT_Load_Char(face, c, FT_LOAD_RENDER);
            auto& bits = face->glyph->bitmap;
            Rect src = add(bits.width, bits.rows,
                           [&](int x, int y) { return 0xffffffu | bits.buffer[y * bits.pitch + x] << 24; });
            font[c] = {src, float(face->glyph->bitmap_left), float(face->glyph->bitmap_top),
                       face->glyph->advance.x / 64.f};
        }
        FT_Done_FreeType(library);
    }

    void manySprites() {
        for (int i = 0; i < 10000; ++i)
            sprites.push_back({between(20, screenW - 20), between(20, screenH - 20), 8, 8, between(0, 360),
                               0x00ffffffu | (80 + i % 150) << 24, dots[i % 64]});
    }
    void levelFrame() {
        sprites.push_back({screenW / 2.f, screenH / 2.f, screenW, screenH, 0, ~0u, background});
        for (int i = 0; i < 81; ++i)
            sprites.push_back({60.f + i % 9 * 120, 480.f + i / 9 * 120, 120, 120, 0, ~0u, cell});
        still = sprites.size(), spin = 0;
        for (int i = 0; i < 81; ++i)
            for (auto& layer : pieces[random() % 6])
                sprites.push_back({60.f + i % 9 * 120, 480.f + i / 9 * 120, 142, 142, 0, ~0u, layer});
        for (int i = 0; i < 40; ++i) {
            Rect r = hud[i % 8];
            sprites.push_back({100.f + i % 8 * 125, i < 24 ? 80.f + i / 8 * 120 : 1640.f + (i - 24) / 8 * 140,
                               float(r.w), float(r.h), 0, ~0u, r});
        }
        for (int i = 0; i < 30; ++i)
            texts.push_back({40.f + i % 5 * 205, i < 15 ? 90.f + i / 5 * 120 : 1600.f + i / 5 % 3 * 110,
                             "Moves " + std::to_string(i * 37)});
        for (int i = 0; i < 200; ++i)
            glows.push_back({between(60, screenW - 60), between(600, 1500), 32, 32, 0, ~0u, glow});
    }
    void displayTree() {
        grow(-1, 0);
        for (size_t i = 0; i < tree.size(); ++i)
            group.push_back(i % 20);
        std::shuffle(group.begin(), group.end(), random);
    }
    void grow(int parent, int depth) { // 3,000 nodes below the root; the 2,080 leaves are pictures
        constexpr int children[] = {10, 13, 2, 2, 4, 0};
        constexpr float spread[] = {0, 400, 130, 60, 40, 30};
        int self = tree.size();
        float s = spread[depth];
        tree.push_back({parent,
                        between(-s, s),
                        between(-s, s) * (depth == 1 ? 1.8f : 1),
                        depth ? between(-20, 20) : 0,
                        depth ? between(.9, 1.1) : 1,
                        {}});
        if (depth == 0)
            tree[0].x = screenW / 2, tree[0].y = screenH / 2;
        if (depth == 5)
            tree[self].src = {dots[self % 64].x, dots[self % 64].y, 8, 8};
        for (int i = 0; i < children[depth]; ++i)
            grow(self, depth + 1);
    }
};

constexpr float leafSize = 24; // on screen, before the scales above it

inline double seconds(clockid_t clock) {
    timespec t;
    clock_gettime(clock, &t);
    return t.tv_sec + t.tv_nsec * 1e-9;
}

// Ends a program that was not called as run.sh does.
inline void expectArguments(int count) {
    if (count > 2)
        return;
    std::puts("Usage: render_... RENDERER WORKLOAD [PICTURE]; run.sh calls them all");
    std::exit(0);
}

// Times 200 frames of draw() and finish(), prints one line for run.sh; saves the last picture if asked to.
template <class Draw, class Finish, class Read>
int measure(int argc, char** argv, Scene& scene, Draw draw, Finish finish, Read read) {
    constexpr int warmUp = 40, frames = 200;
    double cpu = 0, whole = 0, allThreads = 0;
    unsigned calls = 0;
    for (int f = 0; f < warmUp + frames; ++f) {
        if (f == warmUp)
            cpu = whole = allThreads = 0, calls = drawCalls();
        scene.step(f);
        double process = seconds(CLOCK_PROCESS_CPUTIME_ID);
        double wall = seconds(CLOCK_MONOTONIC), own = seconds(CLOCK_THREAD_CPUTIME_ID);
        draw();
        cpu += seconds(CLOCK_THREAD_CPUTIME_ID) - own;
        finish();
        whole += seconds(CLOCK_MONOTONIC) - wall;
        allThreads += seconds(CLOCK_PROCESS_CPUTIME_ID) - process;
    }
    calls = drawCalls() - calls;
    std::string word;
    long peak = 0;
    for (std::ifstream status("/proc/self/status"); status >> word;)
        if (word == "VmHWM:")
            status >> peak;
    std::printf("%s %s %.1f %.1f %.1f %u %.1f\n", argv[1], argv[2], cpu / frames * 1e6, whole / frames * 1e6,
                allThreads / frames * 1e6, calls / frames, peak / 1024.);
    if (argc > 3) {
        std::vector<uint8_t> rgba(screenW * screenH * 4);
        read(rgba.data());
        std::ofstream(argv[3], std::ios::binary).write(reinterpret_cast<char*>(rgba.data()), rgba.size());
    }
    return 0;
}
