#include "engine/formats/Zip.h"
#include "tools/server/Handlers.h"

#include <regex>

namespace backend {
namespace {

constexpr size_t LONGEST_NAME = 200;

std::string dataFile(const Visit& visit, const std::string& file) {
    std::optional<std::string> bytes = readFile(std::filesystem::path(visit.settings.dataFolder) / file);
    if (!bytes)
        throw Refusal(Status::NOT_FOUND, "There is no such file");
    return std::move(*bytes);
}

/// Only names of these few shapes lead to a file, and none of the shapes has room for a step out of the data.
bool isShaped(const std::string& name, const std::regex& shape, std::smatch& parts) {
    return name.size() <= LONGEST_NAME && std::regex_match(name, parts, shape);
}

} // namespace

Reply serveAsset(const Visit& visit) {
    static const std::regex LIST(R"(version_AND_[HS]D\.xml)");
    static const std::regex PACK(R"((art/AND_HD|art/AND_SD|config|sounds)(/\w[\w .-]*\.zip))");
    std::smatch parts;
    if (isShaped(visit.rest, LIST, parts))
        return {.type = "application/xml", .body = dataFile(visit, visit.rest)};
    if (isShaped(visit.rest, PACK, parts)) {
        const std::string folder = parts.str(1);
        const std::string stored = folder == "art/AND_HD" ? "art" : folder == "art/AND_SD" ? "art_SD" : folder;
        return {.type = "application/zip", .body = dataFile(visit, stored + parts.str(2))};
    }
    throw Refusal(Status::NOT_FOUND, "There is no such file");
}

Reply serveLanguage(const Visit& visit) {
    const eng::Zip pack(eng::toBytes(dataFile(visit, "config/localization.zip")));
    const std::optional<std::string> tokens = pack.text("localization/" + visit.rest);
    if (!tokens)
        throw Refusal(Status::NOT_FOUND, "There is no such language");
    return {.type = "application/xml", .body = *tokens};
}

Reply servePortrait(const Visit& visit) {
    static const std::regex PICTURE(R"(\w+\.png)");
    if (std::smatch parts; !isShaped(visit.rest, PICTURE, parts))
        throw Refusal(Status::NOT_FOUND, "There is no such picture");
    return {.type = "image/png", .body = dataFile(visit, "practice/" + visit.rest)};
}

} // namespace backend
