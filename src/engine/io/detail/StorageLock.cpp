/*
 * Holds an open, locked file in the storage folder for as long as the object lives; closing it
 * releases the lock.
 */
#include "engine/io/detail/StorageLock.h"

#include "engine/base/Error.h"
#include "engine/io/detail/Disk.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace eng {

StorageLock::~StorageLock() {
    if (_file >= 0)
        close(_file);
}

bool StorageLock::take(const std::string& folder) {
    disk::makeFolders(folder);
    _file = open((folder + "/.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    // On a full disk the game still tells what it waits for.
    if (_file < 0 && errno != ENOSPC && errno != EDQUOT)
        throw Error("Cannot write to " + folder + ".");
    // Without a file this fails too, but not with EWOULDBLOCK, so the answer is true. Drafts are
    // removed only under a lock that was really taken.
    if (flock(_file, LOCK_EX | LOCK_NB) != 0)
        return errno != EWOULDBLOCK;
    disk::removeDrafts(folder);
    return true;
}

} // namespace eng
