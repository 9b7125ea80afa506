/*
 * Carries queued files from their source to the manager, then builds atlases and fonts. `start`
 * opens several chains of `startNextFile`, `read` and `onRead`; a file ends in `finishIfDecoded`
 * once its pictures are decoded, which starts the next file or, after the last one, the XML pass.
 * Descriptions met on the way wait in `_descriptions` and are built one per tick, since their
 * pictures may arrive later. Failures of single files or entries are logged or emitted, and the
 * run goes on.
 */
#include "assets/loading/AssetLoad.h"

#include "assets/AssetName.h"
#include "assets/loading/PackLimits.h"
#include "assets/loading/TextureRestore.h"
#include "core/log/Log.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "engine/sound/Sound.h"
#include "engine/text/Fonts.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {

namespace {

constexpr double PROGRESS_PART_ASSETS = 0.9;
constexpr double PROGRESS_PART_XMLS = 0.1;
/// Reading is this much of a file's work.
constexpr double PROGRESS_PART_READING = 0.8;
constexpr double TICK_MS = 1;

constexpr std::string_view ATLAS_ROOT = "TextureAtlas";
constexpr std::string_view FONT_ROOT = "font";

bool isSound(std::string_view extension) {
    return extension == "mp3" || extension == "mpeg";
}

bool isPicture(std::string_view extension) {
    return extension == "png" || extension == "jpg" || extension == "jpeg" || extension == "gif";
}

// "zip" is not among them, so a pack inside a pack is passed over.
bool isAsset(std::string_view extension) {
    return isSound(extension) || isPicture(extension) || extension == "atf" || extension == "xml" ||
           extension == "json";
}

/// The first byte behind a byte-order mark and white space; 0 when there is none.
char firstSignificantByte(std::string_view bytes) {
    using namespace std::string_view_literals;
    // The order matters: the four-byte mark FF FE 00 00 begins with the two-byte mark FF FE, which
    // would match too early. One mark at most is removed.
    for (const std::string_view mark :
         {"\0\0\xFE\xFF"sv, "\xFF\xFE\0\0"sv, "\xEF\xBB\xBF"sv, "\xFE\xFF"sv, "\xFF\xFE"sv}) {
        if (bytes.starts_with(mark)) {
            bytes.remove_prefix(mark.size());
            break;
        }
    }
    // Zero bytes are skipped as well: in big-endian UTF-16 a "{" is 00 7B, and the brace is still
    // found.
    const size_t first = bytes.find_first_not_of("\0\n\r "sv);
    return first == bytes.npos ? '\0' : bytes[first];
}

/// The name of the picture that an atlas or font description belongs to.
std::string pictureNameOf(const XmlNode& description) {
    if (description.name() == ATLAS_ROOT)
        return AssetName(description.attr("imagePath")).name;
    // For a font only the first page counts. Without one the name is empty.
    const XmlNode* pages = description.child("pages");
    const XmlNode* page = pages ? pages->child("page") : nullptr;
    return page ? AssetName(page->attr("file")).name : "";
}

void nextTick(Object* owner, std::function<void()> step) {
    after(TICK_MS, std::move(step), owner);
}

template <class... Parts>
void logError(std::string_view text, const Parts&... parts) {
    Log::e(concat(AssetManagerZip::LOG_CH, text), parts...);
}

} // namespace

AssetLoad::AssetLoad(AssetManagerZip* manager, std::vector<QueuedAsset> queue, Callback<double> onProgress)
    : _manager(manager), _onProgress(std::move(onProgress)) {
    for (QueuedAsset& asset : queue)
        _files.push_back({std::move(asset)});
}

void AssetLoad::start() {
    holdSelf(true);
    _manager->_loads.push_back(this);
    // Each finished file starts one more, so this sets how many are under way at once. A setting
    // of 0 or less still gives one.
    for (int connection = 0; connection < std::max(1, _manager->numConnections); ++connection)
        startNextFile();
}

void AssetLoad::dispose() {
    std::erase_if(_manager->_loads, [this](const Weak<AssetLoad>& load) { return load == this; });
    // A cancelled run must report no more progress, so the callback goes here; `finish` copies it
    // beforehand for that reason.
    _onProgress.reset();
    Object::dispose();
}

void AssetLoad::startNextFile() {
    if (_started != _files.size())
        read(_files[_started++]);
}

