/*
 * Answers for advertising films from the script: availability at once, showing through a promise
 * that fails with "Disabled" when the script holds no answer.
 */
#pragma once

#include "engine/services/Video.h"
#include "engine/services/detail/ServiceScript.h"

namespace eng {

/// The advertising films of a desktop.
class ScriptedVideo : public Video {
public:
    explicit ScriptedVideo(ServiceScript& script) : _script(script) {}

    bool available(const std::string& provider) override { return _script.askNow("video.available", {provider}); }
    Promise<> show(const std::string& provider) override { return _script.ask("video.show", {provider}, "Disabled"); }

private:
    ServiceScript& _script;
};

} // namespace eng
