#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Dispatcher.h"

#include <string>

namespace game {

/// Writes a file of the storage in the background, and again when that fails. It lives by itself meanwhile. The old
/// content stays until the new one is complete.
class FileSaver : public Dispatcher {
public:
    static constexpr const char* COMPLETE = "complete";
    static constexpr const char* IO_ERROR = "ioError"; ///< the last try has failed
    static constexpr int MAX_TRIES = 3;

    FileSaver(std::string path, Bytes bytes);

    void start();

private:
    void onWritten(bool written);

    std::string _path;
    Bytes _bytes;
    int _tries = 0;
};

} // namespace game
