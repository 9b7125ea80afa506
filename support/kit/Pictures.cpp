#include "kit/Pictures.h"

#include "engine/base/Error.h"
#include "engine/display/Stage.h"
#include "engine/graphics/ImageCodec.h"
#include "kit/Folders.h"

#include <filesystem>
#include <fstream>

namespace kit {

std::string savePicture(const std::string& name, const eng::Bitmap& picture) {
    const std::filesystem::path path = buildFolder() + "/pictures/" + name + ".png";
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    if (!(file << eng::asText(eng::encodePng(picture)) << std::flush))
        throw eng::Error("Cannot write " + path.string());
    return path;
}

std::string savePicture(const std::string& name) {
    return savePicture(name, eng::stage().capture());
}

} // namespace kit
