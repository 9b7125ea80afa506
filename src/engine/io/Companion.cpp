#include "engine/io/Companion.h"

#include <csignal>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace eng {

Companion::Companion(std::vector<std::string> command) {
    std::vector<char*> words;
    for (std::string& word : command)
        words.push_back(word.data());
    words.push_back(nullptr);

    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0)
        return;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    if (posix_spawn(&_process, words[0], &actions, &attributes, words.data(), environ) != 0)
        _process = 0;
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    close(ends[1]);

    for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';)
        _firstLine += letter;
    close(ends[0]);
}

Companion::~Companion() {
    if (_process > 0 && kill(_process, SIGTERM) == 0)
        waitpid(_process, nullptr, 0);
}

} // namespace eng
