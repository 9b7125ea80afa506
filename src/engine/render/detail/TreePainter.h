#pragma once

#include "engine/render/Painter.h"
#include "engine/render/detail/QuadWriter.h"

namespace eng {

class DisplayObject;
class Sprite;

/// Walks a display tree and records it into a draw list. An object with a filter or a mask is recorded by a painter of
/// its own, drawn into a layer at once, and takes part as that one picture.
class TreePainter final : public Painter {
public:
    /// The area of a list that is kept, wherever it may come to be shown.
    static constexpr Rect EVERYWHERE{-1e6, -1e6, 2e6, 2e6};

    /// `area` is what matters of the list's pixels; a stage unit measures `pixelRatio` of them.
    TreePainter(Renderer& renderer, DrawList& list, const Rect& area, double pixelRatio, int depth = 0);

    /// The object as its parent would show it, whose coordinates `parentToPixels` maps.
    void paint(DisplayObject& object, const Matrix& parentToPixels);
    /// Without its place, alpha, blend mode and visibility.
    void paintAlone(DisplayObject& object, const Matrix& toPixels);
    /// Also without its filter, mask and clip.
    void paintBare(DisplayObject& object, const Matrix& toPixels);
    void paintMask(DisplayObject& mask, const Matrix& parentToPixels);
    /// Only its children, with their blend modes left open where they inherit them.
    void paintFlat(Sprite& sprite, const Matrix& toPixels);
    /// What belongs to no object.
    void paintParts(const std::function<void(Painter&)>& drawParts, const Matrix& toPixels);

    void draw(const Texture& texture, const Matrix& placement, Argb color, Blend blend, Smoothing smoothing) override;
    void draw(const Texture& texture, std::span<const Patch> patches) override;
    void fill(const Rect& rect, Argb color) override;
    bool fades() const override { return _current->packedColor >> 24 != 255; }
    Layer merge(const std::function<void(Painter&)>& drawParts, double density) override;
    void draw(const Layer& layer, Point shift) override;
    Matrix toPixels() const override { return _current->matrix(); }

private:
    /// What is in force for the contents of an object.
    struct State {
        Float4 axes;   ///< a, b, c, d
        Float4 pivot;  ///< x, y, x, y in own coordinates
        Float4 origin; ///< where the pivot lies
        Float4 color;  ///< factors of blue, green, red and alpha, premultiplied
        Argb packedColor;
        Blend blend;

        static State at(const Matrix& toPixels, Blend blend = Blend::Normal);
        Matrix matrix() const;
        Float4 turn(Float4 twoWays) const;
        Float4 place(Float4 twoPoints) const;
        Outline outline(Float4 edges) const;
        void shade(Color tint, double alpha);
        Argb times(Argb premultiplied) const;
    };

    static void refreshAxes(DisplayObject& object);
    static State enter(DisplayObject& object, const State& parent);

    void paintChild(DisplayObject& object, const State& parent);
    void paintChildren(const Sprite& sprite, const State& state);
    void paintContents(DisplayObject& object, const State& state);
    void paintTinted(DisplayObject& object, State state);
    void paintWithEffects(DisplayObject& object, State state);
    void paintLayer(DisplayObject& object, const State& state);
    void addLayer(const Layer& layer, Point shift, const State& state);
    void replay(const DrawList& flat, const State& state);
    bool narrowClip(const Rect& clip, const Matrix& toPixels);

    QuadWriter _writer;
    Renderer& _renderer;
    const State* _current = nullptr; ///< of the object whose render() is running
    double _pixelRatio;
    int _depth;
};

} // namespace eng
