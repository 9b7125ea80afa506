#include "tutorials/overlay/Veil.h"

#include "core/screen/DimensionManager.h"
#include "engine/formats/Numbers.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// The holes are painted into a small picture and blurred; the line at which that is half lit has round corners.
constexpr int COLUMNS = 360;
constexpr int BLUR_RADIUS = 6;
constexpr double EDGE_LIGHT = 0.45; ///< below a half, so that a hole is a little larger than what it shows
constexpr double EDGE_SOFTNESS = 0.12;

class LightMap {
public:
    explicit LightMap(int rows) : _rows(rows), _light(static_cast<size_t>(COLUMNS * rows)) {}

    /// A pixel that it covers in part gets that part.
    void add(Rect hole) {
        const auto share = [](int pixel, double from, double to) {
            return std::min(to, pixel + 1.0) - std::max<double>(from, pixel);
        };
        for (int y = std::max(0, toInt32(hole.y)); y < std::min<double>(_rows, hole.bottom()); ++y)
            for (int x = std::max(0, toInt32(hole.x)); x < std::min<double>(COLUMNS, hole.right()); ++x) {
                float& light = _light[y * COLUMNS + x];
                light = static_cast<float>(
                    std::min(1.0, light + share(x, hole.x, hole.right()) * share(y, hole.y, hole.bottom())));
            }
    }

    void blur() {
        for (int y = 0; y < _rows; ++y)
            blurLine(y * COLUMNS, 1, COLUMNS);
        for (int x = 0; x < COLUMNS; ++x)
            blurLine(x, COLUMNS, _rows);
    }

    Bitmap shadow() const {
        Bitmap bitmap(COLUMNS, _rows);
        const Argb dark = premultiply(withAlpha(Veil::COLOR, Veil::DARKNESS));
        std::ranges::transform(_light, bitmap.editPixels().begin(), [dark](float light) {
            const double shade = 0.5 + (EDGE_LIGHT - light) / EDGE_SOFTNESS;
            return shade >= 1 ? dark : shade <= 0 ? 0 : premultiply(withAlpha(Veil::COLOR, Veil::DARKNESS * shade));
        });
        return bitmap;
    }

private:
    /// Each pixel becomes the mean of those within the radius.
    void blurLine(int first, int stride, int count) {
        _sums.assign(count + 1, 0);
        for (int i = 0; i < count; ++i)
            _sums[i + 1] = _sums[i] + _light[first + i * stride];
        for (int i = 0; i < count; ++i)
            _light[first + i * stride] =
                (_sums[std::min(count, i + BLUR_RADIUS + 1)] - _sums[std::max(0, i - BLUR_RADIUS)]) /
                (2 * BLUR_RADIUS + 1);
    }

    int _rows;
    std::vector<float> _light;
    std::vector<float> _sums;
};

} // namespace

void Veil::draw(const std::vector<Rect>& holes) {
    const double pixel = static_cast<double>(DimensionManager::W()) / COLUMNS;
    LightMap map(std::min(toInt32(std::ceil(DimensionManager::H() / pixel)), Bitmap::MAX_SIDE));
    for (const Rect& hole : holes)
        map.add({hole.x / pixel, hole.y / pixel, hole.width / pixel, hole.height / pixel});
    map.blur();
    map.blur();

    if (texture())
        texture()->dispose();
    const Bitmap shadow = map.shadow();
    const auto picture = make<Texture>(shadow);
    picture->onRestore([picture = picture.get(), shadow] { picture->upload(shadow); });
    setTexture(picture);
    readSize();
    setScale(pixel);
}

void Veil::dispose() {
    if (texture())
        texture()->dispose();
    Image::dispose();
}

} // namespace game
