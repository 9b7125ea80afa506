#pragma once

#include "engine/base/Bytes.h"
#include "engine/graphics/Atlas.h"

#include <string>
#include <utility>
#include <vector>

// Art made on the spot, for tests that need to know exactly what is in it.
namespace kit {

using PackEntries = std::vector<std::pair<std::string, eng::Bytes>>;

/// A PNG file of one colour.
eng::Bytes pngFile(int width, int height, eng::Argb color = 0xFFFFFFFF);
eng::Bytes zipFile(const PackEntries& entries);
/// The description of an atlas whose n-th picture is 10 × n pixels wide and 10 high, so its width tells which it is.
std::string atlasXml(const std::string& imagePath, const std::vector<std::string>& names);
eng::Ref<eng::Atlas> makeAtlas(const std::vector<std::string>& names);

/// The texts of the error lines that the game logs while this object lives.
class LoggedErrors {
public:
    LoggedErrors();
    ~LoggedErrors();

    std::vector<std::string> lines;
};

} // namespace kit
