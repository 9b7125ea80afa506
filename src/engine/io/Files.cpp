#include "engine/io/Files.h"

#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "engine/io/detail/Disk.h"
#include "engine/io/detail/Paths.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Reports.h"

#include <algorithm>
#include <filesystem>

namespace eng {

namespace fs = std::filesystem;

namespace {

fs::file_status statusOf(const std::optional<std::string>& place) {
    std::error_code ignored;
    return place ? fs::status(*place, ignored) : fs::file_status(fs::file_type::not_found);
}

bool holds(const std::string& folder, const std::string& place) {
    return place.starts_with(folder + "/");
}

/// Whether something is at `source` that can be copied or moved to `target`, which is another place.
bool canTravel(const std::optional<std::string>& source, const std::optional<std::string>& target) {
    return target && fs::exists(statusOf(source)) && !holds(*source, *target) && !holds(*target, *source) &&
           disk::makeFoldersFor(*target);
}

/// A copy comes with the rights of its source.
void makePrivate(const fs::path& place) {
    const bool folder = fs::is_directory(place);
    fs::permissions(place, folder ? fs::perms::owner_all : fs::perms::owner_read | fs::perms::owner_write);
    if (folder)
        for (const fs::directory_entry& entry : fs::directory_iterator(place))
            makePrivate(entry);
}

bool succeeds(const std::function<void()>& work) {
    try {
        work();
        return true;
    } catch (const fs::filesystem_error&) {
        return false; // a full disk or a missing right is an ordinary answer here
    }
}

void putInPlace(const fs::path& source, const fs::path& target) {
    // Only a file replaces a file in one step.
    if (fs::is_directory(source) || fs::is_directory(target))
        fs::remove_all(target);
    fs::rename(source, target);
}

} // namespace

bool Files::exists(std::string_view path, Root root) const {
    return fs::exists(statusOf(placeToRead(path, root)));
}

bool Files::isFolder(std::string_view path, Root root) const {
    return fs::is_directory(statusOf(placeToRead(path, root)));
}

int64_t Files::size(std::string_view path, Root root) const {
    std::error_code failure;
    const uintmax_t bytes = fs::file_size(placeToRead(path, root).value_or(""), failure);
    return failure ? 0 : static_cast<int64_t>(bytes);
}

std::vector<std::string> Files::list(std::string_view folder, Root root) const {
    std::vector<std::string> names;
    std::error_code failure;
    fs::directory_iterator entry(placeToRead(folder, root).value_or(""), failure);
    for (; !failure && entry != fs::directory_iterator(); entry.increment(failure))
        if (std::string name = entry->path().filename(); !name.starts_with('.'))
            names.push_back(std::move(name));
    std::sort(names.begin(), names.end());
    return names;
}

int64_t Files::freeBytes(Root root) const {
    if (_pretendedFreeBytes)
        return *_pretendedFreeBytes;
    std::error_code failure;
    // A root is made with its first file; until then the disk above it answers.
    fs::path place = fs::absolute(placeToRead(".", root).value_or(""), failure);
    while (place.has_relative_path() && !fs::exists(place, failure))
        place = place.parent_path();
    const fs::space_info space = fs::space(place, failure);
    return failure ? 0 : static_cast<int64_t>(space.available);
}

std::optional<Bytes> Files::read(std::string_view path, Root root) const {
    const std::optional<std::string> place = placeToRead(path, root);
    return place ? disk::read(*place) : std::nullopt;
}

std::optional<std::string> Files::readText(std::string_view path, Root root) const {
    const std::optional<Bytes> content = read(path, root);
    return content ? std::optional(textOf(*content)) : std::nullopt;
}

void Files::readLater(std::string_view path, ReadHandler onDone, ProgressHandler onProgress, Object* owner,
                      Root root) const {
    const Callback<std::optional<Bytes>> done(std::move(onDone), owner);
    const Callback<double, double> progress(std::move(onProgress), owner);
    const auto work = [place = placeToRead(path, root)] { return place ? disk::read(*place) : std::nullopt; };
    computeOnWorker(Lane::Files, work, [done, progress](std::optional<Bytes> content) {
        // The largest file is read well within a frame, so it arrives in one piece.
        if (content && !content->empty())
            progress(static_cast<double>(content->size()), static_cast<double>(content->size()));
        done(std::move(content));
    });
}

bool Files::write(std::string_view path, ByteView content, Root root) {
    const std::optional<std::string> place = placeToWrite(path, root);
    return place && hasRoomFor(std::ssize(content)) && disk::replace(*place, content, {.durable = !simulated()});
}

void Files::writeLater(std::string_view path, Bytes content, WriteHandler onDone, Object* owner, Root root) {
    const std::optional<std::string> place = hasRoomFor(std::ssize(content)) ? placeToWrite(path, root) : std::nullopt;
    const disk::Replacement how = {.durable = !simulated()};
    auto work = [place, how, content = std::move(content)] { return place && disk::replace(*place, content, how); };
    computeOnWorker(Lane::Files, std::move(work), Callback<bool>(std::move(onDone), owner));
}

bool Files::append(std::string_view path, ByteView text, Root root) {
    const std::optional<std::string> place = placeToWrite(path, root);
    return place && hasRoomFor(std::ssize(text)) && disk::append(*place, text);
}

bool Files::copy(std::string_view from, std::string_view to, Root root) {
    return copy(from, to, root, root);
}

bool Files::copy(std::string_view from, std::string_view to, Root fromRoot, Root toRoot) {
    const std::optional<std::string> source = tidyPath(from) == "" ? std::nullopt : placeToRead(from, fromRoot);
    const std::optional<std::string> target = placeToWrite(to, toRoot);
    if (!hasRoomFor(size(from, fromRoot)) || !canTravel(source, target))
        return false;
    const fs::path temporary = disk::draftOf(*target);
    const bool copied = succeeds([&] {
        fs::remove_all(temporary);
        fs::copy(*source, temporary, fs::copy_options::recursive);
        makePrivate(temporary);
    });
    const bool placed =
        copied && (simulated() || disk::reachDisk(temporary)) && succeeds([&] { putInPlace(temporary, *target); });
    std::error_code ignored;
    fs::remove_all(temporary, ignored);
    return placed;
}

bool Files::move(std::string_view from, std::string_view to, Root root) {
    const std::optional<std::string> source = placeToWrite(from, root);
    const std::optional<std::string> target = placeToWrite(to, root);
    return canTravel(source, target) && (source == target || succeeds([&] { putInPlace(*source, *target); }));
}

bool Files::makeFolder(std::string_view path, Root root) {
    const std::optional<std::string> place = placeToWrite(path, root);
    return place && disk::makeFolders(*place);
}

bool Files::remove(std::string_view path, Root root) {
    const std::optional<std::string> place = placeToWrite(path, root);
    return place && succeeds([&] { fs::remove_all(*place); });
}

Files& files() {
    return runState<Files>();
}

} // namespace eng
