/*
 * Runs one of two commands: pack gathers sources and made files into a Packer and writes the data
 * folder, draw prints the files of the pictures that standard input asks for. Both use the cache
 * in its usual folder. A std::exception from either ends in a message and exit code 1, wrong usage
 * in 2.
 */
#include "packer/Cache.h"
#include "packer/Drawer.h"
#include "packer/Packer.h"

#include <iostream>
#include <iterator>
#include <limits>
#include <malloc.h>

namespace {

using namespace packer;

constexpr const char* USAGE = R"(mirel-packer pack CONTENT MADE DATA
    Writes the packs into the folder DATA, from the sources in CONTENT and from what the makers wrote into MADE.
mirel-packer draw ART
    Reads a JSON list of entries like those of ART/pictures-*.json, where "moment" may choose a picture of a sequence,
    and prints the PNG file of each.
)";

/// Pictures of megabytes come and go by the thousand. By default each gets fresh memory from the system, which takes
/// longer than to draw it.
void keepMemory() {
    // With one arena for all threads, what one thread frees can serve another.
    mallopt(M_ARENA_MAX, 1);
    // Blocks below 32 MiB come from the heap instead of a mapping of their own, and the heap grows
    // by that much extra each time.
    for (const int threshold : {M_MMAP_THRESHOLD, M_TOP_PAD})
        mallopt(threshold, 32 << 20);
    // Keeps freed memory at the top of the heap from going back to the system.
    mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
}

void pack(const Path& content, const Path& made, const Path& data) {
    const Cache cache(Cache::usualFolder());
    Packer packer(content / "inventory/packs.json", cache);
    cache.alone([&] {
        packer.addFiles(content / "sounds/packs");
        // Each maker has a folder of its own, so its files lie at MADE/MAKER/PACK/FILE.
        for (const Path& maker : listFolder(made))
            packer.addFiles(maker);
        packer.addFonts(made / "fonts/cuts.json");
        packer.addArt(content / "art");
        // Comes last, since it writes only what has been added and removes other packs.
        packer.write(data);
    });
    const Packer::Tally& done = packer.tally();
    std::cout << done.pictures << " pictures drawn, " << done.atlases << " atlases built, " << done.files
              << " files written\n";
}

void draw(const Path& folder) {
    const Art art(folder);
    const auto entries = parseJson(std::string(std::istreambuf_iterator<char>(std::cin), {}));
    std::vector<Picture> pictures;
    // Without a "moment" the picture is the one at 0; a fraction is cut off.
    for (const Json& entry : entries.GetArray())
        pictures.emplace_back(art.picture(entry)).moment = int(numberAt(entry, "moment", 0));
    const Cache cache(Cache::usualFolder());
    for (const Path& file : Drawer(art, cache).draw(pictures))
        std::cout << file.string() << '\n';
}

} // namespace

int main(int count, char** words) try {
    keepMemory();
    const std::string command = count > 1 ? words[1] : "";
    // The count includes the program's own name, so three folders after "pack" make 5.
    if (command == "pack" && count == 5) {
        pack(words[2], words[3], words[4]);
    } else if (command == "draw" && count == 3) {
        draw(words[2]);
    } else if (command == "--help") {
        std::cout << USAGE;
    } else {
        // Help that was asked for goes to standard output and succeeds; here it goes to standard
        // error, apart from any real output.
        std::cerr << USAGE;
        return 2;
    }
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "mirel-packer: " << fault.what() << '\n';
    return 1;
}
