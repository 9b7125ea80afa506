#include "app/update/FileSaver.h"

#include "core/log/Log.h"
#include "engine/io/Files.h"

namespace game {

FileSaver::FileSaver(std::string path, Bytes bytes) : _path(std::move(path)), _bytes(std::move(bytes)) {
    Log::add("[FileSaver]::FileSaver -", _path);
}

void FileSaver::start() {
    holdSelf(true);
    ++_tries;
    files().writeLater(
        _path, _bytes, [this](bool written) { onWritten(written); }, this);
}

void FileSaver::onWritten(bool written) {
    Log::add(written ? "[FileSaver]::onComplete -" : "[FileSaver]::onIOErrorHandler -", _path);
    if (!written && _tries < MAX_TRIES)
        return start();
    _tries = 0;
    holdSelf(false);
    emit(written ? COMPLETE : IO_ERROR);
}

} // namespace game
