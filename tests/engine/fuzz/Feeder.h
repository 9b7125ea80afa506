#pragma once

#include "engine/fuzz/Formats.h"
#include "engine/time/Run.h"
#include "kit/TemporaryFolder.h"

#include <exception>
#include <optional>

namespace fuzz {

/// Keeps an engine running and hands inputs to one format's reader.
class Feeder {
public:
    explicit Feeder(const Format& format) : _format(format) {}

    /// Whether the input was accepted. Any exception but a refusal passes on, also one from inside a frame.
    bool feed(eng::ByteView input);

private:
    void startAfresh();

    const Format& _format;
    int _inputs = 0;
    std::exception_ptr _escaped;
    kit::TemporaryFolder _storage;
    std::optional<eng::Run> _run;
};

} // namespace fuzz
