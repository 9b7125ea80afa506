#include "kit/EngineTest.h"

#include "engine/base/Log.h"

#include <cstdio>

namespace kit {

EngineTest::EngineTest(eng::Config config) {
    restart(std::move(config));
}

EngineTest::~EngineTest() {
    _run.reset();
    for (const eng::Uncaught& error : _uncaught)
        ADD_FAILURE() << "Uncaught " << error.name << ": " << error.message << "\n" << error.stack;
    if (HasFailure())
        for (const std::string& line : _log)
            std::printf("The engine logged: %s\n", line.c_str());
}

void EngineTest::restart() {
    _run.reset();
    begin();
}

void EngineTest::restart(eng::Config config) {
    _config = std::move(config);
    _config.simulated = _config.simulated.value_or(true);
    if (_config.storageDir.empty())
        _config.storageDir = folder() + "/storage";
    restart();
}

void EngineTest::begin() {
    _run.emplace(_config);
    eng::setLogSink([this](eng::LogLevel, std::string_view text) { _log.emplace_back(text); });
    eng::app().onUncaught([this](eng::Uncaught& error) {
        error.suppress();
        _uncaught.push_back(error);
    });
    eng::engine().start();
}

std::vector<std::string> EngineTest::takeUncaught() {
    std::vector<std::string> messages;
    for (const eng::Uncaught& error : std::exchange(_uncaught, {}))
        messages.push_back(error.message);
    return messages;
}

std::vector<std::string> EngineTest::takeLog() {
    return std::exchange(_log, {});
}

} // namespace kit