void AssetLoad::read(File& file) {
    AssetSource::read(
        file.source, [this, &file](RawAsset raw) { onRead(file, std::move(raw)); },
        [this, &file](double ratio) { setProgress(file, PROGRESS_PART_READING * std::min(ratio, 1.0)); }, this);
}

void AssetLoad::onRead(File& file, RawAsset raw) {
    if (raw.failure == RawAsset::Failure::Io) {
        logError("IO error:", raw.error);
        _manager->emit(AssetManagerZip::IO_ERROR, file.source);
    } else if (raw.failure == RawAsset::Failure::Security) {
        logError("security error:", raw.error);
        _manager->emit(AssetManagerZip::SECURITY_ERROR, file.source);
    } else if (raw.extension == "zip") {
        if (!storePack(file, std::move(raw.bytes)))
            return read(file);
    } else {
        storeSingleFile(file, std::move(raw));
    }
    // A failed file ends here too, so the others still load and the XML pass is still reached.
    finishIfDecoded(file);
}

void AssetLoad::setProgress(File& file, double progress) {
    // Never goes back, even when a damaged pack makes the file be read again from the start.
    file.progress = std::max(file.progress, progress);
    double sum = 0;
    for (const File& each : _files)
        sum += each.progress;
    // With one of two files done and the other half read, the sum is 1 + 0.8 * 0.5 = 1.4, and 0.9
    // * 0.7 = 0.63 is reported.
    _onProgress(PROGRESS_PART_ASSETS * (sum / static_cast<double>(_files.size())));
}

void AssetLoad::finishIfDecoded(File& file) {
    // Pictures are still being decoded; the last of them calls this again from `storePicture`.
    if (file.decoding > 0)
        return;
    setProgress(file, 1);
    // Whoever heard of the progress, or of an error, may have cancelled.
    if (disposed())
        return;
    if (++_finished == _files.size())
        startXmlPass();
    else
        startNextFile();
}

/// The assets among the entries. Throws when the bytes are no archive, or too large a one; a damaged entry is left out,
/// unless all must be whole.
std::vector<AssetLoad::Entry> AssetLoad::unpack(Bytes bytes, bool whole) {
    const Zip pack(std::move(bytes));
    PackLimits::checkContents(pack);
    std::vector<Entry> entries;
    for (size_t index = 0; index < pack.count(); ++index) {
        const std::string path = pack.name(index);
        try {
            // The extension is checked first, so entries of other kinds are never unpacked.
            if (isAsset(AssetName(path).extension))
                entries.push_back({path, pack.bytes(index)});
        } catch (const Error& error) {
            if (whole)
                throw;
            logError("::processRawAsset - no file or url", path, error);
        }
    }
    return entries;
}

/// False when the pack is damaged and another now lies in its place.
bool AssetLoad::storePack(File& file, Bytes bytes) {
    std::vector<Entry> entries;
    try {
        // With an installed pack to fall back on, one damaged entry is enough to reject the stored
        // one. Without it, whatever can still be read is used.
        entries = unpack(std::move(bytes), AssetSource::hidesInstalled(file.source));
    } catch (const Error& error) {
        logError("::onParseErrorZip - Parse error:", error.message());
        // This cannot go round for ever: once the stored pack is removed, a second failure finds
        // nothing to drop and ends with PARSE_ERROR.
        if (AssetSource::dropStored(file.source))
            return false;
        _manager->emit(AssetManagerZip::PARSE_ERROR, file.source);
        return true;
    }
    Log::i(concat(AssetManagerZip::LOG_CH, "::processRawAsset - zip"));
    for (Entry& entry : entries) {
        // Caught for each entry, so one that cannot be parsed does not cost the rest of the pack.
        try {
            storeEntry(file, std::move(entry));
        } catch (const std::exception& error) {
            logError("::processRawAsset - error", error);
        }
    }
    return true;
}

// Assets of a pack are named after their entry, not after the queued file. The last branch can
// only be JSON, since `unpack` keeps no other kind that is not handled before it.
void AssetLoad::storeEntry(File& file, Entry entry) {
    const AssetName asset(entry.path);
    if (isSound(asset.extension))
        _manager->addSound(asset.name, make<Sound>(std::move(entry.bytes), asset.name));
    else if (isPicture(asset.extension))
        storePicture(file, asset.name, entry.path, std::move(entry.bytes));
    else if (asset.extension == "atf")
        _manager->addTexture(asset.name, Texture::fromCompressed(entry.bytes));
    else if (asset.extension == "xml")
        storeXml(asset.name, parseXml(asText(entry.bytes)));
    else
        _manager->addObject(asset.name, parseJson(asText(entry.bytes)));
}

