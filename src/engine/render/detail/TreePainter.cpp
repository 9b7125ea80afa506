/*
 * Records display objects as textured quads through one QuadWriter. Each object's State is made
 * from a copy of its parent's: enter() adds place and blend mode, shade() tint and alpha, and
 * paintContents() writes an image's quad, replays a flattened sprite, goes on to the children or
 * calls render(). The drawing calls that render() makes read their State through _current, so they
 * need it to point to a live one. Clips, masks and filters lead through paintWithEffects(), which
 * puts the writer's clip back afterwards.
 */
#include "engine/render/detail/TreePainter.h"

#include "engine/display/Filter.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/display/detail/Extras.h"
#include "engine/formats/Numbers.h"
#include "engine/render/detail/LayerMaker.h"
#include "engine/render/detail/Renderer.h"

namespace eng {

namespace {

constexpr Argb OPAQUE_WHITE = 0xFFFFFFFF;

Float4 edgesOf(const Rect& rect) {
    return toFloat4(rect.x, rect.y, rect.right(), rect.bottom());
}

/// x, y, x, y
Float4 twice(const Point& point) {
    using Double2 = double __attribute__((vector_size(16)));
    using Float2 = float __attribute__((vector_size(8)));
    const Float2 once = __builtin_convertvector(std::bit_cast<Double2>(point), Float2);
    return __builtin_shufflevector(once, once, 0, 1, 0, 1);
}

/// cos, sin, −sin, cos of an angle in −π..π, to a millionth: all four as sines of at most a quarter turn, at once.
Float4 rotationAxes(float angle) {
    constexpr auto HALF_TURN = static_cast<float>(PI);
    const float toCosine = HALF_TURN / 2 - std::abs(angle);
    Float4 x{toCosine, angle, -angle, toCosine};
    // Folds every value to within a quarter turn of zero, where the polynomial holds, without
    // changing its sine. For an angle of 2.356 the second lane becomes 3.142 − 2.356 = 0.785 and
    // the third goes from −2.356 to −0.785. The cosine lanes start within that range, being a
    // quarter turn less the angle's size.
    x = greater(lesser(x, HALF_TURN - x), -HALF_TURN - x);
    const Float4 square = x * x;
    return x * (0.99999618f - 0.16664654f * square + square * square * (8.3046529e-3f - 1.8319122e-4f * square));
}

} // namespace

// State

TreePainter::State TreePainter::State::at(const Matrix& m, Blend blend) {
    return {toFloat4(m.a, m.b, m.c, m.d), Float4{}, twice({m.tx, m.ty}), Float4{1, 1, 1, 1}, OPAQUE_WHITE, blend};
}

Matrix TreePainter::State::matrix() const {
    const Float4 corner = place(Float4{});
    return {axes[0], axes[1], axes[2], axes[3], corner[0], corner[1]};
}

// Applies the axes to two vectors at once, without translation. Given another matrix's a, b, c, d
// it yields the product's axes, with this state applied last: {0, 1, −1, 0} takes {2, 0, 0, 3} to
// {0, 2, −3, 0}.
inline Float4 TreePainter::State::turn(Float4 twoWays) const {
    return pick<0, 1, 0, 1>(axes) * pick<0, 0, 2, 2>(twoWays) + pick<2, 3, 2, 3>(axes) * pick<1, 1, 3, 3>(twoWays);
}

inline Float4 TreePainter::State::place(Float4 twoPoints) const {
    return turn(twoPoints - pivot) + origin;
}

// Takes left, top, right, bottom. The corners come out in order around the quad: upper left, upper
// right, then lower right, lower left, which is why the halves of the second sum are swapped.
inline Outline TreePainter::State::outline(Float4 edges) const {
    edges -= pivot;
    const Float4 across = pick<0, 1, 0, 1>(axes) * pick<0, 0, 2, 2>(edges) + origin;
    const Float4 down = pick<2, 3, 2, 3>(axes);
    return {across + down * edges[1], pick<2, 3, 0, 1>(across) + down * edges[3]};
}

// Alpha scales all four factors because they are premultiplied; the tint's alpha byte is forced to
// 255 and changes nothing. From plain white, alpha 0.5 and tint 0xFF8000 give blue 0, green 0.25,
// red 0.5, alpha 0.5.
[[gnu::always_inline]] inline void TreePainter::State::shade(Color tint, double alpha) {
    if (tint == WHITE && alpha == 1)
        return;
    color *= static_cast<float>(alpha);
    if (tint != WHITE)
        color *= unpackBytes(0xFF000000 | tint) * (1.0f / 255);
    packedColor = packBytes(color * 255);
}

inline Argb TreePainter::State::times(Argb premultiplied) const {
    return premultiplied == OPAQUE_WHITE ? packedColor : packBytes(color * unpackBytes(premultiplied));
}

// The walk

TreePainter::TreePainter(Renderer& renderer, DrawList& list, const Rect& area, double pixelRatio, int depth)
    : _writer(renderer, list, area), _renderer(renderer), _pixelRatio(pixelRatio), _depth(depth) {}

[[gnu::always_inline]] inline void TreePainter::refreshAxes(DisplayObject& object) {
    Float4 axes{1, 0, 0, 1};
    if (object._extras) [[unlikely]] {
        const Matrix matrix = object.matrix();
        axes = toFloat4(matrix.a, matrix.b, matrix.c, matrix.d);
    } else {
        // Without rotation the ones and zeros stay exact, which the approximation does not
        // promise.
        if (object._rotation != 0)
            axes = rotationAxes(static_cast<float>(object._rotation));
        axes *= pick<0, 0, 1, 1>(twice({object._scaleX, object._scaleY}));
    }
    std::memcpy(object._axes, &axes, sizeof axes);
    object._axesStale = false;
}

/// With the object's place and blend mode; its tint and alpha are left to the caller.
[[gnu::always_inline]] inline TreePainter::State TreePainter::enter(DisplayObject& object, const State& parent) {
    if (object._axesStale)
        refreshAxes(object);
    State state = parent;
    // The parent's axes are applied after the object's own. The pivot stays in own coordinates,
    // and the position as the parent places it becomes the origin, where the pivot lands.
    state.axes = parent.turn(loadFloat4(object._axes));
    state.pivot = twice(object._pivot);
    state.origin = parent.place(twice(object._position));
    if (object._blend != Blend::Inherit)
        state.blend = object._blend;
    return state;
}

[[gnu::always_inline]] inline void TreePainter::paintContents(DisplayObject& object, const State& state) {
    if (object._paintAs == DisplayObject::PaintAs::Image) {
        const auto& image = static_cast<const Image&>(object);
        if (image._surface)
            _writer.add({image._surface, state.blend, image._smoothing}, state.outline(loadFloat4(image._edges.data())),
                        image._texels, state.packedColor);
        return;
    }
    // Only this copy has its address taken, so an image's state never leaves the processor's registers.
    const State lent = state;
    if (object._paintAs == DisplayObject::PaintAs::Other) {
        _current = &lent;
        object.render(*this);
    } else if (const auto& sprite = static_cast<const Sprite&>(object); sprite._flat) {
        replay(*sprite._flat, lent);
    } else {
        paintChildren(sprite, lent);
    }
}

[[gnu::always_inline]] inline void TreePainter::paintChild(DisplayObject& object, const State& parent) {
    if (!object._visible || object._alpha == 0)
        return;
    if (object._hasEffects) [[unlikely]] {
        // An object in use as a mask is not shown itself. _hasEffects must imply that _extras
        // exists.
        if (object._extras->maskUses > 0)
            return;
        State state = enter(object, parent);
        // Alpha goes in now, so that addLayer() fades a layer as one picture and not each
        // overlapping part.
        state.shade(WHITE, object._alpha);
        return paintWithEffects(object, state);
    }
    State state = enter(object, parent);
    state.shade(object._tint, object._alpha);
    paintContents(object, state);
}

void TreePainter::paintChildren(const Sprite& sprite, const State& state) {
    for (DisplayObject* child : sprite._children)
        paintChild(*child, state);
}

void TreePainter::paint(DisplayObject& object, const Matrix& parentToPixels) {
    paintChild(object, State::at(parentToPixels));
}

void TreePainter::paintAlone(DisplayObject& object, const Matrix& toPixels) {
    paintWithEffects(object, State::at(toPixels));
}

void TreePainter::paintFlat(Sprite& sprite, const Matrix& toPixels) {
    // Inherit stays in the recorded batches as a mark, which replay() replaces with the blend mode
    // then in force.
    paintChildren(sprite, State::at(toPixels, Blend::Inherit));
}

void TreePainter::paintParts(const std::function<void(Painter&)>& drawParts, const Matrix& toPixels) {
    const State state = State::at(toPixels);
    _current = &state;
    drawParts(*this);
    // The state dies with this call, so the pointer must not outlast it.
    _current = nullptr;
}

void TreePainter::paintTinted(DisplayObject& object, State state) {
    state.shade(object._tint, 1);
    paintContents(object, state);
}

/// The object's own tint is not in `state` yet: a filter acts on the tinted picture.
void TreePainter::paintWithEffects(DisplayObject& object, State state) {
    const Rect outer = _writer.clip();
    if (const std::optional<Rect> clip = object.clip(); clip && !narrowClip(*clip, state.matrix()))
        return;
    if (object.mask() || (object.filter() && !object.filter()->disposed()))
        paintLayer(object, state);
    else
        paintTinted(object, state);
    if (_writer.clip() != outer)
        _writer.setClip(outer);
}

/// False when nothing would be left; the clip then stays as it is.
bool TreePainter::narrowClip(const Rect& clip, const Matrix& toPixels) {
    const Rect exact = toPixels.apply(clip);
    // Edges are rounded, not the size, so that clips sharing an edge still meet: x 10.4 with width
    // 5.2 ends at 15.6 and becomes 10 to 16, six wide and not five.
    const Point corner{roundHalfUp(exact.x), roundHalfUp(exact.y)};
    const Rect left =
        cutTo({corner.x, corner.y, roundHalfUp(exact.right()) - corner.x, roundHalfUp(exact.bottom()) - corner.y},
              _writer.clip());
    // Phrased as a negation so that a size that is not a number also counts as nothing left.
    if (clip.empty() || !(left.width > 0 && left.height > 0))
        return false;
    _writer.setClip(left);
    return true;
}

void TreePainter::replay(const DrawList& flat, const State& state) {
    State placed = state;
    // The list's coordinates are density times the object's own, which these two lines cancel: at
    // density 2, list point 10 with own pivot 3 gives (10 − 6) / 2 = 2, just as own point 5 less
    // 3.
    placed.axes /= static_cast<float>(flat.density);
    placed.pivot *= static_cast<float>(flat.density);
    const Rect outer = _writer.clip();
    for (const Batch& batch : flat.batches()) {
        if (batch.clip && !narrowClip(*batch.clip, placed.matrix()))
            continue;
        const Material material{batch.surface.get(), batch.blend == Blend::Inherit ? state.blend : batch.blend,
                                batch.smoothing};
        // Corners 0 and 2 lie opposite and bound the texels; the first corner's color stands for
        // the whole quad.
        for (const Corners& quad : flat.quadsOf(batch))
            _writer.add(material,
                        {placed.place(Float4{quad[0].x, quad[0].y, quad[1].x, quad[1].y}),
                         placed.place(Float4{quad[2].x, quad[2].y, quad[3].x, quad[3].y})},
                        {quad[0].u, quad[0].v, quad[2].u, quad[2].v}, state.times(quad[0].color));
        // Each batch's clip narrows the outer one, not that of the batch before.
        if (batch.clip)
            _writer.setClip(outer);
    }
}

void TreePainter::paintLayer(DisplayObject& object, const State& state) {
    // The maker gets no color or blend mode; addLayer() applies them once, to the finished
    // picture.
    addLayer(LayerMaker(_renderer, _pixelRatio, _depth).make(object, state.matrix(), _writer.clip()), {}, state);
}

void TreePainter::addLayer(const Layer& layer, Point shift, const State& state) {
    if (!layer.surface)
        return;
    const Rect whole{0, 0, static_cast<double>(layer.surface->width()), static_cast<double>(layer.surface->height())};
    _writer.add({layer.surface.get(), state.blend}, state.outline(edgesOf(layer.area) + twice(shift)), toTexels(whole),
                state.packedColor);
}

void TreePainter::paintBare(DisplayObject& object, const Matrix& toPixels) {
    paintTinted(object, State::at(toPixels));
}

void TreePainter::paintMask(DisplayObject& mask, const Matrix& parentToPixels) {
    // paintChild() would skip an object in use as a mask, so its steps are repeated here without
    // that test.
    State state = enter(mask, State::at(parentToPixels));
    state.shade(WHITE, mask._alpha);
    paintWithEffects(mask, state);
}

// What render() draws with

void TreePainter::draw(const Texture& texture, const Matrix& m, Argb color, Blend blend, Smoothing smoothing) {
    if (color >> 24 == 0 || texture.shown().empty())
        return;
    State state = *_current;
    // The outer pivot is taken off by place() below, so the new state needs none. Both calls must
    // read *_current, not the copy being changed.
    state.axes = _current->turn(toFloat4(m.a, m.b, m.c, m.d));
    state.pivot = Float4{};
    state.origin = _current->place(twice({m.tx, m.ty}));
    _writer.add({&texture.surface(), blend == Blend::Inherit ? state.blend : blend, smoothing},
                state.outline(edgesOf(texture.shown())), toTexels(texture.source()), state.times(premultiply(color)));
}

void TreePainter::draw(const Texture& texture, std::span<const Patch> patches) {
    const State state = *_current;
    const Material material{&texture.surface(), state.blend};
    // Texels as one number of four 16-bit fields, so that all four are reckoned at once.
    constexpr std::uint64_t BOTH_CORNERS = 1 | std::uint64_t{1} << 32;
    const auto corner = static_cast<std::uint32_t>(std::bit_cast<std::uint64_t>(toTexels(texture.source())));
    Argb plain = OPAQUE_WHITE;
    Argb shaded = state.packedColor;
    for (const Patch& patch : patches) {
        // Patches of one color in a row reckon it once; the first pair holds because white times
        // the state is packedColor.
        if (patch.color != plain) [[unlikely]]
            shaded = state.times(premultiply(plain = patch.color));
        const auto place = std::bit_cast<std::uint64_t>(Texels{patch.x, patch.y, patch.width, patch.height});
        // Adding the lower half to the upper turns sizes into far edges: 3, 5, 10, 20 becomes 3,
        // 5, 13, 25. All four are then scaled, and the source's corner is added to both points. No
        // field may pass 65535, or it would carry into the next.
        const std::uint64_t texels = (place + (place << 32)) * TEXEL_STEPS + corner * BOTH_CORNERS;
        _writer.add(material, state.outline(Float4{patch.left, patch.top, patch.right, patch.bottom}),
                    std::bit_cast<Texels>(texels), shaded);
    }
}

void TreePainter::fill(const Rect& rect, Argb color) {
    if (color >> 24 != 0 && rect.width != 0 && rect.height != 0)
        _writer.add({&_renderer.white(), _current->blend}, _current->outline(edgesOf(rect)), toTexels({0, 0, 1, 1}),
                    _current->times(premultiply(color)));
}

Layer TreePainter::merge(const std::function<void(Painter&)>& drawParts, double density) {
    return LayerMaker(_renderer, _pixelRatio, _depth).merge(drawParts, density);
}

void TreePainter::draw(const Layer& layer, Point shift) {
    addLayer(layer, shift, *_current);
}

} // namespace eng
