#pragma once

#include "kit/TemporaryFolder.h"

#include <string>
#include <sys/types.h>

namespace kit {

/// The real `mirel-server` on a free port, for the few tests that go over real HTTP. It listens from the moment this
/// is made until it goes, and keeps what it is sent in a folder of its own.
class ServerProcess {
public:
    /// Serves build/data, unless another folder is given. Throws when the program does not come up.
    explicit ServerProcess(const std::string& dataFolder = {});
    ServerProcess(const ServerProcess&) = delete;
    ~ServerProcess();

    /// "http://127.0.0.1:PORT"
    const std::string& address() const { return _address; }
    const std::string& keepFolder() const { return _folder.path(); }

private:
    void stop();

    TemporaryFolder _folder;
    pid_t _process = 0;
    std::string _address;
};

} // namespace kit
