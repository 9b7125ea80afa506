#include "robot/monkey/Drive.h"

#include "core/util/Printable.h"
#include "engine/formats/Json.h"
#include "engine/io/StorageWatch.h"
#include "engine/time/Run.h"

#include <algorithm>
#include <fstream>

namespace game {
namespace {

namespace fs = std::filesystem;

/// Every file is replaced as a whole, so a second name keeps its content.
void copyFolder(const fs::path& from, const fs::path& to) {
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::create_hard_links);
}

void write(const fs::path& file, std::string_view text) {
    fs::remove(file); // its content may be another file's too
    std::ofstream(file, std::ios::binary) << text;
}

std::string read(const fs::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

bool isStore(const fs::path& file) {
    return file.string().find("/.stores/") != std::string::npos;
}

} // namespace

void Drive::freeze() {
    copyFolder(storage(), frozen());
}

bool Drive::freezeAtWrite(int writes, double maxMs) {
    storageWatch().onChange = [this, writes]() mutable {
        if (writes-- == 0)
            freeze();
    };
    const bool isFrozen = stepUntil([this] { return fs::exists(frozen()); }, maxMs);
    storageWatch().onChange = nullptr;
    return isFrozen;
}

void Drive::thaw() {
    fs::remove_all(storage());
    fs::rename(frozen(), storage());
}

std::string Drive::spoilFile(Dice& dice) {
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(storage()))
        if (const std::string type = entry.path().extension(); type == ".json" || type == ".xml" || type == ".zip")
            files.push_back(entry.path());
    std::ranges::sort(files); // or a seed would not repeat its run
    const fs::path& file = dice.oneOf(files);
    const std::string content = read(file);
    if (file.extension() != ".zip")
        write(file.string() + ".bak", content);

    const std::string half = content.substr(0, content.size() / 2);
    const std::string inner = isStore(file) ? R"({"data":"not what was written"})" : "not what was written";
    write(file, dice.oneOf(std::array<std::string, 3>{"", half, inner}));
    return fs::relative(file, storage());
}

} // namespace game