// The asset takes the name given in the queue. Apart from sounds and pictures, the content decides
// its kind, not the extension.
void AssetLoad::storeSingleFile(File& file, RawAsset raw) {
    try {
        if (isSound(raw.extension))
            _manager->addSound(file.name, make<Sound>(std::move(raw.bytes), file.name));
        else if (isPicture(raw.extension))
            storePicture(file, file.name, "", std::move(raw.bytes));
        else
            storeByContent(file.name, std::move(raw.bytes));
    } catch (const Error&) {
        _manager->emit(AssetManagerZip::PARSE_ERROR, file.name);
    }
}

void AssetLoad::storeByContent(const std::string& name, Bytes bytes) {
    // An empty file yields 0 here and is kept as a byte array, like any content that starts with
    // none of these marks.
    const char first = firstSignificantByte(asText(bytes));
    if (first == '{' || first == '[')
        _manager->addObject(name, parseJson(asText(bytes)));
    else if (first == '<')
        storeXml(name, parseXml(asText(bytes)));
    else
        _manager->addByteArray(name, std::move(bytes));
}

void AssetLoad::storePicture(File& file, const std::string& name, const std::string& entry, Bytes bytes) {
    const auto onLoaded = [this, &file, name, entry](const Ref<Texture>& texture) {
        if (texture) {
            // Source and entry together tell where the picture came from; for a file outside a
            // pack the entry is empty.
            TextureRestore::install(_manager, texture, file.source, entry);
            _manager->addTexture(name, texture);
        } else {
            logError("::processRawAsset - error", "cannot decode", file.source, entry);
        }
        --file.decoding;
        finishIfDecoded(file);
    };
    // Counted before decoding begins, so that `finishIfDecoded` at the end of `onRead` waits for
    // it.
    ++file.decoding;
    loadTexture(std::move(bytes), onLoaded, this);
}

void AssetLoad::storeXml(const std::string& name, XmlNode xml) {
    if (xml.name() == ATLAS_ROOT || xml.name() == FONT_ROOT)
        _descriptions.push_back(std::move(xml));
    else
        _manager->addXml(name, std::move(xml));
}

// Atlases go first: the picture of a font may lie in one.
void AssetLoad::startXmlPass() {
    std::stable_partition(_descriptions.begin(), _descriptions.end(),
                          [](const XmlNode& xml) { return xml.name() == ATLAS_ROOT; });
    nextTick(this, [this] { passXml(0); });
}

void AssetLoad::passXml(size_t index) {
    if (index == _descriptions.size())
        return nextTick(this, [this] { finish(); });
    try {
        buildFromXml(std::move(_descriptions[index]));
    } catch (const Error& error) {
        logError("::processRawAsset - error", error);
    }
    // Scheduled outside the `try`, so a description that fails is logged and the next one still
    // gets its turn.
    nextTick(this, [this, index] { passXml(index + 1); });
    // Dividing by one more than the count leaves the last step to `finish`: three descriptions
    // report 0.925, 0.95 and 0.975.
    const double share = static_cast<double>(index + 1) / static_cast<double>(_descriptions.size() + 1);
    _onProgress(PROGRESS_PART_ASSETS + PROGRESS_PART_XMLS * share);
}

void AssetLoad::buildFromXml(XmlNode xml) {
    const std::string name = pictureNameOf(xml);
    const Ref<Texture> texture = _manager->getTexture(name);
    // Without its picture a description is dropped silently.
    if (!texture)
        return;
    const bool isAtlas = xml.name() == ATLAS_ROOT;
    if (isAtlas)
        _manager->addTextureAtlas(name, make<Atlas>(texture, xml));
    else
        fonts().addBitmap(name, texture, xml);
    // The atlas or font has the picture from here on, so it no longer stands in the manager as a
    // texture of its own.
    _manager->removeTexture(name, false);
    if (isAtlas ? _manager->keepAtlasXmls : _manager->keepFontXmls)
        _manager->addXml(name, std::move(xml));
}

void AssetLoad::finish() {
    // Copied because `dispose` resets the member. Disposing first means that whoever hears the 1
    // finds this run already gone from the manager's `_loads`.
    const Callback<double> onProgress = _onProgress;
    dispose();
    onProgress(1);
}

} // namespace game
