#include "engine/render/detail/GpuTexture.h"

#include "engine/graphics/Bitmap.h"

#include <GLES3/gl3.h>
#include <utility>

#include <GLES2/gl2ext.h>
#include <algorithm>

namespace eng {

GpuTexture::GpuTexture(const std::shared_ptr<GpuContext>& context, int width, int height, Use use)
    : _context(context), _width(width), _height(height), _software(context->software), _opaque(use == Use::Picture),
      _blank(_opaque) {
    noteChange();
    glGenTextures(1, &_name);
    bind();
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format()), _width, _height, 0, format(), GL_UNSIGNED_BYTE,
                 nullptr);
    if (use == Use::Target) {
        glGenFramebuffers(1, &_framebuffer);
        bindAsTarget();
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _name, 0);
    } else if (!_software) {
        // Our pixels are the bytes B, G, R, A, which not every driver takes as such.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
}

GpuTexture::~GpuTexture() {
    if (_context.expired())
        return;
    glDeleteFramebuffers(1, &_framebuffer);
    glDeleteTextures(1, &_name);
}

unsigned GpuTexture::format() const {
    // The software rasteriser's fast path for upright rectangles reads and writes nothing but BGRA.
    return _software ? GL_BGRA_EXT : GL_RGBA;
}

void GpuTexture::writeRows(const Bitmap& picture, int first, int count) {
    const std::span<const Argb> rows =
        picture.pixels().subspan(static_cast<size_t>(first) * _width, static_cast<size_t>(count) * _width);
    _opaque = _opaque && std::ranges::all_of(rows, [](Argb pixel) { return pixel >= 0xFF000000; });
    _blank = _blank && std::ranges::all_of(rows, [](Argb pixel) { return pixel == 0; });
    bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, _width, count, format(), GL_UNSIGNED_BYTE, rows.data());
}

void GpuTexture::write(const Bitmap& pixels, int x, int y) {
    if (_context.expired())
        return;
    noteChange();
    bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width(), pixels.height(), format(), GL_UNSIGNED_BYTE,
                    pixels.pixels().data());
    _opaque = _blank = _hasReducedCopies = false;
}

Bitmap GpuTexture::read() {
    Bitmap picture(_width, _height);
    const std::span<Argb> pixels = picture.editPixels();
    bindAsTarget();
    glReadPixels(0, 0, _width, _height, format(), GL_UNSIGNED_BYTE, pixels.data());
    if (!_software)
        for (Argb& pixel : pixels)
            pixel = (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
    return picture;
}

void GpuTexture::bind(bool withReducedCopies) {
    glBindTexture(GL_TEXTURE_2D, _name);
    if (withReducedCopies && !std::exchange(_hasReducedCopies, true))
        glGenerateMipmap(GL_TEXTURE_2D);
}

void GpuTexture::bindAsTarget() {
    noteChange();
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
}

void GpuTexture::copyToWindow(const Rect& place) const {
    const auto left = static_cast<GLint>(place.x), bottom = static_cast<GLint>(place.y);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, _width, _height, left, bottom + _height, left + _width, bottom, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
}

void GpuTexture::noteChange() {
    if (const std::shared_ptr<GpuContext> context = _context.lock())
        _version = ++context->changes;
}

} // namespace eng
