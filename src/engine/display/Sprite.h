#pragma once

#include "engine/display/DisplayObject.h"

#include <vector>

namespace eng {

class DrawList;

/// A container of display objects. Index 0 is drawn first, at the back.
///
/// All adding ends in addAt() and all removing in removeAt(), so overriding these two is enough to see every change.
class Sprite : public DisplayObject {
public:
    Sprite();
    ~Sprite() override;

    // Adding takes the child from wherever it is. An index out of range is brought to the nearest end.
    virtual void add(Ref<DisplayObject> child);
    virtual void addAt(Ref<DisplayObject> child, int index);
    virtual void setIndex(DisplayObject* child, int index);

    // Removing. What is not a child is left alone.
    virtual void remove(DisplayObject* child, bool dispose = false);
    virtual void removeAt(int index, bool dispose = false);
    /// From `begin` to `end`, both included; an `end` below 0 or beyond the last means the last.
    virtual void removeRange(int begin, int end, bool dispose = false);
    virtual void removeAll(bool dispose = false);

    // Looking for children.
    int count() const { return static_cast<int>(_children.size()); }
    DisplayObject* at(int index) const;
    /// −1 when it is no child.
    int indexOf(const DisplayObject* child) const;
    /// The first direct child of that name, or none.
    DisplayObject* find(std::string_view name) const;
    /// At any depth, this sprite included.
    bool contains(const DisplayObject* object) const;
    /// Copy it before a loop that changes the tree.
    const std::vector<Ref<DisplayObject>>& children() const { return _children; }

    // Keeping the drawing of the contents as it is now, until the next call of either.
    void flatten();
    void unflatten();
    bool flattened() const { return _flat != nullptr; }

    /// Whether a child takes the touch. Where an override says yes without one, the sprite itself is the target.
    bool hits(Point local) override;

protected:
    Rect contentBounds(const Matrix& toSpace) const override;
    void render(Painter&) final {}

private:
    friend class DisplayObject;
    friend class Stage;
    friend class TreePainter;

    void unlink(DisplayObject& child);
    void disposeChildren();
    static void updateStage(DisplayObject& top);
    static void markStage(DisplayObject& object, bool onStage, std::vector<Ref<DisplayObject>>* marked);

    std::vector<Ref<DisplayObject>> _children;
    std::unique_ptr<DrawList> _flat;
    DisplayObject* _hit = nullptr; ///< what hits() found, for hitTest()
    bool _disposingChildren = false;
};

} // namespace eng
