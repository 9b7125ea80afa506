#pragma once

#include "assets/AssetManagerZip.h"
#include "assets/TesselAssetsEvent.h"
#include "assets/TesselAtlas.h"
#include "engine/base/Callback.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct LevelAssetNeeds;

/// The asset registry. It keeps the start packs, the sounds and the configuration for the whole run, looks names up
/// there and in the packs of the running level, and makes the managers in which screens and dialogs keep their own.
class TesselAssets : public Dispatcher {
public:
    using PackNames = std::vector<std::string>;
    static constexpr bool isFirstLoad = false;

    /// The one of this run; empty until something is loaded.
    static TesselAssets& instance();

    // The start of the application, in this order.
    /// Queues the start packs and the sounds.
    void init();
    /// Loads them, once; ends with ANIMATIONS_LOAD_COMPLETE. The progress is for the loading screen.
    void load(AssetManagerZip::Progress onProgress = {}, Object* owner = nullptr);
    bool isAllAnimationsLoaded() const { return _isAllAnimationsLoaded; } ///< nothing here calls it
    /// Loads the configuration documents and the language files.
    void loadConfig(std::function<void()> callback, Object* owner = nullptr);

    // Packs of a screen, a dialog or a level, in a new manager that the caller keeps and purges. Neither kind of
    // callback comes before the call has returned.
    static Ref<AssetManagerZip> loadNewAssets(const PackNames& names, AssetManagerZip::Progress onProgress,
                                              Object* owner = nullptr);
    static Ref<AssetManagerZip> loadNewAssets(const PackNames& names, std::function<void()> onLoaded = {},
                                              Object* owner = nullptr);
    /// "art/<name>.zip"
    static std::string packPath(std::string_view name);

    // What a level loads: before it starts, and while it runs.
    static PackNames addAssets(const LevelAssetNeeds* level);
    static PackNames addAssets2Part();
    /// The game screen hands in the manager of its level, and none when it is left.
    void setLevelAssets(Ref<AssetManagerZip> assets) { _levelAssets = std::move(assets); }
    /// That manager; between levels the global one.
    AssetManagerZip& additionalAssets() const { return _levelAssets ? *_levelAssets : *_assets; }

    // Looking up: in the global manager, then in the level's.
    AssetManagerZip& getAssets() const { return *_assets; }
    Ref<Texture> getTexture(std::string_view name) const;
    /// Never none: a black quad of 1 × 1 stands in for a missing picture.
    Ref<DisplayObject> getImage(std::string_view name) const;
    /// None, with a warning, for a missing picture.
    Ref<Image> getSkin(std::string_view name) const;
    Atlas* getAtlas(std::string_view name) const;
    /// A configuration document, layout or skeleton; undefined, with an error line, when it is missing.
    Value getConfig(std::string_view name) const;
    // In the global manager only.
    Sound* getSound(std::string_view name) const { return _assets->getSound(name); }
    const XmlNode* getLanguage(std::string_view code) const { return _assets->getXml(code); }

    /// The name with the suffix of the current language; "_en" where there are no pictures in that language.
    static std::string getLocaleAtlasName(std::string_view name);
    static Ref<Quad> createQuadRect(double width, double height, Color color = 0, double alpha = 1);

    // Art of low resolution is half as large, but its documents are written for the full size.
    static double getConstructorArtScale();
    static double getSkeletonScale(std::string_view name);
    /// Multiplies the lengths of a skeleton or layout, in place.
    static void scaleJSON(Value object, double k);
    /// Does that to every document of a manager that has just been loaded; nothing with high-resolution art.
    static void fitDocumentsToArt(const AssetStores& assets);

    // Packs that are loaded once somebody needs them.
    void loadTutorialAssets();
    AssetManagerZip* tutorialAssets() const { return _tutorialAssets; }
    /// Brings the thorns, webs and cracks of the maps into the global manager. Calls back once, whatever the load
    /// brought; at once when they are there.
    void loadMapAnim(std::function<void()> callback, Object* owner = nullptr);
    void clearAssetsAnimations();

protected:
    void made() override;

private:
    void finishStartLoad();
    void finishMapAnim();

    Ref<AssetManagerZip> _assets = make<AssetManagerZip>();
    Ref<AssetManagerZip> _assetsAnimation = make<AssetManagerZip>();
    Ref<AssetManagerZip> _levelAssets;
    Ref<AssetManagerZip> _tutorialAssets;
    std::vector<Callback<>> _waitingForMapAnim; ///< not empty while that pack is loading
    bool _isLoading = false;
    bool _isAllAnimationsLoaded = false;
};

} // namespace game
