#include "assets/AssetStores.h"

#include "core/text/FontManager.h"
#include "core/text/LangManager.h"
#include "engine/formats/Unicode.h"
#include "engine/sound/Sound.h"

#include <algorithm>

namespace game {

namespace {

/// The stored value, or none.
template <class Store>
const typename Store::mapped_type* lookUp(const Store& store, std::string_view name) {
    const auto found = store.find(name);
    return found == store.end() ? nullptr : &found->second;
}

template <class Store>
auto* lookUpObject(const Store& store, std::string_view name) {
    const auto* found = lookUp(store, name);
    return found ? found->get() : nullptr;
}

AssetStores::Names sorted(AssetStores::Names names) {
    std::stable_sort(names.begin(), names.end(), [](const auto& a, const auto& b) { return compareNoCase(a, b) < 0; });
    return names;
}

template <class Store>
AssetStores::Names namesIn(const Store& store, std::string_view prefix) {
    AssetStores::Names names;
    for (auto entry = store.lower_bound(prefix); entry != store.end() && entry->first.starts_with(prefix); ++entry)
        names.push_back(entry->first);
    return sorted(std::move(names));
}

template <class Store, class Picture>
void replacePicture(Store& store, const std::string& name, const Ref<Picture>& picture) {
    if (!picture)
        return;
    const Ref<Picture> replaced = std::exchange(store[name], picture);
    if (replaced && replaced != picture)
        replaced->dispose();
}

template <class Store>
void removePicture(Store& store, const std::string& name, bool dispose) {
    const auto removed = store.extract(name);
    if (removed && dispose)
        removed.mapped()->dispose();
}

void useAsianFont(Value document) {
    const auto isNested = [](const Value& value) { return value.isObject() || value.isList() || value.isNone(); };
    if (document.isList()) {
        for (const Value& item : document.items())
            useAsianFont(item);
    } else if (document.isObject()) {
        if (!isNested(document["fontName"]))
            document.set("fontName", FontManager::FONT_ASIAN);
        for (const Value::Entry& entry : document.entries())
            useAsianFont(entry.value);
    }
}

} // namespace

Ref<Texture> AssetStores::getTexture(std::string_view name) const {
    if (Texture* plain = lookUpObject(_textures, name))
        return plain;
    if (const auto known = _homes.find(name); known != _homes.end())
        return known->second->get(name);
    for (const auto& [atlasName, atlas] : _atlases) {
        if (Ref<Texture> texture = atlas->get(name)) {
            _homes.emplace(name, atlas);
            return texture;
        }
    }
    return nullptr;
}

Atlas* AssetStores::getTextureAtlas(std::string_view name) const {
    return lookUpObject(_atlases, name);
}

Sound* AssetStores::getSound(std::string_view name) const {
    return lookUpObject(_sounds, name);
}

const XmlNode* AssetStores::getXml(std::string_view name) const {
    return lookUp(_xmls, name);
}

Value AssetStores::getObject(std::string_view name) const {
    const Value* object = lookUp(_objects, name);
    if (!object)
        return {};
    if (LangManager::currentLanguageName() != LangManager::JA)
        return *object;
    const auto [asian, isNew] = _objectsAsian.try_emplace(std::string(name));
    if (isNew) {
        asian->second = object->copy();
        useAsianFont(asian->second);
    }
    return asian->second;
}

const Bytes* AssetStores::getByteArray(std::string_view name) const {
    return lookUp(_byteArrays, name);
}

Ref<Channel> AssetStores::playSound(std::string_view name, double startMs, int loops, double volume) const {
    Sound* sound = getSound(name);
    return sound ? sound->play(startMs, loops, volume) : nullptr;
}

AssetStores::Names AssetStores::getTextureNames(std::string_view prefix) const {
    Names names = namesIn(_textures, prefix);
    for (const auto& [atlasName, atlas] : _atlases)
        for (std::string& name : atlas->names(prefix))
            names.push_back(std::move(name));
    return sorted(std::move(names));
}

std::vector<Ref<Texture>> AssetStores::getTextures(std::string_view prefix) const {
    std::vector<Ref<Texture>> textures;
    for (const std::string& name : getTextureNames(prefix))
        textures.push_back(getTexture(name));
    return textures;
}

AssetStores::Names AssetStores::getTextureAtlasNames(std::string_view prefix) const {
    return namesIn(_atlases, prefix);
}

AssetStores::Names AssetStores::getSoundNames(std::string_view prefix) const {
    return namesIn(_sounds, prefix);
}

AssetStores::Names AssetStores::getXmlNames(std::string_view prefix) const {
    return namesIn(_xmls, prefix);
}

AssetStores::Names AssetStores::getObjectNames(std::string_view prefix) const {
    return namesIn(_objects, prefix);
}

AssetStores::Names AssetStores::getByteArrayNames(std::string_view prefix) const {
    return namesIn(_byteArrays, prefix);
}

void AssetStores::addTexture(const std::string& name, Ref<Texture> texture) {
    replacePicture(_textures, name, texture);
}

void AssetStores::addTextureAtlas(const std::string& name, Ref<Atlas> atlas) {
    _homes.clear();
    replacePicture(_atlases, name, atlas);
}

void AssetStores::addSound(const std::string& name, Ref<Sound> sound) {
    if (sound)
        _sounds[name] = std::move(sound);
}

void AssetStores::addXml(const std::string& name, XmlNode xml) {
    _xmls[name] = std::move(xml);
}

void AssetStores::addObject(const std::string& name, Value object) {
    if (object.isNone())
        return;
    _objects[name] = std::move(object);
    _objectsAsian.erase(name);
}

void AssetStores::addByteArray(const std::string& name, Bytes bytes) {
    _byteArrays[name] = std::move(bytes);
}

void AssetStores::removeTexture(const std::string& name, bool dispose) {
    removePicture(_textures, name, dispose);
}

void AssetStores::removeTextureAtlas(const std::string& name, bool dispose) {
    _homes.clear();
    removePicture(_atlases, name, dispose);
}

void AssetStores::removeSound(const std::string& name) {
    _sounds.erase(name);
}

void AssetStores::removeXml(const std::string& name) {
    _xmls.erase(name);
}

void AssetStores::removeObject(const std::string& name) {
    _objects.erase(name);
    _objectsAsian.erase(name);
}

void AssetStores::removeByteArray(const std::string& name) {
    _byteArrays.erase(name);
}

void AssetStores::dispose() {
    disposeAssets();
    Dispatcher::dispose();
}

void AssetStores::disposeAssets() {
    for (auto& [name, texture] : _textures)
        texture->dispose();
    _homes.clear();
    for (auto& [name, atlas] : _atlases)
        atlas->dispose();
    for (auto& [name, xml] : _xmls)
        xml = {};
    for (auto& [name, bytes] : _byteArrays)
        bytes = Bytes();
}

void AssetStores::clearStores() {
    disposeAssets();
    _textures.clear();
    _homes.clear();
    _atlases.clear();
    _sounds.clear();
    _xmls.clear();
    _objects.clear();
    _objectsAsian.clear();
    _byteArrays.clear();
}

} // namespace game
