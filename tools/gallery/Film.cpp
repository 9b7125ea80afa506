/*
 * Plays a film twice on the stage to make one row of evenly spaced pictures of it. The first take
 * counts the frames and follows how far the thing spreads from its origin. The second starts anew,
 * is stepped to each wanted frame and is photographed at the scale that the first one found, so a
 * film should run alike both times.
 */
#include "Film.h"

#include "core/util/Printable.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Snapshot.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "rules/FruitConstants.h"

#include <algorithm>

namespace game {
namespace {

constexpr int MAX_FRAMES = 1200;
/// Beams that cross the whole board are cut, or nothing else could be seen.
constexpr double MAX_REACH = 3.5 * CELL_WIDTH;

/// One playing of a film, on the stage for as long as this lives.
class Take {
public:
    // The layer is on the stage before the film starts, as Film::start asks. The callback keeps a
    // pointer to this take, which must therefore stay where it was made.
    explicit Take(const Film& film) {
        _camera->add(centered(2 * MAX_REACH, Sheet::GROUND));
        _camera->add(centered(CELL_WIDTH, Sheet::CELL));
        _camera->add(_layer);
        stage().add(_camera);
        film.start(*_layer, OnComplete([this] { ended = true; }, _camera));
    }
    ~Take() { _camera->dispose(); }

    /// How far from the origin something is shown.
    double reach() const {
        const Rect area = _layer->bounds();
        return std::min(MAX_REACH, std::max({-area.x, -area.y, area.right(), area.bottom()}));
    }
    Ref<Image> picture(double reach) const {
        constexpr int SIZE = Film::PICTURE_SIZE;
        // A square of twice the reach fills the picture: a reach of 32 gives 128 / 64, a scale of
        // 2.
        _camera->setScale(SIZE / (2 * reach));
        const Bitmap bitmap = snapshot(_camera, SIZE, SIZE, -SIZE / 2.0, -SIZE / 2.0, true);
        _camera->setScale(1);
        return make<Image>(make<Texture>(bitmap));
    }

    bool ended = false;

private:
    static Ref<Quad> centered(double side, Color color) {
        auto quad = make<Quad>(side, side, color);
        quad->centerPivot();
        return quad;
    }

    Ref<Sprite> _camera = make<Sprite>();
    Ref<Sprite> _layer = make<Sprite>();
};

struct Measures {
    int frames = 0;
    // Starts at the cell under the origin, so picture() does not divide by zero when nothing is
    // shown.
    double reach = HALF_CELL;
};

Measures measure(const Film& film) {
    Measures measures;
    const Take take(film);
    // A film with a length of its own is watched no longer than that. Any other may reach
    // MAX_FRAMES, by which addTo() knows that it did not end.
    for (; !take.ended && measures.frames < (film.frames > 0 ? film.frames : MAX_FRAMES); ++measures.frames) {
        measures.reach = std::max(measures.reach, take.reach());
        stepFrames(1);
    }
    return measures;
}

} // namespace

bool Film::addTo(Sheet& sheet) const {
    const Measures measures = measure(*this);
    sheet.addCaption(concat(title, "   ", fixed(measures.frames / engine().frameRate(), 2), " s"), PICTURES);
    const Take take(*this);
    for (int picture = 0, frame = 0; picture < PICTURES; ++picture) {
        // From the first frame to the last: 45 frames give 0, 4, 8 and so on up to 44. Only the
        // difference to the picture before is stepped.
        const int wanted = picture * (measures.frames - 1) / (PICTURES - 1);
        stepFrames(wanted - std::exchange(frame, wanted));
        sheet.addTile(take.picture(measures.reach));
    }
    return measures.frames < MAX_FRAMES;
}

} // namespace game
