#include "engine/render/detail/Batcher.h"

#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/GpuTexture.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>
#include <limits>

namespace eng {

namespace {

// Mesa's software rasteriser draws upright rectangles twice as fast when the fragment shader does nothing but multiply
// texture and colour. The colour must be declared before the texture's place, or that path draws black.
constexpr const char* VERTEX_SHADER = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 steps;
layout(location = 2) in vec4 bgra;
uniform vec4 place;
uniform vec2 texel;
out vec4 color;
out vec2 uv;
void main() {
    gl_Position = vec4(position * place.xy + place.zw, 0, 1);
    color = bgra.bgra;
    uv = steps * texel;
})";

constexpr const char* FRAGMENT_SHADER = R"(
uniform sampler2D picture;
in vec4 color;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv) * color; })";

/// It also cuts a longer draw at a place that lies inside a quad, and then no longer sees rectangles.
constexpr int SOFTWARE_QUADS_IN_ONE_DRAW = 170;

constexpr int INDICES_OF_QUAD[] = {0, 1, 2, 0, 2, 3};
constexpr int INDICES_PER_QUAD = std::size(INDICES_OF_QUAD);

struct Filtering {
    GLint reducing;
    GLint enlarging;
};
/// In the order of Smoothing.
constexpr Filtering FILTERINGS[] = {
    {GL_NEAREST, GL_NEAREST}, {GL_LINEAR, GL_LINEAR}, {GL_LINEAR_MIPMAP_LINEAR, GL_LINEAR}};

const void* bufferOffset(size_t bytes) {
    return reinterpret_cast<const void*>(bytes);
}

/// Copying is cheaper than blending, and gives the same where nothing shines through: a background, mostly.
Blend cheapestBlend(const Batch& batch, std::span<const Corners> quads) {
    const bool copies = std::ranges::all_of(quads, [&](const Corners& quad) { return batch.hides(quad[0].color); });
    return copies ? Blend::None : batch.blend;
}

bool isTurned(const Corners& quad) {
    return quad[0].y != quad[1].y || quad[0].x != quad[3].x;
}

int whole(double number) {
    return static_cast<int>(std::lrint(number));
}

} // namespace

Batcher::Batcher(bool software)
    : _program(VERTEX_SHADER, FRAGMENT_SHADER), _software(software),
      _quadsInOneDraw(software ? SOFTWARE_QUADS_IN_ONE_DRAW : std::numeric_limits<int>::max()) {
    _program.use();
    _placeUniform = _program.uniform("place");
    _texelUniform = _program.uniform("texel");

    GLuint buffers[2];
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), bufferOffset(offsetof(Vertex, x)));
    glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, false, sizeof(Vertex), bufferOffset(offsetof(Vertex, u)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), bufferOffset(offsetof(Vertex, color)));
    for (GLuint attribute = 0; attribute < 3; ++attribute)
        glEnableVertexAttribArray(attribute);

    glGenSamplers(std::size(_samplers), _samplers);
    for (size_t i = 0; i < std::size(_samplers); ++i) {
        glSamplerParameteri(_samplers[i], GL_TEXTURE_MIN_FILTER, FILTERINGS[i].reducing);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_MAG_FILTER, FILTERINGS[i].enlarging);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glSamplerParameteri(_samplers[i], GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    }
    for (GLuint unit = 0; unit < 2; ++unit)
        glBindSampler(unit, _samplers[static_cast<int>(_smoothing)]);
    glDisable(GL_DITHER);
}

