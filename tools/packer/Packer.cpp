/*
 * Collects, for each pack of the inventory, a map from names to files, and turns these maps into
 * zips or loose files at the end. Drawn textures pass through twice, at full size into `contents`
 * and partly halved into `small`; finished files and fonts are added directly. Atlases and halved
 * pictures are made in the cache first, so the maps hold nothing but paths. The constructor fixes
 * the set of packs, the add methods may follow in any order, and write has to come last, as it
 * takes what is there by then.
 */
#include "packer/Packer.h"

#include "packer/Atlas.h"
#include "packer/Cache.h"
#include "packer/Delivery.h"
#include "packer/Drawer.h"
#include "packer/FontCutter.h"
#include "packer/Halving.h"
#include "packer/Workers.h"
#include "packer/ZipWriter.h"

#include <algorithm>
#include <atomic>
#include <set>

namespace packer {

namespace fs = std::filesystem;

namespace {

using Contents = std::map<std::string, Path>;

// An emplace never replaces, so the first file stays and a second one under the same name is
// reported.
void addOnce(Contents& contents, const std::string& where, const std::string& name, const Path& file) {
    if (!contents.emplace(name, file).second)
        throw std::runtime_error(where + " gets " + name + " twice");
}

/// The file of a drawn picture is named after its content, so these names say all about the atlas.
std::string recipeOf(const std::string& atlas, const Contents& pictures) {
    // The map is sorted by name, so the same pictures give the same recipe in whatever order they
    // were added.
    std::string recipe = Atlas::version() + " " + atlas;
    for (const auto& [name, file] : pictures)
        recipe += "\n" + name + " " + file.filename().string();
    return recipe;
}

void buildAtlas(const std::string& name, const Contents& pictures, const Path& image, const Path& xml) {
    Atlas atlas(name);
    for (const auto& [texture, file] : pictures)
        atlas.add(texture, Bitmap::fromPng(readFile(file)));
    const Atlas::Sheet sheet = atlas.finish();
    writeFile(image, sheet.image.toPng());
    writeFile(xml, sheet.xml);
}

std::string zipped(const std::string& pack, const Contents& contents) {
    ZipWriter zip;
    // The map's order fixes the order in the archive too, so equal contents are zipped alike.
    for (const auto& [name, file] : contents)
        zip.add(pack + "/" + name, readFile(file));
    return zip.finish();
}

/// The game loads some folders whole, so a pack that is gone from the sources must go from there too.
void removeAllBut(const std::set<Path>& wanted, const Path& folder) {
    // Looks at files two levels down, FOLDER/INNER/FILE. Paths are compared by their spelling, so
    // `wanted` has to be built from the same `folder`.
    for (const Path& inner : listFolder(folder))
        for (const Path& file : listFolder(inner))
            if (!wanted.contains(file) && inner.filename() != SHIPPED_FOLDER)
                fs::remove(file);
}

} // namespace

// The cache is kept as a reference and has to outlive the packer.
Packer::Packer(const Path& packList, const Cache& cache) : _cache(cache) {
    for (const PackPlan& plan : readPackList(packList))
        _packs[plan.name].plan = plan;
}

void Packer::addArt(const Path& folder) {
    const Art art(folder);
    const std::vector<Texture> textures = art.textures();
    std::vector<Picture> pictures;
    // From here on textures, pictures and files belong together by their index, so none may be
    // left out or reordered.
    for (const Texture& texture : textures)
        pictures.push_back(texture.picture);
    Drawer drawer(art, _cache);
    const std::vector<Path> files = drawer.draw(pictures);
    _tally.pictures += drawer.drawn();
    // The full-size pass has to come first: it throws on a pack or atlas that the inventory lacks,
    // so forSmallScreens can look up each pack without a check.
    addTextures(textures, files, &Pack::contents);
    addTextures(textures, forSmallScreens(textures, files), &Pack::small);
}

/// The cells of the board are as large on every screen, and so is their art.
std::vector<Path> Packer::forSmallScreens(const std::vector<Texture>& textures, std::vector<Path> files) const {
    std::vector<std::size_t> shrinking;
    for (std::size_t i = 0; i < textures.size(); ++i) {
        const Texture& texture = textures[i];
        const std::string& pack = texture.atlas.empty() ? texture.pack : packOfAtlas(texture.atlas);
        // What lies on a panel shrinks even when its pack is of the board.
        if (texture.isOnPanel || !_packs.at(pack).plan.isBoard)
            shrinking.push_back(i);
    }
    // Each job replaces an element of its own in `files`, so the threads need no lock; the others
    // keep the full-size file.
    onAllCores("Shrinking pictures", shrinking.size(),
               [&](std::size_t n) { files[shrinking[n]] = halved(files[shrinking[n]], _cache); });
    return files;
}

void Packer::addTextures(const std::vector<Texture>& textures, const std::vector<Path>& files,
                         Contents Pack::*contents) {
    std::map<std::string, Contents> atlases;
    for (std::size_t i = 0; i < textures.size(); ++i) {
        const Texture& texture = textures[i];
        // Loose textures go straight into their pack. Those of an atlas are gathered first,
        // because its recipe needs all of them.
        if (texture.atlas.empty())
            add(texture.pack, texture.name + ".png", files[i], contents);
        else
            addOnce(atlases[texture.atlas], "the atlas " + texture.atlas, texture.name, files[i]);
    }
    addAtlases(atlases, contents);
}

void Packer::addAtlases(const std::map<std::string, Contents>& atlases, Contents Pack::*contents) {
    std::vector<std::function<void()>> missing;
    for (const auto& atlas : atlases) {
        const std::string &name = atlas.first, recipe = recipeOf(name, atlas.second);
        const Path image = _cache.place(recipe, ".png"), xml = _cache.place(recipe, ".xml");
        // The paths follow from the recipe alone, so the pack can list both files before they are
        // built.
        add(packOfAtlas(name), name + ".png", image, contents);
        add(packOfAtlas(name), name + ".xml", xml, contents);
        // buildAtlas writes the image before the XML, so a run that stopped in between left only
        // one of them, and both are made again. An atlas in which nothing shrank has the same
        // recipe in both passes and is found ready in the second. The job may refer to `atlas`,
        // since the map outlives the workers.
        if (!fs::exists(image) || !fs::exists(xml))
            missing.push_back([&atlas, image, xml] { buildAtlas(atlas.first, atlas.second, image, xml); });
    }
    onAllCores("Building atlases", missing.size(), [&](std::size_t i) { missing[i](); });
    _tally.atlases += int(missing.size());
}

void Packer::addFiles(const Path& folder) {
    for (const Path& pack : listFolder(folder))
        for (const Path& file : listFolder(pack)) {
            // Only the last extension is dropped: "icon.png.small" stands in for "icon.png".
            const bool isSmall = file.extension() == ".small";
            add(pack.filename(), isSmall ? file.stem() : file.filename(), file,
                isSmall ? &Pack::small : &Pack::contents);
        }
}

void Packer::addFonts(const Path& list) {
    readJson(list, [&](const Json& fonts) {
        for (const Json& font : fonts.GetArray()) {
            const std::string cut = cutFont(readFile(font["source"].GetString()), font["letters"].GetString());
            // The cut font is its own recipe, so other bytes ask for another place. It goes into
            // `contents` alone, and small screens get the same font.
            const Path file = _cache.place(cut, ".font");
            writeFile(file, cut);
            add(font["pack"].GetString(), font["file"].GetString(), file);
        }
    });
}

void Packer::write(const Path& folder) {
    // Each path comes with a function that makes its bytes, so reading and zipping happen on the
    // workers, and not all packs are in memory at once. The functions refer to elements of _packs,
    // which does not change meanwhile.
    std::vector<std::pair<Path, std::function<std::string()>>> files;
    for (const auto& named : _packs) {
        const Pack& pack = named.second;
        if (pack.plan.file.empty()) {
            for (const auto& entry : pack.contents)
                files.emplace_back(folder / pack.plan.name / entry.first, [&entry] { return readFile(entry.second); });
        } else if (!pack.contents.empty()) {
            files.emplace_back(folder / pack.plan.file, [&pack] { return zipped(pack.plan.name, pack.contents); });
            const Path file = pack.plan.file;
            // Only a zip directly in ART_FOLDER gets a second version for small screens.
            if (file.parent_path() == ART_FOLDER)
                files.emplace_back(folder / SMALL_ART_FOLDER / file.filename(), [&pack] {
                    Contents small = pack.small;
                    // An insert keeps what is there already: the small files win, and `contents`
                    // fills in only the names that have none.
                    small.insert(pack.contents.begin(), pack.contents.end());
                    return zipped(pack.plan.name, small);
                });
        }
    }
    // Atomic, because the jobs add to it from several threads.
    std::atomic<int> written = 0;
    onAllCores("Writing packs", files.size(),
               [&](std::size_t i) { written += writeFile(files[i].first, files[i].second()); });
    _tally.files += written;

    std::set<Path> wanted;
    for (const auto& file : files)
        wanted.insert(file.first);
    // A failed write has thrown before this point, so old files are removed only once all new ones
    // are in place.
    removeAllBut(wanted, folder);
    writeDelivery(folder);
}

void Packer::add(const std::string& pack, const std::string& name, const Path& file, Contents Pack::*contents) {
    if (!_packs.contains(pack))
        throw std::runtime_error("the inventory has no pack \"" + pack + "\" for " + name);
    // The member pointer chooses between the full-size map and the one for small screens, so a
    // name may be in both but only once in each.
    addOnce(_packs.at(pack).*contents, "the pack " + pack, name, file);
}

const std::string& Packer::packOfAtlas(const std::string& atlas) const {
    // Searches the packs in the order of their names and returns the first match. The reference is
    // to a key of _packs and stays valid, as only the constructor inserts there.
    for (const auto& [name, pack] : _packs)
        if (std::count(pack.plan.atlases.begin(), pack.plan.atlases.end(), atlas) > 0)
            return name;
    throw std::runtime_error("no pack of the inventory holds the atlas " + atlas);
}

} // namespace packer
