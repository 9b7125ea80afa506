#pragma once

#include "engine/graphics/Bitmap.h"

#include <string>

namespace kit {

/// Writes pictures/<name>.png in the build folder, for a person to look at, and returns the file's path.
std::string savePicture(const std::string& name, const eng::Bitmap& picture);
/// The same with what the stage shows now; for a kit::PictureTest.
std::string savePicture(const std::string& name);

} // namespace kit
