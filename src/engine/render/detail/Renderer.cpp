#include "engine/render/detail/Renderer.h"

#include "engine/display/Stage.h"
#include "engine/graphics/detail/Surface.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/render/detail/TreePainter.h"

#include <GLES3/gl3.h>

namespace eng {

namespace {

std::shared_ptr<GpuContext> describeContext() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return std::make_shared<GpuContext>(GpuContext{name && std::string_view(name).starts_with("llvmpipe")});
}

} // namespace

Renderer::Renderer()
    : _context(describeContext()), _batcher(_context->software), _effects(_context, _batcher), _uploads(_context),
      _white(std::make_shared<Surface>(1, 1)) {
    _white->upload(Bitmap(1, 1, 0xFFFFFFFF));
}

Renderer::~Renderer() = default;

void Renderer::recordStage(Stage& stage, Point size) {
    record(_stage, stage, stage, size);
}

void Renderer::recordOverlay(Stage& stage, Point size) {
    record(_overlay, *stage.overlay(), stage, size);
    _effects.endFrame();
}

void Renderer::record(Recording& recording, DisplayObject& top, const Stage& stage, Point size) {
    const Matrix toPixels{size.x / stage.width(), 0, 0, size.y / stage.height()};
    recording.area = {0, 0, size.x, size.y};
    recording.list.clear();
    TreePainter(*this, recording.list, recording.area, toPixels.a)
        .paint(top, top.parent() ? toPixels * stage.matrix() : toPixels);
}

DrawStats Renderer::stats() const {
    return {static_cast<int>(_stage.list.quads().size() + _overlay.list.quads().size()),
            static_cast<int>(_stage.list.batches().size() + _overlay.list.batches().size())};
}

bool Renderer::takeChange() {
    const bool stage = _stage.shown.update(_stage.list);
    const bool overlay = _overlay.shown.update(_overlay.list);
    return std::exchange(_context->texturesChanged, false) || stage || overlay;
}

void Renderer::drawToWindow(const Rect& place) {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    drawFrame({place, false});
}

GpuTexture& Renderer::drawToMemory(Point size) {
    if (!_memory || _memory->width() != size.x || _memory->height() != size.y)
        _memory = std::make_unique<GpuTexture>(_context, static_cast<int>(size.x), static_cast<int>(size.y),
                                               GpuTexture::Use::Target);
    _memory->bindAsTarget();
    drawFrame({{0, 0, size.x, size.y}});
    return *_memory;
}

void Renderer::drawFrame(const Viewport& viewport) {
    _batcher.clear(true);
    _batcher.draw(_stage.list, _stage.area, viewport);
    _batcher.draw(_overlay.list, _overlay.area, viewport);
}

void Renderer::finish() {
    glFinish();
}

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
        auto texture = std::make_shared<GpuTexture>(_context, pixels.width(), pixels.height());
        texture->writeRows(pixels, 0, pixels.height());
        surface.setTexture(std::move(texture));
    }
    return surface.texture();
}

DrawList& Renderer::scratchList(size_t depth) {
    if (depth >= _scratch.size())
        _scratch.resize(depth + 1);
    _scratch[depth].clear();
    return _scratch[depth];
}

} // namespace eng
