#pragma once

#include "engine/io/Companion.h"
#include "kit/TemporaryFolder.h"

#include <string>

namespace kit {

/// The real `mirel-server` on a free port, for the few tests that go over real HTTP. It listens from the moment this
/// is made until it goes, and keeps what it is sent in a folder of its own.
class ServerProcess {
public:
    /// Serves build/data, unless another folder is given. Throws when the program does not come up.
    explicit ServerProcess(const std::string& dataFolder = {});

    /// "http://game:KEY@127.0.0.1:PORT"
    const std::string& address() const { return _program.firstLine(); }

private:
    TemporaryFolder _folder;
    eng::Companion _program;
};

} // namespace kit