void Batcher::clear(bool opaque) {
    glClearColor(0, 0, 0, opaque);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Batcher::draw(const DrawList& list, const Rect& area, const Viewport& viewport) {
    if (list.empty())
        return;
    const Rect& pixels = viewport.pixels;
    const double down = viewport.topDown ? 1 : -1;
    const Matrix centred = Matrix::translation(-area.center().x, -area.center().y);
    const Matrix toUnit = Matrix{2 / area.width, 0, 0, 2 * down / area.height} * centred;
    const Matrix toPixels =
        Matrix{pixels.width / 2, 0, 0, pixels.height / 2, pixels.center().x, pixels.center().y} * toUnit;

    _program.use();
    glViewport(whole(pixels.x), whole(pixels.y), whole(pixels.width), whole(pixels.height));
    glUniform4f(_placeUniform, static_cast<float>(toUnit.a), static_cast<float>(toUnit.d),
                static_cast<float>(toUnit.tx), static_cast<float>(toUnit.ty));
    upload(list.quads());
    _texture = nullptr;
    // The software rasteriser draws a tile slowly when anything turned is in it, unless what came before is on its way.
    bool wantsFlush = _software && !viewport.part;
    for (const Batch& batch : list.batches()) {
        const std::span<const Corners> quads = list.quadsOf(batch);
        if (wantsFlush && std::ranges::any_of(quads, isTurned)) {
            glFlush();
            wantsFlush = false;
        }
        setTexture(batch);
        setBlend(cheapestBlend(batch, quads));
        setScissor(batch.clip ? cutTo(toPixels.apply(*batch.clip), viewport.part.value_or(pixels)) : viewport.part);
        drawQuads(batch.first, static_cast<int>(quads.size()));
    }
    setScissor(std::nullopt);
}

void Batcher::prepareForPass() {
    setBlend(Blend::None);
    setSmoothing(Smoothing::Bilinear);
}

void Batcher::upload(std::span<const Corners> quads) {
    // Giving the buffer new storage spares the wait for the draws that still read the old one.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(quads.size_bytes()), quads.data(), GL_STREAM_DRAW);
    if (std::ssize(quads) <= _indexedQuads)
        return;
    _indexedQuads = std::max(1024, 2 * static_cast<int>(quads.size()));
    std::vector<GLuint> indices;
    for (int quad = 0; quad < _indexedQuads; ++quad)
        for (const int corner : INDICES_OF_QUAD)
            indices.push_back(4 * quad + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(std::span(indices).size_bytes()), indices.data(),
                 GL_STATIC_DRAW);
}

void Batcher::setTexture(const Batch& batch) {
    if (batch.texture.get() == _texture && batch.smoothing == _smoothing)
        return;
    _texture = batch.texture.get();
    batch.texture->bind(batch.smoothing == Smoothing::Trilinear);
    setSmoothing(batch.smoothing);
    const Point texel{1.0 / (TEXEL_STEPS * batch.surface->width()), 1.0 / (TEXEL_STEPS * batch.surface->height())};
    if (std::exchange(_texel, texel) != texel)
        glUniform2f(_texelUniform, static_cast<float>(texel.x), static_cast<float>(texel.y));
}

void Batcher::setSmoothing(Smoothing smoothing) {
    if (std::exchange(_smoothing, smoothing) != smoothing)
        glBindSampler(0, _samplers[static_cast<int>(smoothing)]);
}

void Batcher::setBlend(Blend blend) {
    const Blend before = std::exchange(_blend, blend);
    if (blend == before)
        return;
    if (blend == Blend::None)
        return glDisable(GL_BLEND);
    if (before == Blend::None)
        glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, blend == Blend::Add      ? GL_ONE
                        : blend == Blend::Screen ? GL_ONE_MINUS_SRC_COLOR
                                                 : GL_ONE_MINUS_SRC_ALPHA);
}

void Batcher::setScissor(const std::optional<Rect>& pixels) {
    if (std::exchange(_scissored, pixels.has_value()) != pixels.has_value())
        pixels ? glEnable(GL_SCISSOR_TEST) : glDisable(GL_SCISSOR_TEST);
    if (pixels)
        glScissor(whole(pixels->x), whole(pixels->y), whole(pixels->right()) - whole(pixels->x),
                  whole(pixels->bottom()) - whole(pixels->y));
}

void Batcher::drawQuads(int first, int count) const {
    while (count > 0) {
        const int quads = std::min(count, _quadsInOneDraw);
        glDrawElements(GL_TRIANGLES, quads * INDICES_PER_QUAD, GL_UNSIGNED_INT,
                       bufferOffset(sizeof(GLuint) * INDICES_PER_QUAD * first));
        first += quads;
        count -= quads;
    }
}

} // namespace eng
