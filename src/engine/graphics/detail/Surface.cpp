#include "engine/graphics/detail/Surface.h"

#include "engine/base/RunState.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Hooks.h"

#include <algorithm>
#include <vector>

namespace eng {

namespace {

/// The texture images of the run, for playing a lost graphics context.
class Surfaces {
public:
    Surfaces() {
        frameHooks().emptyTextures = [] { runState<Surfaces>().forEach([](Surface& surface) { surface.clear(); }); };
        frameHooks().restoreTextures = [] {
            runState<Surfaces>().forEach([](Surface& surface) { surface.restore(); });
        };
    }

    void add(const std::shared_ptr<Surface>& surface) {
        if (_all.size() == _all.capacity()) {
            std::erase_if(_all, [](const std::weak_ptr<Surface>& entry) { return entry.expired(); });
            _all.reserve(2 * _all.size());
        }
        _all.push_back(surface);
    }

private:
    void forEach(void (*visit)(Surface&)) const {
        for (const std::weak_ptr<Surface>& entry : std::vector(_all))
            if (const std::shared_ptr<Surface> surface = entry.lock())
                visit(*surface);
    }

    std::vector<std::weak_ptr<Surface>> _all;
};

} // namespace

Texels toTexels(const Rect& pixels) {
    const auto steps = [](double place) {
        return static_cast<std::uint16_t>(std::clamp<double>(place, 0, Bitmap::MAX_SIDE) * TEXEL_STEPS + 0.5);
    };
    return {steps(pixels.x), steps(pixels.y), steps(pixels.right()), steps(pixels.bottom())};
}

std::shared_ptr<Surface> Surface::of(const Bitmap& pixels) {
    auto surface = std::make_shared<Surface>(pixels.width(), pixels.height());
    surface->upload(pixels);
    runState<Surfaces>().add(surface);
    return surface;
}

void Surface::upload(const Bitmap& pixels) {
    _texture.reset();
    _waiting = pixels;
}

void Surface::uploadPart(const Bitmap& pixels, int x, int y) {
    if (_texture)
        return _texture->write(pixels, x, y);
    if (config().backend == Backend::Null)
        return;
    if (_waiting.empty())
        _waiting = Bitmap(_width, _height);
    _waiting.copy(pixels, {0, 0, static_cast<double>(pixels.width()), static_cast<double>(pixels.height())}, x, y);
}

void Surface::clear() {
    upload({});
}

void Surface::setTexture(std::shared_ptr<GpuTexture> texture) {
    _texture = std::move(texture);
    _waiting.free();
}

} // namespace eng
