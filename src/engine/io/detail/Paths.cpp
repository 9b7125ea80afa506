/*
 * Turns a path below a root into its place on the disk. Both lookups pass the path through
 * tidyPath() and put the root's folder in front; writing adds refusals of its own and then uses
 * the lookup for reading. A run without the folder gets no place at all.
 */
#include "engine/io/detail/Paths.h"

#include "engine/io/StorageWatch.h"
#include "engine/time/Config.h"

#include <algorithm>

namespace eng {

namespace {

/// "" when the run has no such folder.
std::string folderOf(Root root) {
    if (root == Root::Install)
        return config().dataDir;
    const std::string& storage = config().storageDir;
    // Hidden, so that a listing of the storage does not show another root.
    return root == Root::Documents && !storage.empty() ? storage + "/.documents" : storage;
}

} // namespace

// `a//./b` becomes `a/b` and `.` becomes "". A ".." is refused even where it would stay inside, as
// in `a/../b`.
std::optional<std::string> tidyPath(std::string_view path) {
    // The length is given because the literal would otherwise end at its zero byte.
    constexpr std::string_view FORBIDDEN("\\\0", 2);
    if (path.empty() || path.front() == '/' || path.find_first_of(FORBIDDEN) != path.npos)
        return {};
    std::string tidy;
    while (!path.empty()) {
        const std::string_view step = path.substr(0, path.find('/'));
        // The last step has no slash behind it, and removing more than is left is undefined.
        path.remove_prefix(std::min(step.size() + 1, path.size()));
        if (step == "..")
            return {};
        if (!step.empty() && step != ".")
            tidy.append(tidy.empty() ? "" : "/").append(step);
    }
    return tidy;
}

std::optional<std::string> placeToRead(std::string_view path, Root root) {
    const std::optional<std::string> tidy = tidyPath(path);
    const std::string folder = folderOf(root);
    return tidy && !folder.empty() ? std::optional(folder + "/" + *tidy) : std::nullopt;
}

std::optional<std::string> placeToWrite(std::string_view path, Root root) {
    if (storageWatch().onChange)
        storageWatch().onChange();
    // A refused path is none, which differs from "", so it passes this test and placeToRead()
    // turns it down.
    return root == Root::Install || tidyPath(path) == "" ? std::nullopt : placeToRead(path, root);
}

} // namespace eng
