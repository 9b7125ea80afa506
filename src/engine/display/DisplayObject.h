#pragma once

#include "engine/base/Dispatcher.h"
#include "engine/base/Matrix.h"
#include "engine/graphics/Color.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

class Filter;
class Painter;
class Sprite;

/// The ways in which the contents of an object can be dragged as a whole.
enum class Scrolling : std::uint8_t { None, Horizontal, Vertical, Both };

/// A node of the display tree: where it lies in its parent, how it looks and whether it takes touches.
///
/// Every setter is virtual, and tweens, layouts and setProp go through them. A number that is not finite is logged and
/// changes nothing. A new kind of leaf overrides contentBounds() and render().
class DisplayObject : public Dispatcher {
public:
    // Events. Parents hear those of the stage first; moving from one place on it to another raises neither. The data of
    // FRAME is the frame time in seconds; only objects on the stage hear it.
    static constexpr std::string_view ADDED_TO_STAGE = "addedToStage";
    static constexpr std::string_view REMOVED_FROM_STAGE = "removedFromStage";
    static constexpr std::string_view FRAME = "frame";

    DisplayObject();
    ~DisplayObject() override;
    /// Leaves the parent, disposes the children, drops listeners and callbacks, lets go of filter and mask.
    void dispose() override;
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;

    // The place in the parent: the pivot lies at (x, y), and scale, rotation and skew turn about it.
    double x() const { return _position.x; }
    double y() const { return _position.y; }
    Point position() const { return _position; }
    double pivotX() const { return _pivot.x; }
    double pivotY() const { return _pivot.y; }
    double scaleX() const { return _scaleX; }
    double scaleY() const { return _scaleY; }
    double scale() const { return _scaleX; }
    double rotation() const { return _rotation; }
    double skewX() const;
    double skewY() const;
    Matrix matrix() const;
    virtual void setX(double x);
    virtual void setY(double y);
    void setPosition(double x, double y) { setX(x), setY(y); }
    void setPosition(Point position) { setPosition(position.x, position.y); }
    virtual void setPivotX(double x);
    virtual void setPivotY(double y);
    void setPivot(double x, double y) { setPivotX(x), setPivotY(y); }
    /// Puts the pivot in the middle of the present contents.
    void centerPivot();
    virtual void setScaleX(double scale);
    virtual void setScaleY(double scale);
    virtual void setScale(double scale);
    /// Kept within −π..π.
    virtual void setRotation(double radians);
    virtual void setSkewX(double radians);
    virtual void setSkewY(double radians);
    /// Sets all of the above, with the pivot at 0.
    virtual void setMatrix(const Matrix& matrix);

    // Measuring. Invisible children count, an empty sprite as a point; a clip cuts; mask and filter do not count.
    /// The upright rectangle around all contents, in the parent's coordinates.
    Rect bounds() const { return boundsUnder(matrix()); }
    /// In the coordinates of any object; none means the stage's.
    Rect boundsIn(const DisplayObject* space, bool unclipped = false) const;
    virtual double width() const { return bounds().width; }
    virtual double height() const { return bounds().height; }
    /// Both change the scale, unless there is nothing to measure.
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    // Between own coordinates and the stage; off the stage, the space that the topmost ancestor lies in.
    Point toGlobal(Point local) const { return matrixTo(nullptr).apply(local); }
    Point toLocal(Point global) const { return matrixTo(nullptr).inverse().apply(global); }
    /// From own coordinates to those of `space`; none means the stage's.
    Matrix matrixTo(const DisplayObject* space) const;

    // Looks. Alpha and tint multiply down the tree.
    double alpha() const { return _alpha; }
    Color tint() const { return _tint; }
    bool visible() const { return _visible; }
    Blend blend() const { return _blend; }
    Filter* filter() const;
    std::optional<Rect> clip() const;
    DisplayObject* mask() const;
    /// Cut to 0..1.
    virtual void setAlpha(double alpha);
    virtual void setTint(Color tint);
    virtual void setVisible(bool visible);
    virtual void setBlend(Blend blend);
    virtual void setFilter(Ref<Filter> filter);
    /// In own coordinates; cuts drawing, touches and bounds.
    virtual void setClip(std::optional<Rect> clip);
    /// An object in own coordinates, itself not shown, whose alpha is multiplied in.
    virtual void setMask(Ref<DisplayObject> mask);

    // Touches.
    bool touchable() const { return _touchable; }
    bool touchGroup() const { return _touchGroup; }
    bool handCursor() const { return _handCursor; }
    Scrolling scrolling() const { return _scrolling; }
    virtual void setTouchable(bool touchable);
    /// A touch on a child counts as one on this object.
    virtual void setTouchGroup(bool group);
    virtual void setHandCursor(bool hand);
    /// Lets the mouse wheel drag what a finger can.
    virtual void setScrolling(Scrolling scrolling);
    /// Whether a point in own coordinates lies on the contents. Override it for another shape.
    virtual bool hits(Point local);
    /// What takes a touch at a point in own coordinates: this, a descendant or none.
    DisplayObject* hitTest(Point local);

    // In the tree.
    const std::string& name() const { return _name; }
    virtual void setName(std::string name);
    Sprite* parent() const { return _parent; }
    bool onStage() const { return _onStage; }
    virtual void removeFromParent(bool dispose = false);
    /// This as a container, or none.
    Sprite* asSprite();
    const Sprite* asSprite() const;

protected:
    /// The upright rectangle around the contents after `toSpace` has mapped them from own coordinates.
    virtual Rect contentBounds(const Matrix& toSpace) const;
    /// Draws the contents. It must not change the tree.
    virtual void render(Painter& painter);

    Dispatcher* bubbleParent() const override;
    void listenerAdded(std::string_view type, Token token) override;
    void listenerRemoved(std::string_view type, Token token) override;

private:
    friend class Image;
    friend class Sprite;
    friend class Stage;
    friend class TreePainter;
    struct Extras;

    /// The two classes that the painter draws without a virtual call.
    enum class PaintAs : std::uint8_t { Other, Image, Sprite };

    Extras& extras();
    Rect boundsUnder(const Matrix& toSpace) const;
    void changeShape(double& number, double value);
    void resize(double Rect::*side, double DisplayObject::*scale, void (DisplayObject::*setScale)(double), double size);
    bool insideClip(Point local) const;
    void noteEffects();
    void dropEffects();

    // What the painter reads for every object stands together.
    PaintAs _paintAs = PaintAs::Other;
    Blend _blend = Blend::Inherit;
    bool _visible = true;
    bool _hasEffects = false; ///< a filter, clip or mask; or it is a mask
    bool _axesStale = false;
    bool _touchable = true;
    bool _touchGroup = false;
    bool _handCursor = false;
    Scrolling _scrolling = Scrolling::None;
    bool _onStage = false;
    bool _toldOnStage = false; ///< what the last stage event said
    bool _changingParent = false;
    Color _tint = WHITE;
    float _axes[4] = {1, 0, 0, 1}; ///< a, b, c, d of the matrix, kept by the painter
    Point _position;
    Point _pivot;
    double _alpha = 1;
    double _scaleX = 1;
    double _scaleY = 1;
    double _rotation = 0;
    std::unique_ptr<Extras> _extras; ///< what few objects have

    Sprite* _parent = nullptr;
    std::string _name;
};

} // namespace eng
