// The limit: one atlas, one dynamic vertex buffer, one draw call per blending.
// "limit-rects" is the limit on llvmpipe, for sprites that are not turned. Mesa 22.3 has a fast path for them, which
// wants a window without depth buffer, a highp sampler, a BGRA atlas, no vertex outside the window and at most 170
// quads a call.
#include "Scene.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>
#include <SDL.h>
#include <bit>

struct Vertex {
    float x, y;
    uint16_t u, v;
    uint32_t rgba;
}; // u, v: in 1/16 pixel of the atlas
struct Matrix {
    float a, b, x, y;
}; // turns and scales by (a, b), then moves by (x, y)

static const char* vertexShader = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 pixel;
layout(location = 2) in vec4 tint;
uniform vec4 size;  // half the screen, the atlas
out vec4 colour;
out vec2 uv;
void main() {
    gl_Position = vec4((position / size.xy - 1.0) * vec2(1, -1), 0, 1);
    uv = pixel / size.zw;
    colour = tint;
})";
static const char* fragmentShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D atlas;  // the default, lowp, makes llvmpipe convert to half floats and back
in vec4 colour;  // before uv: else Mesa packs the two into one, and its fast path draws black
in vec2 uv;
out vec4 result;
void main() { result = texture(atlas, uv) * colour; })";

static Vertex* quad(Vertex* v, const Point p[4], Rect r, uint32_t rgba) {
    uint16_t x = r.x * 16, y = r.y * 16, x1 = x + r.w * 16, y1 = y + r.h * 16;
    v[0] = {p[0].x, p[0].y, x, y, rgba};
    v[1] = {p[1].x, p[1].y, x1, y, rgba};
    v[2] = {p[2].x, p[2].y, x1, y1, rgba};
    v[3] = {p[3].x, p[3].y, x, y1, rgba};
    return v + 4;
}

// Sine and cosine of many angles, written so that the compiler makes vector code of it.
static void turn(const float* degrees, float* sine, float* cosine, int n) {
    for (int i = 0; i < n; ++i) {
        float k = degrees[i] * (1 / 90.f) + 12582912.f; // the nearest quarter turn, left in the low bits
        uint32_t quarter = std::bit_cast<uint32_t>(k), odd = -(quarter & 1);
        float r = (degrees[i] - (k - 12582912.f) * 90) * 0.01745329252f, z = r * r;
        uint32_t s = std::bit_cast<uint32_t>(r * (1 + z * (-1 / 6.f + z * (1 / 120.f - z / 5040.f))));
        uint32_t c = std::bit_cast<uint32_t>(1 + z * (-.5f + z * (1 / 24.f + z * (-1 / 720.f + z / 40320.f))));
        sine[i] = std::bit_cast<float>(((c & odd) | (s & ~odd)) ^ (quarter & 2) << 30);
        cosine[i] = std::bit_cast<float>(((s & odd) | (c & ~odd)) ^ ((quarter + 1) & 2) << 30);
    }
}

static Vertex* quads(Vertex* v, const std::vector<Sprite>& sprites) {
    constexpr int block = 64;
    float angle[block], sine[block], cosine[block];
    for (size_t first = 0; first < sprites.size(); first += block) {
        int n = std::min<size_t>(block, sprites.size() - first);
        for (int i = 0; i < n; ++i)
            angle[i] = sprites[first + i].angle;
        turn(angle, sine, cosine, n);
        for (int i = 0; i < n; ++i) {
            const Sprite& s = sprites[first + i];
            float w = s.w / 2, h = s.h / 2, wx = w * cosine[i], wy = w * sine[i], hx = -h * sine[i], hy = h * cosine[i];
            Point p[] = {{s.x - wx - hx, s.y - wy - hy},
                         {s.x + wx - hx, s.y + wy - hy},
                         {s.x + wx + hx, s.y + wy + hy},
                         {s.x - wx + hx, s.y - wy + hy}};
            v = quad(v, p, s.src, s.rgba);
        }
    }
    return v;
}

static void trim(Vertex* v) { // an unturned quad to the screen
    Vertex a = v[0], b = v[2];
    if (a.x >= 0 && a.y >= 0 && b.x <= screenW && b.y <= screenH)
        return;
    float du = (b.u - a.u) / (b.x - a.x), dv = (b.v - a.v) / (b.y - a.y);
    float l = std::clamp<float>(a.x, 0, screenW), r = std::clamp<float>(b.x, 0, screenW);
    float t = std::clamp<float>(a.y, 0, screenH), d = std::clamp<float>(b.y, 0, screenH);
    uint16_t u0 = a.u + (l - a.x) * du, u1 = b.u - (b.x - r) * du, v0 = a.v + (t - a.y) * dv, v1 = b.v - (b.y - d) * dv;
    v[0] = {l, t, u0, v0, a.rgba}, v[1] = {r, t, u1, v0, a.rgba}, v[2] = {r, d, u1, v1, a.rgba},
    v[3] = {l, d, u0, v1, a.rgba};
}

