#include "assets/loading/TextureRestore.h"

#include "assets/loading/AssetSource.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/formats/Zip.h"
#include "engine/graphics/ImageCodec.h"

namespace game {

namespace {

/// None when the pack is no longer what it was; the texture then stays empty.
std::optional<Bytes> entryOf(Bytes pack, const std::string& entry) {
    try {
        return Zip(std::move(pack)).bytes(entry);
    } catch (const Error&) {
        return std::nullopt;
    }
}

} // namespace

void TextureRestore::install(AssetManagerZip* manager, Texture* texture, std::string source, std::string entry) {
    TextureRestore restore;
    restore._manager = manager;
    restore._texture = texture;
    restore._source = std::move(source);
    restore._entry = std::move(entry);
    texture->onRestore([restore] { restore.begin(); }, texture);
}

void TextureRestore::begin() const {
    if (_manager)
        ++_manager->_numLostTextures;
    if (!_entry.empty())
        Log::w("[AssetManagerZip]::onRestore - Bitmap");
    const auto onRead = [restore = *this](RawAsset raw) {
        if (raw.failure == RawAsset::Failure::None)
            restore.upload(std::move(raw.bytes));
        restore.count();
    };
    AssetSource::read(_source, onRead, {}, _texture);
}

void TextureRestore::upload(Bytes file) const {
    std::optional<Bytes> picture = _entry.empty() ? std::move(file) : entryOf(std::move(file), _entry);
    const auto onDecoded = [texture = _texture](std::optional<Bitmap> bitmap) {
        if (bitmap)
            texture->upload(*bitmap);
    };
    if (picture)
        decodeImage(std::move(*picture), onDecoded, _texture);
}

void TextureRestore::count() const {
    if (_manager && ++_manager->_numRestoredTextures == _manager->_numLostTextures)
        _manager->emit(AssetManagerZip::TEXTURES_RESTORED);
}

} // namespace game
