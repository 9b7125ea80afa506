/*
 * Maps recipes to file names in one folder, and lets processes take turns there by locking a file
 * inside it.
 */
#include "packer/Cache.h"

#include <cstdio>
#include <cstdlib>
#include <glib.h>
#include <iostream>
#include <memory>
#include <stdexcept>
#include <sys/file.h>

namespace packer {

Cache::Cache(Path folder) : _folder(std::move(folder)) {
    std::filesystem::create_directories(_folder);
}

Path Cache::usualFolder() {
    return Path(g_get_user_cache_dir()) / "mirels-potions" / "workshop";
}

Path Cache::place(std::string_view recipe, std::string_view extension) const {
    g_autofree gchar* digest = g_compute_checksum_for_string(G_CHECKSUM_MD5, recipe.data(), std::ssize(recipe));
    return _folder / std::string(digest).append(extension);
}

void Cache::alone(const std::function<void()>& work) const {
    const Path file = _folder / ".lock";
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> lock(std::fopen(file.c_str(), "w"), std::fclose);
    // This first try does not block and only finds out whether to tell the user about the wait;
    // the second one waits. Asking again for a lock that this descriptor already holds does no
    // harm.
    if (lock && flock(fileno(lock.get()), LOCK_EX | LOCK_NB) != 0)
        std::cerr << "== Waiting for another build that is packing\n";
    if (!lock || flock(fileno(lock.get()), LOCK_EX) != 0)
        throw std::runtime_error("cannot lock " + file.string());
    // The lock ends when `lock` closes the file, also when `work` throws.
    work();
}

} // namespace packer
