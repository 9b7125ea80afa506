#include "engine/render/detail/Effects.h"

#include "engine/display/Glow.h"
#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/GpuTexture.h"

#include <GLES3/gl3.h>
#include <algorithm>
#include <cmath>

namespace eng {

namespace {

constexpr int IDLE_FRAMES_BEFORE_FREEING = 30;
/// To each side; a wider blur skips pixels.
constexpr double MAX_BLUR_TAPS = 32;

/// One triangle that covers the target.
constexpr const char* WHOLE_TARGET = R"(
out vec2 uv;
void main() {
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
})";

constexpr const char* BLUR = R"(
uniform sampler2D picture;
uniform vec2 stride;
uniform float taps;
in vec2 uv;
out vec4 result;
void main() {
    vec4 sum = textureLod(picture, uv, 0.0) * (taps + 1.0);
    for (float i = 1.0; i <= taps; ++i)
        sum += (textureLod(picture, uv + stride * i, 0.0) + textureLod(picture, uv - stride * i, 0.0)) * (taps + 1.0 - i);
    result = sum / ((taps + 1.0) * (taps + 1.0));
})";

constexpr const char* GLOW = R"(
uniform sampler2D picture, second;
uniform vec4 color;
uniform vec2 offset;
uniform float strength;
in vec2 uv;
out vec4 result;
void main() {
    vec4 own = texture(picture, uv);
    result = own + color * clamp(texture(second, uv - offset).a * strength, 0.0, 1.0) * (1.0 - own.a);
})";

// The addends are multiplied by alpha like the colours, so nothing needs dividing.
constexpr const char* RECOLOR = R"(
uniform sampler2D picture;
uniform vec4 rows[3];
in vec2 uv;
out vec4 result;
void main() {
    vec4 own = texture(picture, uv);
    result = vec4(clamp(vec3(dot(rows[0], own), dot(rows[1], own), dot(rows[2], own)), 0.0, own.a), own.a);
})";

constexpr const char* MASK = R"(
uniform sampler2D picture, second;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv) * texture(second, uv).a; })";

void setUniform(const Program& program, const char* name, Point value) {
    glUniform2f(program.uniform(name), static_cast<float>(value.x), static_cast<float>(value.y));
}

void setUniform(const Program& program, const char* name, double value) {
    glUniform1f(program.uniform(name), static_cast<float>(value));
}

int scaledSide(int side, double factor) {
    return static_cast<int>(std::clamp<double>(std::ceil(side * factor), 1, Bitmap::MAX_SIDE));
}

} // namespace

Effects::Effects(std::shared_ptr<GpuContext> context, Batcher& batcher)
    : _context(std::move(context)), _batcher(batcher), _blur(WHOLE_TARGET, BLUR), _glow(WHOLE_TARGET, GLOW),
      _recolor(WHOLE_TARGET, RECOLOR), _mask(WHOLE_TARGET, MASK) {}

Effects::Picture Effects::draw(const DrawList& list, const Rect& area, int width, int height) {
    Picture result = take(width, height);
    result->texture()->bindAsTarget();
    _batcher.clear(false);
    _batcher.draw(list, area, {{0, 0, static_cast<double>(width), static_cast<double>(height)}});
    return result;
}

Effects::Picture Effects::blur(const Surface& picture, Point reach, double resolution) {
    const int width = scaledSide(picture.width(), resolution);
    const int height = scaledSide(picture.height(), resolution);
    return smear(*smear(picture, {reach.x, 0}, width, height), {0, reach.y}, width, height);
}

Effects::Picture Effects::smear(const Surface& picture, Point reach, int width, int height) {
    constexpr double ROUNDING_SLACK = 1e-6;
    const double taps = std::clamp(std::ceil(reach.x * width + reach.y * height - ROUNDING_SLACK), 1.0, MAX_BLUR_TAPS);
    _blur.use();
    setUniform(_blur, "stride", reach * (1 / taps));
    setUniform(_blur, "taps", taps);
    return runPass(picture, width, height);
}

Effects::Picture Effects::glow(const Surface& picture, const Surface& blurred, const Glow& glow, Point offset) {
    const Argb color = premultiply(withAlpha(glow.color(), glow.alpha()));
    const auto channel = [color](int shift) { return static_cast<float>(color >> shift & 255) / 255; };
    _glow.use();
    glUniform4f(_glow.uniform("color"), channel(16), channel(8), channel(0), channel(24));
    setUniform(_glow, "offset", offset);
    setUniform(_glow, "strength", glow.strength());
    setSecondPicture(_glow, blurred);
    return runPass(picture, picture.width(), picture.height());
}

Effects::Picture Effects::recolor(const Surface& picture, const ColorMatrix::Rows& rows) {
    float numbers[12];
    for (int i = 0; i < 12; ++i)
        numbers[i] = static_cast<float>(rows[i / 4][i % 4]);
    _recolor.use();
    glUniform4fv(_recolor.uniform("rows"), 3, numbers);
    return runPass(picture, picture.width(), picture.height());
}

Effects::Picture Effects::mask(const Surface& picture, const Surface& mask) {
    _mask.use();
    setSecondPicture(_mask, mask);
    return runPass(picture, picture.width(), picture.height());
}

void Effects::endFrame() {
    for (Pooled& pooled : _pool)
        pooled.idleFrames = pooled.picture.use_count() > 1 ? 0 : pooled.idleFrames + 1;
    std::erase_if(_pool, [](const Pooled& pooled) { return pooled.idleFrames > IDLE_FRAMES_BEFORE_FREEING; });
}

Effects::Picture Effects::take(int width, int height) {
    for (Pooled& pooled : _pool)
        if (pooled.picture.use_count() == 1 && pooled.picture->width() == width && pooled.picture->height() == height) {
            pooled.idleFrames = 0;
            return pooled.picture;
        }
    const auto picture = std::make_shared<Surface>(width, height);
    picture->setTexture(std::make_shared<GpuTexture>(_context, width, height, GpuTexture::Use::Target));
    _pool.push_back({picture, 0});
    return picture;
}

void Effects::setSecondPicture(const Program& program, const Surface& picture) {
    glUniform1i(program.uniform("second"), 1);
    glActiveTexture(GL_TEXTURE1);
    picture.texture()->bind();
    glActiveTexture(GL_TEXTURE0);
}

Effects::Picture Effects::runPass(const Surface& picture, int width, int height) {
    Picture result = take(width, height);
    result->texture()->bindAsTarget();
    picture.texture()->bind();
    _batcher.prepareForPass();
    glViewport(0, 0, width, height);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    return result;
}

} // namespace eng
