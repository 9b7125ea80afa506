// How long the largest things that the game reads take, and how much memory. Build it as "release".
#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "engine/formats/ZipWriter.h"
#include "engine/graphics/Atlas.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/time/Run.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace eng;

namespace {

constexpr size_t PACK_BYTES = 10'000'000;
constexpr size_t DOCUMENT_BYTES = 2'000'000;
constexpr int PAGE_SIDE = 1024;
constexpr int REGION_SIDE = 64;
constexpr int REPEATS = 7;

/// Shaded discs with a little grain, which packs about as painted art does.
Bitmap paintedPage() {
    Bitmap page(PAGE_SIDE, PAGE_SIDE);
    for (int y = 0; y < PAGE_SIDE; ++y) {
        for (int x = 0; x < PAGE_SIDE; ++x) {
            const double distance = std::hypot(x % REGION_SIDE - REGION_SIDE / 2, y % REGION_SIDE - REGION_SIDE / 2);
            const auto shade = static_cast<Argb>(distance * 6 + eng::random() * 8);
            if (distance < REGION_SIDE / 2)
                page.setPixel(x, y, 0xFF000000 | shade << 16 | (x + shade) % 256 << 8 | y % 256);
        }
    }
    return page;
}

std::string regionsOfPage() {
    const std::string side = std::to_string(REGION_SIDE);
    std::string xml = "<TextureAtlas>";
    for (int y = 0; y < PAGE_SIDE; y += REGION_SIDE)
        for (int x = 0; x < PAGE_SIDE; x += REGION_SIDE)
            xml += "<region name='disc" + std::to_string(x + y * PAGE_SIDE) + "' x='" + std::to_string(x) + "' y='" +
                   std::to_string(y) + "' w='" + side + "' h='" + side + "'/>";
    return xml + "</TextureAtlas>";
}

void store(const char* path, ByteView content) {
    if (!files().write(path, content))
        throw Error(std::string("Cannot write ") + path);
}

void writePack() {
    const Bytes png = encodePng(paintedPage());
    ZipWriter pack;
    for (size_t page = 0; page * png.size() < PACK_BYTES; ++page) {
        pack.add(std::to_string(page) + ".png", png, ZipWriter::Packing::Stored);
        pack.add(std::to_string(page) + ".xml", regionsOfPage());
    }
    store("pack.zip", pack.finish());
}

void writeDocument() {
    Value levels = Value::list();
    for (size_t size = 0; size < DOCUMENT_BYTES; size += writeJson(levels[levels.size() - 1]).size() + 1) {
        Value cells = Value::list();
        for (int cell = 0; cell < 81; ++cell)
            cells.push(std::floor(eng::random() * 120));
        const Value goal = Value::object({{"kind", "bottle"}, {"count", 25}, {"odds", eng::random()}});
        levels.push(Value::object(
            {{"id", levels.size()}, {"name", "Зелье"}, {"goals", Value::list({goal, goal})}, {"cells", cells}}));
    }
    store("levels.json", writeJson(levels));
}

void loadPack(Decoding decoding) {
    const Zip pack(*files().read("pack.zip"));
    std::vector<Ref<Atlas>> atlases;
    for (size_t entry = 0; entry < pack.count(); entry += 2) {
        const Ref<Texture> page = make<Texture>(decodeImage(pack.bytes(entry), decoding));
        atlases.push_back(make<Atlas>(page, asText(pack.bytes(entry + 1))));
    }
}

/// Each piece of work has a process of its own, and so its own peak of memory.
void apart(const std::string& folder, const std::function<void()>& work) {
    if (const pid_t child = fork()) {
        waitpid(child, nullptr, 0);
        return;
    }
    run({.backend = Backend::Null, .storageDir = folder}, work);
    std::exit(0);
}

void measure(const std::string& folder, const char* name, const char* file, const std::function<void()>& work) {
    using Clock = std::chrono::steady_clock;
    apart(folder, [&] {
        std::vector<double> timesMs;
        for (int repeat = 0; repeat < REPEATS; ++repeat) {
            const Clock::time_point start = Clock::now();
            work();
            timesMs.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
        }
        std::sort(timesMs.begin(), timesMs.end());
        rusage usage;
        getrusage(RUSAGE_SELF, &usage);
        std::printf("%-44s %5.1f MB %9.1f ms   peak %4ld MB\n", name, static_cast<double>(files().size(file)) / 1e6,
                    timesMs[REPEATS / 2], usage.ru_maxrss / 1024);
    });
}

} // namespace

int main() {
    std::string folder = std::filesystem::temp_directory_path() / "formats-bench-XXXXXX";
    if (!mkdtemp(folder.data()))
        return 1;
    apart(folder, writePack);
    apart(folder, writeDocument);
    measure(folder, "pack: read, unpacked, decoded, made atlases", "pack.zip", [] { loadPack(Decoding::Now); });
    measure(folder, "pack: the same with its pixels left for later", "pack.zip", [] { loadPack(Decoding::WhenRead); });
    measure(folder, "JSON: read, parsed, freed", "levels.json", [] { parseJson(*files().readText("levels.json")); });
    std::filesystem::remove_all(folder);
}
