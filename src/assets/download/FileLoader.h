#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <string>

namespace game {

/// Reads a text file of the storage in the background. It lives by itself meanwhile.
class FileLoader : public Dispatcher {
public:
    static constexpr const char* COMPLETE = "complete";

    explicit FileLoader(std::string path);

    /// Ends with COMPLETE. A file that cannot be read counts as empty.
    void load();
    const std::string& content() const { return _content; }

private:
    std::string _filePath;
    std::string _content;
};

} // namespace game
