#include "engine/fuzz/Feeder.h"

#include "engine/base/Log.h"
#include "engine/time/App.h"
#include "engine/time/Engine.h"

namespace fuzz {

using namespace eng;

bool Feeder::feed(ByteView input) {
    if (_inputs++ % _format.inputsPerRun == 0)
        startAfresh();
    bool accepted = false;
    try {
        accepted = _format.read(input);
    } catch (const Error&) {
        accepted = false;
    }
    step(0); // frees what the reader has let go
    if (_escaped)
        std::rethrow_exception(std::exchange(_escaped, nullptr));
    return accepted;
}

void Feeder::startAfresh() {
    _run.reset();
    _run.emplace(Config{.backend = _format.backend, .stageW = 64, .stageH = 64, .storageDir = _storage.path()});
    setLogSink([](LogLevel, std::string_view) {});
    app().onUncaught([this](Uncaught& uncaught) { _escaped = uncaught.thrown; });
    engine().start();
}

} // namespace fuzz
