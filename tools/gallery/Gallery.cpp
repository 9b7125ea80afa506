/*
 * Draws what the inventory lists in two passes, while an error handler turns logged errors into
 * faults. The first pass makes one sheet for each chosen family, with every pack in an asset
 * manager of its own. The second loads the packs of the board into the shared TesselAssets, and
 * plays the sequences and movements of the chosen packs, and then the common board scenes, as
 * films on numbered pages.
 */
#include "Gallery.h"

#include "BoardScenes.h"
#include "assets/LevelAssetNeeds.h"
#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "match3/animations/ColorWords.h"
#include "ui/animation/ArmatureAnimation.h"
#include "ui/animation/SequenseAnimation.h"

#include <algorithm>
#include <iostream>

namespace game {
namespace {

constexpr int LARGEST_TILE = 180;
constexpr int FILMS_ON_A_PAGE = 18;
constexpr double LOAD_TIMEOUT_MS = 10'000;
// Looked for anywhere in a lower-case name. The odd spellings count as colours too; otherwise a
// name with one of them would pass for colourless and be drawn whatever colour is chosen.
constexpr std::string_view COLOURS[] = {"red", "biege", "beige", "yellow", "green", "blue", "purpple", "purple"};

// Plays the one movement it was made with, and reports the end through the inherited _onComplete.
class OneMovement : public ArmatureAnimation {
public:
    OneMovement(std::string atlas, std::string skeleton, std::string armature, std::string movement, OnComplete ended)
        : ArmatureAnimation(std::move(atlas), std::move(skeleton), std::move(armature)),
          _movement(std::move(movement)) {
        _onComplete = std::move(ended);
    }
    void play() override { playSomeState(_movement); }

private:
    std::string _movement;
};

class OnePass : public SequenseAnimation {
public:
    OnePass(std::string atlas, std::string prefix, double fps, OnComplete ended)
        : SequenseAnimation(std::move(atlas), std::move(prefix)) {
        _fps = fps;
        _onComplete = std::move(ended);
    }

private:
    // Centred, because Film lays the middle of its cell under the origin of the layer.
    void addToStageHandler() override {
        SequenseAnimation::addToStageHandler();
        centerClip();
    }
};

// Returns when the manager has stopped loading or the timeout is over, stepping the engine
// meanwhile.
void load(AssetManagerZip& assets, const std::vector<std::string>& packs) {
    for (const std::string& name : packs)
        assets.enqueue(TesselAssets::packPath(name));
    assets.loadQueue([](double) {});
    stepUntil([&] { return !assets.isLoading(); }, LOAD_TIMEOUT_MS);
}

} // namespace

Gallery::Gallery(std::string contentFolder, const Choice& choice, const std::string& colour)
    : _inventory(std::move(contentFolder)), _choice(choice), _colour(lower(colour)) {
    for (const auto& [name, entry] : _inventory.entries("packs")) {
        // An entry without a file is a folder, which pack() also queues by its bare name.
        if (entry["file"].isNone())
            _loosePacks.insert(name);
        // An atlas can live in a pack of another name; textureOf() and sequencesOf() find its home
        // through this map.
        for (const Value& atlas : entry["atlases"].items())
            _packOfAtlas[atlas.toText()] = name;
    }
}

bool Gallery::draw() {
    // The handler keeps a pointer to this gallery, so it is replaced again before the method
    // returns.
    Log::setErrorLog([this](Printables line) { complain(joined(line)); });
    engine().start();
    for (const auto& [family, pictures] : _inventory.families())
        if (_choice.holds(family))
            drawFamily(family, pictures);
    drawBoard();
    Log::setErrorLog({});
    return _faultless;
}

// Holds for a name with the chosen colour and for one with no known colour at all. For "red", the
// names "star_red" and "star" are kept, and "star_blue" is not. With no colour chosen every name
// holds, since an empty text is found in any other.
bool Gallery::hasChosenColour(const std::string& name) const {
    const auto holds = [text = lower(name)](std::string_view colour) { return text.find(colour) != text.npos; };
    return holds(_colour) || std::none_of(std::begin(COLOURS), std::end(COLOURS), holds);
}

void Gallery::complain(const std::string& fault) {
    std::cerr << fault << '\n';
    _faultless = false;
}

void Gallery::drawFamily(const std::string& family, const Value& pictures) {
    // The grid is about square: 10 pictures take 4 columns. There are never more rows than
    // columns, so a tile that fits with its caption into MAX_SIDE / columns keeps both sides of
    // the sheet within the limit.
    const int columns = toInt32(std::ceil(std::sqrt(pictures.size())));
    Sheet sheet(columns, std::min(LARGEST_TILE, Bitmap::MAX_SIDE / columns - Sheet::CAPTION_HEIGHT));
    for (const Value& picture : pictures.items()) {
        const Ref<Texture> texture = textureOf(picture);
        if (!texture)
            complain("Not in its pack: " + picture["name"].toText());
        const auto image = make<Image>(texture);
        image->setSmoothing(Smoothing::Trilinear);
        sheet.addCaption(picture["name"].toText());
        sheet.addTile(image);
    }
    sheet.write("family-" + family);
    // Only after the sheet is written, so that the packs of one family do not pile up on those of
    // the next.
    _packs.clear();
}

/// A sequence is shown by its middle frame.
Ref<Texture> Gallery::textureOf(const Value& picture) {
    const std::string name = picture["name"].toText();
    if (!picture.has("atlas"))
        return pack(picture["pack"].toText()).getTexture(name);
    const std::string atlasName = picture["atlas"].toText();
    // An atlas that no pack lists is looked for in a pack of its own name.
    const auto home = _packOfAtlas.find(atlasName);
    const Atlas* atlas = pack(home == _packOfAtlas.end() ? atlasName : home->second).getTextureAtlas(atlasName);
    if (!atlas || !picture.has("moves"))
        return atlas ? atlas->get(name) : nullptr;
    // An entry with moves stands for several textures: of 9 frames, the one at index 4 is shown.
    const std::vector<Ref<Texture>> frames = atlas->textures(name);
    return frames.empty() ? nullptr : frames[frames.size() / 2];
}

// Loads a pack when it is first asked for and gives out the same manager after that. The map owns
// it, so the reference holds until drawFamily() clears _packs.
AssetManagerZip& Gallery::pack(const std::string& name) {
    Ref<AssetManagerZip>& assets = _packs[name];
    if (assets)
        return *assets;
    assets = make<AssetManagerZip>();
    // Queued before load(), which adds the path of the pack and then works through the queue with
    // both.
    if (_loosePacks.contains(name))
        assets->enqueue(name);
    load(*assets, {name});
    return *assets;
}

void Gallery::drawBoard() {
    const std::vector<std::string> packs = packsOf(LevelAssetNeeds::everything());
    // Goes into the shared assets, where movementsOf() and sequencesOf() look things up. The
    // choice below limits what is drawn, not what is loaded.
    load(TesselAssets::instance().getAssets(), TesselAtlas::getStartGameAtlas());
    load(TesselAssets::instance().getAssets(), packs);
    for (const std::string& name : packs) {
        if (!_choice.holds(name))
            continue;
        std::vector<Film> films = sequencesOf(name);
        for (Film& film : movementsOf(name))
            films.push_back(std::move(film));
        // Titles begin with the name of the sequence or skeleton, so the colour can be told from
        // them.
        std::erase_if(films, [this](const Film& film) { return !hasChosenColour(film.title); });
        drawFilms("films-" + name, films);
    }
    // Counts on the colour codes from red to violet following one another without a gap.
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
        if (_choice.holds("board") && hasChosenColour(colorWord(color)))
            drawFilms("board-" + colorWord(color), boardScenes(color));
}

std::vector<Film> Gallery::movementsOf(const std::string& pack) const {
    std::vector<Film> films;
    for (const auto& [name, entry] : _inventory.entries("skeletons")) {
        const Value document = TesselAssets::instance().getAssets().getObject(name);
        // A skeleton whose document is not there is passed over only if the inventory calls it
        // optional.
        if (entry["pack"].toText() != pack || (document.isNone() && entry["optional"].truthy()))
            continue;
        for (const Value& armature : TesselAssets::instance().getConfig(name)["armatures"].items()) {
            for (const Value& movement : armature["movements"].items()) {
                // Captures by value, since addTo() starts the film twice, long after the variables
                // of these loops are gone.
                const auto start = [atlas = entry["atlas"].toText(), skeleton = name, armature,
                                    movement](Sprite& layer, OnComplete ended) {
                    layer.add(make<OneMovement>(atlas, skeleton, armature["name"].toText(), movement["name"].toText(),
                                                ended));
                };
                films.push_back(
                    {concat(name, " / ", armature["name"].toText(), " / ", movement["name"].toText()), start});
            }
        }
    }
    return films;
}

std::vector<Film> Gallery::sequencesOf(const std::string& pack) const {
    std::vector<Film> films;
    for (const auto& [name, entry] : _inventory.entries("sequences")) {
        const std::string atlas = entry["atlas"].toText();
        const bool leftOut =
            entry["optional"].truthy() && TesselAssets::instance().getAssets().getTextureNames(name).empty();
        // Every sequence needs its atlas in the list of some pack, as at() throws for an unknown
        // one; textureOf() is more lenient.
        if (_packOfAtlas.at(atlas) != pack || leftOut)
            continue;
        const auto start = [atlas, prefix = name, fps = entry["fps"].toNumber()](Sprite& layer, OnComplete ended) {
            layer.add(make<OnePass>(atlas, prefix, fps, ended));
        };
        films.push_back({name + "…", start});
    }
    return films;
}

void Gallery::drawFilms(const std::string& name, const std::vector<Film>& films) {
    // The 2 makes up for Sheet::GAP, so the pictures fit their tiles without being scaled.
    Sheet sheet(Film::PICTURES, Film::PICTURE_SIZE + 2);
    int page = 0;
    for (const Film& film : films) {
        if (!film.addTo(sheet))
            complain("Never ends: " + film.title);
        // A film fills exactly one row, so rows() counts the films on the page: 40 films make
        // pages of 18, 18 and 4. The addresses are compared to find the last film, whose page is
        // written even if it is not full.
        if (sheet.rows() == FILMS_ON_A_PAGE || &film == &films.back())
            sheet.write(concat(name, "-", ++page));
    }
}

} // namespace game
