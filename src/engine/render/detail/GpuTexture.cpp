#include "engine/render/detail/GpuTexture.h"

#include "engine/graphics/Bitmap.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>
#include <algorithm>

namespace eng {

GpuTexture::GpuTexture(const std::shared_ptr<GpuContext>& context, const Bitmap& pixels)
    : _context(context), _width(pixels.width()), _height(pixels.height()), _software(context->software) {
    const std::span<const Argb> all = pixels.pixels();
    _opaque = std::all_of(all.begin(), all.end(), [](Argb pixel) { return pixel >= 0xFF000000; });
    create(all.data());
    if (!_software) {
        // Our pixels are the bytes B, G, R, A, which not every driver takes as such.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_BLUE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    }
}

GpuTexture::GpuTexture(const std::shared_ptr<GpuContext>& context, int width, int height)
    : _context(context), _width(width), _height(height), _software(context->software) {
    create(nullptr);
    glGenFramebuffers(1, &_framebuffer);
    bindAsTarget();
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _name, 0);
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

void GpuTexture::create(const void* pixels) {
    noteChange();
    glGenTextures(1, &_name);
    bind();
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format()), _width, _height, 0, format(), GL_UNSIGNED_BYTE,
                 pixels);
}

void GpuTexture::write(const Bitmap& pixels, int x, int y) {
    if (_context.expired())
        return;
    noteChange();
    bind();
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, pixels.width(), pixels.height(), format(), GL_UNSIGNED_BYTE,
                    pixels.pixels().data());
    _opaque = _hasReducedCopies = false;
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

void GpuTexture::noteChange() {
    if (const std::shared_ptr<GpuContext> context = _context.lock())
        context->texturesChanged = true;
}

} // namespace eng
