#include "kit/Folders.h"

namespace kit {

std::string sourceFolder() {
    return SOURCE_FOLDER;
}

std::string buildFolder() {
    return BUILD_FOLDER;
}

} // namespace kit
