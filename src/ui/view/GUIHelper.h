#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Reaches into a display tree that was built from a layout. What is missing is logged as a warning and skipped.
///
/// A path is steps with "." between them: a child's name, or ">N" for the child at that index (">" is 0, a node's own
/// picture). "|" parts alternatives: "BtnCloseViolet|BtnClose".
struct GUIHelper {
    // Looking up.
    static DisplayObject* getChildByPath(std::string_view path, DisplayObject* root, bool warn = true);
    /// None also when the node is of another kind.
    template <class T>
    static T* getChildByPath(std::string_view path, DisplayObject* root) {
        return dynamic_cast<T*>(getChildByPath(path, root));
    }
    /// One alternative. An index past the end, and a name below a picture, are skipped.
    static DisplayObject* getChild(std::string_view path, DisplayObject* root, bool warn = true);

    // Changing a node; each gives what the lookup found.
    static DisplayObject* setText(std::string text, std::string_view path, DisplayObject* root);
    static DisplayObject* hideChildByPath(std::string_view path, DisplayObject* root);
    static DisplayObject* showChildByPath(std::string_view path, DisplayObject* root); ///< nothing here calls it
    static DisplayObject* toggleChildByPath(bool visible, std::string_view path, DisplayObject* root);
    static void setVisible(bool visible, std::initializer_list<DisplayObject*> objects);
    static void grayFilter(DisplayObject* object);
    /// For a group where a tap puts one thing in the place of another: its parts lose the touch that is on them, and
    /// take none until a double tap would be over.
    static void ignoreDoubleTap(Sprite& group);

    // Placing an object that is, or will be, a child of `reference`.
    static void centerHorizontally(DisplayObject* object, const DisplayObject* reference, double width = 0);
    static void centerVertically(DisplayObject* object, const DisplayObject* reference, double height = 0);
    /// Shrinks the object until neither side is longer than the box's longer one, and centres it.
    static void fitAndAlign(DisplayObject* object, const DisplayObject* box);
    static void fitAndAddToContainer(Ref<DisplayObject> object, DisplayObject* container);
    /// Moves the elements into the container; they keep their places on the screen. For a control give its node.
    static Sprite* wrapElements(Sprite* container, const std::vector<Ref<DisplayObject>>& elements);
};

} // namespace game
