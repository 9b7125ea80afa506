#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "ui/controls/UIControlEvent.h"

#include <optional>

namespace game {

class AttractionAnimation;

/// Gives behaviour to a container that a layout has built; it is no display object itself.
///
/// The container keeps its control alive, so nobody else has to. The control ends for good when the container leaves
/// the stage, and survives a move within it. Calls on one that has ended are harmless. Controls play no sounds.
class BaseControl : public Dispatcher {
public:
    /// Throws unless it is given a sprite.
    explicit BaseControl(DisplayObject* container);
    ~BaseControl() override;
    /// Ends the control before its container leaves the stage.
    void dispose() override;

    /// The container; none once that is gone.
    Sprite* getParent() const { return _parent; }
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }

    // States. An inactive control is grey; a disabled one is grey and takes no touch.
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    bool active() const { return _active; }
    void setActive(bool active);
    virtual bool visible() const;
    virtual void setVisible(bool visible);
    /// Touches alone, without the grey. A change of state or a move() undoes it.
    virtual bool touch() const;
    virtual void setTouch(bool touch);
    double alpha() const { return _alpha; }
    void setAlpha(double alpha);

    // Place and size as the control was last told them; at first those of the container.
    double x() const { return _area.x; }
    double y() const { return _area.y; }
    double width() const { return _area.width; }
    double height() const { return _area.height; }
    void setX(double x);
    void setY(double y);
    void move(double x, double y);
    /// A side that is left out goes back to its origin.
    void setSize(std::optional<double> width = {}, std::optional<double> height = {});

    // The same when the control was made.
    double originX() const { return _origin.x; }           ///< nothing here calls it
    double originY() const { return _origin.y; }           ///< nothing here calls it
    double originWidth() const { return _origin.width; }   ///< nothing here calls it
    double originHeight() const { return _origin.height; } ///< nothing here calls it

    // The container as it is now.
    int viewWidth() const;  ///< nothing here calls it
    int viewHeight() const; ///< nothing here calls it
    /// 1 when its two scales differ.
    double getScale() const; ///< nothing here calls it
    virtual void setScale(double scale);

    // A blinking copy above the control draws the eye to it.
    void setAttractive(bool attractive);
    /// Has that copy made again, after the container's looks changed.
    void invalidateView(); ///< nothing here calls it

protected:
    void made() final;

    // The two ends of its life; each is called once.
    virtual void initialize() {}
    virtual void destroy() {}
    bool ended() const { return _ended; }

    // Bringing the container in line with what was stored. Only called while there is one.
    virtual void invalidateState();
    virtual void invalidateSize();
    virtual void invalidateMovement();

    void raise(std::string_view type, std::any data = {});
    /// Stores a size without applying it.
    void noteSize(double width, double height);
    void forgetContainer() { _parent.reset(); }

private:
    void end();

    Weak<Sprite> _parent;
    std::string _name;
    Rect _origin;
    Rect _area;
    double _alpha = 1;
    bool _enabled = true;
    bool _active = true;
    bool _touch = true;
    bool _ended = false;
    Token _leaving = 0; ///< the container's listener that holds this control
    Ref<AttractionAnimation> _attraction;
};

} // namespace game
