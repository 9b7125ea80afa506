/*
 * Keeps a texture's drawing data ready for the painter. readSize() takes over the texture's size,
 * and fitTexture() works out surface, texels and edges again after each change of either.
 */
#include "engine/display/Image.h"

#include "engine/graphics/detail/Surface.h"

namespace eng {

Image::Image(Ref<Texture> texture) : _texture(std::move(texture)) {
    _paintAs = PaintAs::Image;
    readSize();
}

void Image::setTexture(Ref<Texture> texture) {
    _texture = std::move(texture);
    fitTexture();
}

void Image::readSize() {
    _width = _texture ? _texture->width() : 0;
    _height = _texture ? _texture->height() : 0;
    fitTexture();
}

void Image::setSmoothing(Smoothing smoothing) {
    _smoothing = smoothing;
}

Rect Image::contentBounds(const Matrix& toSpace) const {
    return toSpace.apply(Rect{0, 0, _width, _height});
}

void Image::fitTexture() {
    _surface = nullptr;
    if (!_texture || _texture->shown().empty() || _width <= 0 || _height <= 0)
        return;
    // Scales the shown part from the texture's size to the image's: with a texture 100 wide and an
    // image 50 wide, a left edge at 20 comes to 10.
    const Rect shown = Matrix{_width / _texture->width(), 0, 0, _height / _texture->height()}.apply(_texture->shown());
    _surface = &_texture->surface();
    _texels = toTexels(_texture->source());
    _edges = {static_cast<float>(shown.x), static_cast<float>(shown.y), static_cast<float>(shown.right()),
              static_cast<float>(shown.bottom())};
}

} // namespace eng
