/*
 * Keeps the recorded stage and overlay as draw lists and shows them in a window or in a picture in
 * memory. Each recording is compared with the one before it, and the difference goes into two
 * accounts: _newDamage for the last frame alone, and _damage for what the picture in memory still
 * lacks. drawToMemory settles the second, so frames drawn straight to the window add up there
 * until the picture is needed.
 */
#include "engine/render/detail/Renderer.h"

#include "engine/display/Stage.h"
#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/render/detail/TreePainter.h"

#include <GLES3/gl3.h>

namespace eng {

namespace {

// Needs the context to be current; without a name from the driver it counts as hardware.
std::shared_ptr<GpuContext> describeContext() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return std::make_shared<GpuContext>(GpuContext{name && std::string_view(name).starts_with("llvmpipe")});
}

// Clockwise from the top left. The texels are left, top, right and bottom, so 2 and 1 belong to
// the top right corner.
Corners cornersOf(const Rect& place, const Texels& texels, Argb color) {
    const auto vertex = [&](double x, double y, int u, int v) {
        return Vertex{static_cast<float>(x), static_cast<float>(y), texels[u], texels[v], color};
    };
    return {{vertex(place.x, place.y, 0, 1), vertex(place.right(), place.y, 2, 1),
             vertex(place.right(), place.bottom(), 2, 3), vertex(place.x, place.bottom(), 0, 3)}};
}

} // namespace

Renderer::Renderer()
    : _context(describeContext()), _batcher(_context->software), _effects(_context, _batcher), _uploads(_context),
      _white(std::make_shared<Surface>(1, 1)) {
    _white->upload(Bitmap(1, 1, 0xFFFFFFFF));
}

Renderer::~Renderer() = default;

bool Renderer::record(Stage& stage, bool withStage, Point size) {
    // Picking parts out costs more than it spares where a graphics processor draws the pixels.
    _newDamage = _context->software ? Damage(size) : Damage(size, 0);
    if (withStage)
        record(_stage, stage, stage, size);
    record(_overlay, *stage.overlay(), stage, size);
    _effects.endFrame();
    // Parts gathered for another size mean nothing in this one.
    if (size != _damage.size()) {
        _damage = Damage(size);
        _damage.addWhole();
    }
    _damage.add(_newDamage);
    return !_newDamage.empty();
}

void Renderer::record(Recording& recording, DisplayObject& top, const Stage& stage, Point size) {
    const Matrix toPixels{size.x / stage.width(), 0, 0, size.y / stage.height()};
    const Rect area{0, 0, size.x, size.y};
    if (std::exchange(recording.area, area) != area)
        _newDamage.addWhole();
    std::swap(recording.before, recording.list);
    recording.before.releaseSurfaces();
    recording.list.clear();
    // For a stage 800 wide on 1600 pixels, toPixels.a is 2, which also serves as the pixel ratio.
    // Only an object with a parent gets the stage's matrix as well.
    TreePainter(*this, recording.list, recording.area, toPixels.a)
        .paint(top, top.parent() ? toPixels * stage.matrix() : toPixels);
    recording.list.noteVersions();
    _newDamage.add(recording.before, recording.list);
}

DrawStats Renderer::stats() const {
    return {static_cast<int>(_stage.list.quads().size() + _overlay.list.quads().size()),
            static_cast<int>(_stage.list.batches().size() + _overlay.list.batches().size())};
}

void Renderer::drawToWindow(const Rect& place, Point windowSize) {
    // What a window shows cannot be relied on later, so a part is drawn into the picture in memory, and that is copied.
    const bool copies = !_newDamage.isWhole();
    if (copies)
        drawToMemory({place.width, place.height});
    // Has to follow drawToMemory, which binds a target of its own.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    if (copies)
        _picture->texture()->copyToWindow(place);
    else
        drawFrame({place, false});
    _wallpaper.draw(*this, _batcher, place, windowSize);
}

GpuTexture& Renderer::drawToMemory(Point size) {
    const int width = static_cast<int>(size.x), height = static_cast<int>(size.y);
    if (!_picture || _picture->width() != width || _picture->height() != height) {
        _picture = std::make_shared<Surface>(width, height);
        _picture->setTexture(std::make_shared<GpuTexture>(_context, width, height, GpuTexture::Use::Target));
        // A new texture holds nothing of the frame yet, so the gathered parts would not be enough.
        _damage = Damage(size);
        _damage.addWhole();
    }
    _picture->texture()->bindAsTarget();
    if (_damage.isWhole())
        drawFrame({{0, 0, size.x, size.y}});
    else
        for (const Rect& part : _damage.parts())
            drawPart(part);
    // Not before the parts are drawn: the loop runs over them, and drawPart reads the size.
    _damage = Damage(size);
    return *_picture->texture();
}

void Renderer::drawPart(const Rect& part) {
    const Rect pixels{0, 0, _damage.size().x, _damage.size().y};
    DrawList& list = scratchList(0);
    // Black without blending wipes out the old pixels; otherwise half-transparent quads would be
    // laid over their former selves.
    list.beginBatch({_white, textureOf(*_white), Blend::None, Smoothing::Bilinear});
    list.addQuad() = cornersOf(part, toTexels({0, 0, 1, 1}), 0xFF000000);
    _batcher.draw(list, pixels, {pixels, true, part});
    for (const Recording* recording : {&_stage, &_overlay}) {
        const Rect& area = recording->area;
        // The frame may have been recorded for another size: with 800 recorded and 400 shown the
        // scale is 2, and a part from 10 to 20 looks up quads from 20 to 40.
        const Point scale{area.width / pixels.width, area.height / pixels.height};
        list.clear();
        list.addTouching({part.x * scale.x, part.y * scale.y, part.width * scale.x, part.height * scale.y},
                         recording->list);
        _batcher.draw(list, area, {pixels, true, part});
    }
    list.clear();
}

void Renderer::drawFrame(const Viewport& viewport) {
    _batcher.clear(true);
    _batcher.draw(_stage.list, _stage.area, viewport);
    _batcher.draw(_overlay.list, _overlay.area, viewport);
}

void Renderer::finish() {
    glFinish();
}

// Uses a list and a target of its own, so the recorded frame stays as it was.
Bitmap Renderer::snapshot(DisplayObject& object, const Matrix& toPixels, int width, int height) {
    const Rect area{0, 0, static_cast<double>(width), static_cast<double>(height)};
    DrawList list;
    TreePainter(*this, list, area, 1).paintAlone(object, toPixels);
    GpuTexture target(_context, width, height, GpuTexture::Use::Target);
    _batcher.clear(false);
    _batcher.draw(list, area, {area});
    return target.read();
}

const std::shared_ptr<GpuTexture>& Renderer::textureOf(Surface& surface) {
    if (const Bitmap& pixels = surface.waitingPixels(); !pixels.empty()) {
        // A new texture is made instead of writing over the old one: batches recorded earlier hold
        // that one and keep their pixels.
        auto texture = std::make_shared<GpuTexture>(_context, pixels.width(), pixels.height());
        texture->writeRows(pixels, 0, pixels.height());
        surface.setTexture(std::move(texture));
    }
    return surface.texture();
}

DrawList& Renderer::scratchList(size_t depth) {
    // A deque that grows at its end leaves references to its elements valid, and outer layers are
    // still using theirs. A second call with the same depth empties that list.
    if (depth >= _scratch.size())
        _scratch.resize(depth + 1);
    _scratch[depth].clear();
    return _scratch[depth];
}

} // namespace eng
