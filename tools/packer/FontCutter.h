#pragma once

#include <string>

namespace packer {

/// A font file with only those of these letters (UTF-8) that it has. Its copyright and licence stay in it; its own
/// names go, since the licences reserve them for the unchanged font. Throws when the bytes are no font.
std::string cutFont(const std::string& font, const std::string& letters);

} // namespace packer
