#pragma once

#include "engine/display/ColorMatrix.h"
#include "engine/render/detail/Batcher.h"

#include <memory>
#include <vector>

namespace eng {

class Glow;
struct GpuContext;

/// Pictures in between: what filters and masks compute. Each operation gives a new picture, taken from a pool to which
/// it returns when nobody holds it any more. Distances are fractions of the picture's sides.
class Effects {
public:
    using Picture = std::shared_ptr<Surface>;

    Effects(std::shared_ptr<GpuContext> context, Batcher& batcher);

    /// `area` of the list on a transparent ground.
    Picture draw(const DrawList& list, const Rect& area, int width, int height);
    /// The result has `resolution` times as many pixels along each side. Nothing moves farther than `reach`.
    Picture blur(const Surface& picture, Point reach, double resolution);
    /// The picture over its halo, of which `blurred` has the shape.
    Picture glow(const Surface& picture, const Surface& blurred, const Glow& glow, Point offset);
    Picture recolor(const Surface& picture, const ColorMatrix::Rows& rows);
    Picture mask(const Surface& picture, const Surface& mask);

    /// Frees the pictures that have not been needed for a while.
    void endFrame();

private:
    struct Pooled {
        Picture picture;
        int idleFrames;
    };

    Picture take(int width, int height);
    Picture smear(const Surface& picture, Point reach, int width, int height);
    Picture runPass(const Surface& picture, int width, int height);
    void setSecondPicture(const Program& program, const Surface& picture);

    std::shared_ptr<GpuContext> _context;
    Batcher& _batcher;
    Program _blur;
    Program _glow;
    Program _recolor;
    Program _mask;
    std::vector<Pooled> _pool;
};

} // namespace eng
