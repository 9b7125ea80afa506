#pragma once

#include "assets/AssetManagerZip.h"
#include "core/text/LangManager.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"

#include <initializer_list>
#include <string>
#include <string_view>

namespace eng {
class Armature;
}

namespace game {

/// A sprite that builds itself from the layout named like it. A subclass names layout and registry, calls construct()
/// (from made() at the earliest), and wires its nodes in onConstructComplete():
///
///     setToken("Header.tfTitle", "start_lvl_title", level);
///     hideNodes({"IconLock", "IconSale"});
///     _count = &field("tfCount");
class GUIView : public Sprite {
public:
    static constexpr const char* LOG = "framework.display.guiview";

    /// The rare ways to build.
    struct Mode {
        bool isCreateBySkeleton = false; ///< from the document "skeleton", with the layout's groups on its bones
        bool isFluidScaleMode = false;   ///< the first level spreads with the application's scale
        bool isConvertSkeletonData = true;
        bool isScale = true; ///< the view takes the application's scale
        bool isScaleDownToScreen = false;
    };

    /// A plain view of a whole layout; none when the registry lacks it.
    static Ref<GUIView> createAndConstructGUIView(AssetManagerZip* assetManager, std::string viewName);
    static Ref<GUIView> createAndConstructGUIView(AssetManagerZip* assetManager, std::string viewName, Mode mode);

    explicit GUIView(AssetManagerZip* assetManager = nullptr, std::string viewClassName = {});
    /// Lets go of the registry; whoever made that purges it.
    void dispose() override;

    // What it is built from.
    AssetManagerZip* assetManager() const { return _assetManager; }
    /// The name of the layout: the one that was given, else that of the class.
    const std::string& viewClassName() const;
    const Mode& mode() const { return _mode; }
    Armature* armature() const { return _armature; }

    // Nodes that must be there, by the paths of GUIHelper. These throw when one is missing or of another kind.
    DisplayObject& node(std::string_view path);
    Sprite& sprite(std::string_view path);
    TextField& field(std::string_view path);

    // Nodes that may be missing; nothing is logged.
    DisplayObject* findNode(std::string_view path);
    /// By names alone, without alternatives and indices.
    DisplayObject* getChildByPath(std::string_view path);

    // Filling it. A missing node is logged and skipped.
    TextField* setText(std::string_view path, std::string text);
    /// The text of a token in the player's language.
    template <class... A>
    TextField* setToken(std::string_view path, std::string_view token, const A&... arguments) {
        return setText(path, LangManager::get(token, arguments...));
    }
    void showNode(std::string_view path, bool visible = true);
    void hideNodes(std::initializer_list<std::string_view> paths);
    /// Shrinks the picture to a placeholder and puts it in the middle of that.
    void putPicture(std::string_view path, Ref<DisplayObject> picture);
    /// The picture of that name, from the view's own packs or the global ones. Never none: see TesselAssets::getImage.
    Ref<DisplayObject> picture(std::string_view name) const;

protected:
    /// Builds the whole layout, or its node at a dotted path. False when that is missing; the hook then does not run.
    bool construct(std::string_view path = {});
    virtual void onConstructComplete() {}

    Ref<AssetManagerZip> _assetManager;
    mutable std::string _viewClassName;
    Mode _mode;

private:
    Ref<Armature> _armature;
};

} // namespace game
