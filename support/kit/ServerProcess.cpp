#include "kit/ServerProcess.h"

#include "kit/Folders.h"

#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>
#include <unistd.h>

namespace kit {

ServerProcess::ServerProcess(const std::string& dataFolder) {
    std::string program = buildFolder() + "/bin/mirel-server", keep = "--keep=" + keepFolder();
    std::string data = "--data=" + (dataFolder.empty() ? sourceFolder() + "/build/data" : dataFolder);
    std::string tied = "--end-with-parent";
    char* arguments[] = {program.data(), data.data(), keep.data(), tied.data(), nullptr};

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        throw std::runtime_error("no pipe for " + program);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    if (posix_spawn(&_process, program.c_str(), &actions, nullptr, arguments, environ) != 0)
        _process = 0;
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);

    for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';)
        _address += letter;
    close(ends[0]);
    if (_address.empty()) {
        stop();
        throw std::runtime_error(program + " did not come up");
    }
}

ServerProcess::~ServerProcess() {
    stop();
}

void ServerProcess::stop() {
    if (_process > 0 && kill(_process, SIGTERM) == 0)
        waitpid(_process, nullptr, 0);
}

} // namespace kit
