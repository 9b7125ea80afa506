#include "kit/SmallArt.h"

#include "core/log/Log.h"
#include "engine/formats/ZipWriter.h"
#include "engine/graphics/ImageCodec.h"

namespace kit {

using namespace game;

Bytes pngFile(int width, int height, Argb color) {
    return encodePng(Bitmap(width, height, color));
}

Bytes zipFile(const PackEntries& entries) {
    ZipWriter writer;
    for (const auto& [path, content] : entries)
        writer.add(path, content, ZipWriter::Packing::Stored);
    return writer.finish();
}

std::string atlasXml(const std::string& imagePath, const std::vector<std::string>& names) {
    std::string xml = "<TextureAtlas imagePath='" + imagePath + "'>";
    for (size_t i = 0; i < names.size(); ++i)
        xml += concat("<region name='", names[i], "' x='0' y='0' w='", 10 * (i + 1), "' h='10'/>");
    return xml + "</TextureAtlas>";
}

Ref<Atlas> makeAtlas(const std::vector<std::string>& names) {
    const Bitmap picture(10 * static_cast<int>(names.size() + 1), 10, 0xFFFFFFFF);
    return make<Atlas>(make<Texture>(picture), atlasXml("atlas.png", names));
}

LoggedErrors::LoggedErrors() {
    Log::setErrorLog([this](Printables arguments) { lines.push_back(joined(arguments)); });
}

LoggedErrors::~LoggedErrors() {
    Log::setErrorLog({});
}

} // namespace kit
