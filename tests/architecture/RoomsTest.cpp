/*
 * Keeps the source tree layered by reading the #include lines of all .h and .cpp files under src/.
 * allIncludes() collects them, and the tests compare the folders of the including and the included
 * file by floor number, first between rooms, then inside match3. A last test keeps third-party
 * headers and detail folders within the engine.
 */
#include "kit/Folders.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>

namespace {

namespace fs = std::filesystem;

/// A room may include itself and the rooms of lower floors.
using Floors = std::map<std::string, int>;

// Only the order of the numbers counts, so gaps do no harm. Rooms with the same number, such as
// match3 and social, may not include each other. A new folder under src/ needs an entry here
// before its files may include others by quotes.
const Floors ROOMS = {{"engine", 0},  {"core", 1},     {"assets", 2}, {"state", 3},    {"ui", 4},
                      {"player", 5},  {"rules", 6},    {"match3", 7}, {"social", 7},   {"analytics", 8},
                      {"server", 9},  {"device", 10},  {"shell", 11}, {"widgets", 13}, {"level", 14},
                      {"maps", 14},   {"shop", 14},    {"mines", 14}, {"friends", 14}, {"tutorials", 14},
                      {"offers", 14}, {"notices", 14}, {"app", 15}};

/// The same holds between the folders of match3.
const Floors MATCH3_FOLDERS = {{"host", 0},   {"play", 1},    {"animations", 2}, {"board", 3},    {"search", 4},
                               {"screen", 5}, {"cascade", 6}, {"elements", 7},   {"specials", 7}, {"turn", 8}};

struct Include {
    fs::path file; ///< below src/
    std::string target;
    bool ours; ///< written in quotes
};

// The first part of the path, "app" for "app/update/FileSaver.h". A header named without its
// folder yields its own file name, which is no known room and so fails in expectLower().
std::string roomOf(const fs::path& path) {
    return path.begin()->string();
}

/// Fails when `from` includes something in a folder of its own floor or above.
void expectLower(const Floors& floors, const Include& include, const std::string& from, const std::string& to) {
    // Both assertions return early, so at() below is not reached with an unknown name.
    ASSERT_TRUE(floors.contains(from)) << include.file << " lies in no known folder";
    ASSERT_TRUE(floors.contains(to)) << include.file << " must name " << include.target
                                     << " by its full path from src/";
    EXPECT_TRUE(from == to || floors.at(to) < floors.at(from)) << include.file << " includes " << include.target;
}

std::vector<Include> allIncludes() {
    const fs::path root = kit::sourceFolder() + "/src";
    const std::string directive = "#include ";
    std::vector<Include> includes;
    for (const auto& entry : fs::recursive_directory_iterator(root)) {
        if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp")
            continue;
        std::ifstream source(entry.path());
        for (std::string line; std::getline(source, line);) {
            if (!line.starts_with(directive))
                continue;
            // The directive has 9 characters, so line[9] is the opening quote or bracket and the
            // target starts at 10, running up to the closing sign.
            const size_t begin = directive.size() + 1;
            const std::string target = line.substr(begin, line.find_first_of("\">", begin) - begin);
            includes.push_back({entry.path().lexically_relative(root), target, line[begin - 1] == '"'});
        }
    }
    return includes;
}

TEST(Rooms, IncludeOnlyLowerRooms) {
    const std::vector<Include> includes = allIncludes();
    // Without this, a search that finds nothing would pass.
    ASSERT_FALSE(includes.empty());
    for (const Include& include : includes)
        if (include.ours)
            expectLower(ROOMS, include, roomOf(include.file), roomOf(include.target));
}

TEST(Rooms, AreOrderedInsideALevel) {
    // The second part of the path, "board" for a file in match3/board. A file directly in match3
    // yields its own name and fails as unknown.
    const auto folderOf = [](const fs::path& path) { return std::next(path.begin())->string(); };
    for (const Include& include : allIncludes())
        if (include.ours && roomOf(include.file) == "match3" && roomOf(include.target) == "match3")
            expectLower(MATCH3_FOLDERS, include, folderOf(include.file), folderOf(include.target));
}

TEST(Rooms, KeepLibrariesAndInternalsInsideTheEngine) {
    for (const Include& include : allIncludes()) {
        // Standard headers such as <vector> have neither dot nor slash, while <gtest/gtest.h> has
        // both, and that tells a library apart.
        const bool library = !include.ours && include.target.find_first_of("./") != std::string::npos;
        const bool internal = include.ours && include.target.find("/detail/") != std::string::npos;
        // Even in the engine these includes may stand only in a .cpp file or below a detail
        // folder, so that public headers do not pass them on.
        const bool hidden =
            include.file.extension() == ".cpp" || include.file.string().find("/detail/") != std::string::npos;
        if (library || internal)
            EXPECT_TRUE(roomOf(include.file) == "engine" && hidden) << include.file << " includes " << include.target;
    }
}

} // namespace
