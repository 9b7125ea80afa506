#pragma once

#include "engine/display/DisplayObject.h"
#include "engine/graphics/Texture.h"

#include <array>

namespace eng {

/// Shows a texture. It takes touches on its whole rectangle, also where that is transparent.
class Image : public DisplayObject {
public:
    /// Without a texture it is 0 × 0 and shows nothing.
    explicit Image(Ref<Texture> texture = nullptr);

    Texture* texture() const { return _texture.get(); }
    /// The new texture is stretched to the size of the old one until readSize() is called.
    virtual void setTexture(Ref<Texture> texture);
    void readSize();

    Smoothing smoothing() const { return _smoothing; }
    virtual void setSmoothing(Smoothing smoothing);

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter&) final {}

private:
    friend class TreePainter;

    void fitTexture();

    // The texture as the painter wants it, so that drawing need not look at the texture itself.
    std::array<float, 4> _edges{};          ///< left, top, right, bottom in own coordinates
    std::array<std::uint16_t, 4> _texels{}; ///< the same in the texture image
    Surface* _surface = nullptr;
    Smoothing _smoothing = Smoothing::Bilinear;

    Ref<Texture> _texture;
    double _width = 0;
    double _height = 0;
};

} // namespace eng
