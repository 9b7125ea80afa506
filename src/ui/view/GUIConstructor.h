#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string_view>

namespace eng {
class Armature;
class Atlas;
} // namespace eng

namespace game {

class AssetStores;
class GUIView;

/// Turns a layout document into a display tree; views reach it through GUIView::construct().
///
/// Each node becomes a text field, or a sprite whose child 0 is the picture of the node's name (for a placeholder, a
/// transparent one of the node's size); the node's own children follow.
class GUIConstructor {
public:
    static constexpr const char* LOG = "framework.display.guiconstructor";

    struct Result {
        bool built = false;
        Ref<Armature> armature; ///< of a view that is built from a skeleton
    };

    // Once, before the first view. `qualityCoeff` multiplies every length: 1 with high-resolution art, else 0.5.
    static void initialize(int stageWidth = 0, int stageHeight = 0, double appScaleX = 1, double appScaleY = 1,
                           double qualityCoeff = 1);
    static bool isInitialized();
    static void dispose();
    /// Searched for pictures that a view's own registry lacks.
    static void setCommonTextureAtlas(Ref<Atlas> atlas); ///< nothing here calls it

    /// Fills the view from the document named like it, or from the node at a dotted path of that. Throws for a text
    /// filter of an unknown kind.
    static Result construct(GUIView* target, AssetStores* assetManager, std::string_view path = {});
};

} // namespace game