int main(int argc, char** argv) {
    expectArguments(argc);
    constexpr int maxQuads = 16384;
    bool rects = std::string_view(argv[1]) == "limit-rects";
    Scene scene(std::atoi(argv[2]));
    SDL_Init(SDL_INIT_VIDEO);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_Window* window = SDL_CreateWindow("", 0, 0, screenW, screenH, SDL_WINDOW_OPENGL);
    if (!SDL_GL_CreateContext(window))
        return std::puts(SDL_GetError()), 1;

    GLuint program = glCreateProgram();
    for (auto [type, source] : {std::pair{GL_VERTEX_SHADER, vertexShader}, {GL_FRAGMENT_SHADER, fragmentShader}}) {
        GLuint shader = glCreateShader(type);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    glLinkProgram(program);
    glUseProgram(program);
    glUniform4f(glGetUniformLocation(program, "size"), screenW / 2.f, screenH / 2.f, atlasW * 16, atlasH * 16);

    GLuint name;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    if (rects)
        for (auto& c : scene.atlas)
            c = (c & 0xff00ff00u) | (c & 0xff) << 16 | (c >> 16 & 0xff);
    GLenum format = rects ? GL_BGRA_EXT : GL_RGBA;
    glTexImage2D(GL_TEXTURE_2D, 0, format, atlasW, atlasH, 0, format, GL_UNSIGNED_BYTE, scene.atlas.data());
    scene.atlas = {};

    std::vector<uint16_t> indices;
    for (int i = 0; i < maxQuads; ++i)
        for (int corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(i * 4 + corner);
    GLuint buffers[2];
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size() * 2, indices.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), nullptr);
    glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, false, sizeof(Vertex), reinterpret_cast<void*>(8));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), reinterpret_cast<void*>(12));
    for (int i = 0; i < 3; ++i)
        glEnableVertexAttribArray(i);
    glEnable(GL_BLEND);
    glClearColor(0, 0, 0, 1);

    std::vector<Vertex> vertices(maxQuads * 4);
    std::vector<Matrix> local(scene.tree.size()), world = local;
    std::vector<char> dirty(scene.tree.size(), true);
    std::vector<int> picture; // the number of each node's quad, or -1
    int pictures = 0;
    for (auto& n : scene.tree)
        picture.push_back(n.src.w ? pictures++ : -1);

    auto place = [&](int i) {
        auto& n = scene.tree[i];
        float r = n.angle * 0.01745329252f;
        local[i] = {std::cos(r) * n.scale, std::sin(r) * n.scale, n.x, n.y};
        dirty[i] = true;
    };
    for (size_t i = 0; i < local.size(); ++i)
        place(i);

    auto updateTree = [&] { // only what moved, and what hangs below it
        for (int i : scene.moved)
            place(i);
        for (size_t i = 0; i < world.size(); ++i) {
            int parent = std::max(scene.tree[i].parent, 0);
            if (!(dirty[i] |= dirty[parent]))
                continue;
            Matrix l = local[i], above = i ? world[parent] : Matrix{1, 0, 0, 0};
            Matrix m = world[i] = {above.a * l.a - above.b * l.b, above.b * l.a + above.a * l.b,
                                   above.a * l.x - above.b * l.y + above.x, above.b * l.x + above.a * l.y + above.y};
            if (picture[i] < 0)
                continue;
            float a = m.a * leafSize / 2, b = m.b * leafSize / 2;
            Point p[] = {{m.x - a + b, m.y - b - a},
                         {m.x + a + b, m.y + b - a},
                         {m.x + a - b, m.y + b + a},
                         {m.x - a - b, m.y - b + a}};
            quad(&vertices[picture[i] * 4], p, scene.tree[i].src, ~0u);
        }
        std::fill(dirty.begin(), dirty.end(), false);
    };
    auto drawRange = [&](int first, int end) {
        int most = rects ? 170 : maxQuads;
        for (; first < end; first += most)
            glDrawElements(GL_TRIANGLES, std::min(most, end - first) * 6, GL_UNSIGNED_SHORT,
                           reinterpret_cast<void*>(first * 12l));
    };
    auto draw = [&] {
        glClear(GL_COLOR_BUFFER_BIT);
        if (pictures)
            updateTree();
        Vertex* end = &vertices[pictures * 4];
        end = quads(end, scene.sprites);
        for (auto& t : scene.texts) {
            float x = t.x;
            for (unsigned char c : t.string) {
                auto& g = scene.font[c];
                float l = x + g.left, u = t.y - g.top, r = l + g.src.w, d = u + g.src.h;
                Point corner[] = {{l, u}, {r, u}, {r, d}, {l, d}};
                end = quad(end, corner, g.src, ~0u), x += g.advance;
            }
        }
        int normal = (end - vertices.data()) / 4;
        end = quads(end, scene.glows);
        int all = (end - vertices.data()) / 4;
        if (!all)
            return;
        if (rects)
            for (int i = 0; i < all; ++i)
                trim(&vertices[i * 4]);
        glBufferData(GL_ARRAY_BUFFER, all * 4 * sizeof(Vertex), vertices.data(),
                     GL_STREAM_DRAW); // orphans the last frame's
        glBlendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
        int opaque = rects; // the background alone
        glDisable(GL_BLEND), drawRange(0, opaque), glEnable(GL_BLEND);
        drawRange(opaque, normal);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
        drawRange(normal, all);
    };
    return measure(argc, argv, scene, draw, glFinish,
                   [](void* to) { glReadPixels(0, 0, screenW, screenH, GL_RGBA, GL_UNSIGNED_BYTE, to); });
}
