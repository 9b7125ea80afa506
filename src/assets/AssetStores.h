#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"
#include "engine/formats/Xml.h"
#include "engine/graphics/Atlas.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace eng {
class Channel;
class Sound;
} // namespace eng

namespace game {

/// Assets by name. Each kind has names of its own, so an atlas and a skeleton may be called the same. The stores own
/// what they hold: replacing, removing and disposing free it.
class AssetStores : public Dispatcher {
public:
    using Names = std::vector<std::string>;

    /// Frees textures, atlases, documents and bytes. The names stay and answer with empty assets.
    void dispose() override;

    // One asset; none (for an object: undefined) when the name is unknown.
    /// A plain texture hides a picture of the same name in an atlas.
    Ref<Texture> getTexture(std::string_view name) const;
    Atlas* getTextureAtlas(std::string_view name) const;
    Sound* getSound(std::string_view name) const;
    const XmlNode* getXml(std::string_view name) const;
    /// In Japanese a copy, made once, in which every "fontName" names the Asian font.
    Value getObject(std::string_view name) const;
    const Bytes* getByteArray(std::string_view name) const; ///< nothing here calls it
    Ref<eng::Channel> playSound(std::string_view name, double startMs = 0, int loops = 0, double volume = 1) const;

    // All that begin with a prefix, sorted without regard to case; "x10" comes before "x2".
    Names getTextureNames(std::string_view prefix = "") const;
    std::vector<Ref<Texture>> getTextures(std::string_view prefix = "") const;
    Names getTextureAtlasNames(std::string_view prefix = "") const;
    Names getSoundNames(std::string_view prefix = "") const; ///< nothing here calls it
    Names getXmlNames(std::string_view prefix = "") const;
    Names getObjectNames(std::string_view prefix = "") const;
    Names getByteArrayNames(std::string_view prefix = "") const; ///< nothing here calls it

    // Adding replaces what had the name. Adding none, as a failed lookup gives it, changes nothing.
    void addTexture(const std::string& name, Ref<Texture> texture);
    void addTextureAtlas(const std::string& name, Ref<Atlas> atlas);
    void addSound(const std::string& name, Ref<Sound> sound);
    void addXml(const std::string& name, XmlNode xml);
    void addObject(const std::string& name, Value object);
    void addByteArray(const std::string& name, Bytes bytes);

    // Removing. Without `dispose`, whoever still uses the picture keeps it.
    void removeTexture(const std::string& name, bool dispose = true);
    void removeTextureAtlas(const std::string& name, bool dispose = true);
    void removeSound(const std::string& name); ///< nothing here calls it
    void removeXml(const std::string& name);
    void removeObject(const std::string& name);    ///< nothing here calls it
    void removeByteArray(const std::string& name); ///< nothing here calls it

protected:
    /// Frees all assets and forgets their names.
    void clearStores();

private:
    template <class T>
    using Store = std::map<std::string, T, std::less<>>;

    void disposeAssets();

    Store<Ref<Texture>> _textures; ///< those that no atlas or font has taken
    Store<Ref<Atlas>> _atlases;
    mutable Store<Atlas*> _homes; ///< the atlas in which a picture was found, until the atlases change
    Store<Ref<Sound>> _sounds;
    Store<XmlNode> _xmls;
    Store<Value> _objects;
    mutable Store<Value> _objectsAsian;
    Store<Bytes> _byteArrays;
};

} // namespace game
