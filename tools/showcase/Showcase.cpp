#include "Showcase.h"

#include "engine/animation/Emitter.h"
#include "engine/base/Error.h"
#include "engine/display/Button.h"
#include "engine/display/Shadow.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "engine/text/Fonts.h"
#include "engine/tween/Scheduler.h"

#include <algorithm>

using namespace eng;

namespace {

constexpr const char* FONT = "Dom BoldC BT";
constexpr Color INK = 0x2F0F5C;
constexpr Color GOLD = 0xFFD75E;

/// Small letters are bottles, capitals frogs.
constexpr std::string_view BOARD[] = {"rgybwprg", "wbRgybpw", "pygwbrYg", "bwrypgby", "gBpwyrwp", "yrwbgpGr"};
constexpr double CELL = 122;
constexpr double BOARD_TOP = 470;
constexpr double PIECE_SCALE = 0.8;

struct Piece {
    char letter;
    std::string_view name;
};
constexpr Piece PIECES[] = {
    {'r', "bottle_full_red"},   {'g', "bottle_full_green"},  {'y', "bottle_full_yellow"}, {'b', "bottle_full_blue"},
    {'w', "bottle_full_biege"}, {'p', "bottle_full_purple"}, {'R', "AnimRedFrog"},        {'G', "AnimGreenFrog"},
    {'Y', "AnimYellowFrog"},    {'B', "AnimBlueFrog"},
};

constexpr const char* GREETINGS[] = {
    "Добро пожаловать в лавку зелий!", "Welcome to the potion shop!",          "Bienvenue à l’échoppe des élixirs !",
    "Benvenuti, qui c’è più magia!",   "Bem-vindos à loja de poções!",         "Grüße aus der Zauberküche!",
    "¡Añade una poción mágica!",       "魔法のポーションショップへようこそ！",
};

constexpr const char* BELL = R"({"armatures": [{
  "name": "Bell",
  "bones": [{"name": "body"}, {"name": "Text", "parent": "body", "y": 92}],
  "slots": [{"name": "body", "bone": "body", "pictures": [{"texture": "ImageBell", "pY": 14}]}],
  "movements": [
    {"name": "Swing", "frames": 60, "loop": true, "fadeInTime": 0.4, "bones": {"body": [
      {"f": 0, "r": -14, "ease": "easeInOut"}, {"f": 30, "r": 14, "ease": "easeInOut"}, {"f": 60, "r": -14}]}},
    {"name": "Ring", "frames": 24, "fadeInTime": 0.1, "bones": {"body": [
      {"f": 0, "r": 0, "sx": 1, "sy": 1}, {"f": 4, "r": 32, "sx": 1.15, "sy": 1.15}, {"f": 10, "r": -26},
      {"f": 16, "r": 16}, {"f": 24, "r": 0, "sx": 1, "sy": 1}]}}]}]})";

Bytes installed(const std::string& path) {
    std::optional<Bytes> file = files().read(path, Root::Install);
    if (!file)
        throw Error(path + " is missing; build the target \"packs\"");
    return std::move(*file);
}

Bytes fromPack(const std::string& pack, const std::string& name) {
    std::optional<Bytes> entry = Zip(installed("art/" + pack + ".zip")).bytes(pack + "/" + name);
    if (!entry)
        throw Error("The pack " + pack + " has no " + name);
    return std::move(*entry);
}

Ref<Texture> loadTexture(const std::string& pack, const std::string& name) {
    return make<Texture>(decodeImage(fromPack(pack, name + ".png")));
}

/// The atlas of a pack is loaded once; the skeleton factory keeps it under the pack's name.
Atlas& atlasOf(const std::string& pack) {
    if (!skeletons().atlas(pack))
        skeletons().addAtlas(pack, make<Atlas>(loadTexture(pack, pack), asText(fromPack(pack, pack + ".xml"))));
    return *skeletons().atlas(pack);
}

void loadFonts() {
    std::vector<std::string> fallbacks;
    for (const Value& font : parseJson(asText(installed("application/fonts.json"))).items()) {
        fonts().add(font["name"].toText(), installed(font["file"].toText()));
        if (font["fallback"].truthy())
            fallbacks.push_back(font["name"].toText());
    }
    fonts().setFallbacks(fallbacks);
}

/// Plump letters with a line around them, as the game's captions have; centred on its position.
Ref<TextField> makeCaption(std::string text, double width, double size, Color color, Color line) {
    const auto caption = make<TextField>(width, size * 1.3, std::move(text), FONT, size, color);
    caption->setAutoScale(true);
    caption->setFilters({make<Glow>(color, 1, size / 40, size / 40, 20), make<Glow>(line, 1, size / 9, size / 9, 20),
                         make<Shadow>(size / 12, PI / 2, 0, 0.45, size / 12, size / 12)});
    caption->setTouchable(false);
    caption->centerPivot();
    return caption;
}

Ref<Image> makeCentred(Ref<Texture> texture) {
    const auto image = make<Image>(std::move(texture));
    image->centerPivot();
    return image;
}

void pulse(DisplayObject* object, double rest, double peak, double delay = 0) {
    scheduler().removeTweens(object);
    object->setScale(rest);
    tween(object, 0.12, "easeOut")->to("scale", peak)->repeat(2)->reverse()->delay(delay);
}

} // namespace

void Showcase::made() {
    loadFonts();
    const auto background = make<Image>(loadTexture("LevelBackgroundForest", "LevelBackgroundForest"));
    background->setWidth(stage().width());
    background->setHeight(stage().height());
    add(background);

    const auto title = makeCaption("Mirel’s Potions", 980, 130, GOLD, INK);
    title->setPosition(stage().width() / 2, 120);
    addBoard();
    addStars();
    add(title);
    addBell();
    addGreetings();
    addButton();
}

void Showcase::addBoard() {
    const auto cells = make<Sprite>();
    add(cells);
    for (size_t row = 0; row < std::size(BOARD); ++row) {
        for (size_t column = 0; column < BOARD[row].size(); ++column) {
            const Point middle{stage().width() / 2 + (double(column) - double(BOARD[row].size() - 1) / 2) * CELL,
                               BOARD_TOP + (double(row) + 0.5) * CELL};
            for (const char* layer : {"cell_square", "cell_frame"}) {
                const auto tile = makeCentred(atlasOf("Ingridients").get(layer));
                tile->setScale(CELL / tile->width());
                tile->setPosition(middle);
                cells->add(tile);
            }

            const Piece& kind = *std::ranges::find(PIECES, BOARD[row][column], &Piece::letter);
            const bool isFrog = kind.letter < 'a';
            const Ref<DisplayObject> piece =
                isFrog ? makeFrog(kind.name) : _bottles.emplace_back(makeCentred(atlasOf("Crystalls").get(kind.name)));
            piece->setScale(PIECE_SCALE);
            piece->setPosition(middle);
            add(piece);
        }
    }
}

Ref<DisplayObject> Showcase::makeFrog(std::string_view armature) {
    const std::string pack = "AnimFrogs";
    atlasOf(pack);
    if (!skeletons().data(pack))
        skeletons().addData(pack, parseSkeleton(parseJson(asText(fromPack(pack, pack + ".json")))));
    Armature* frog = _frogs.emplace_back(skeletons().build(armature, "", pack, pack));
    const std::string idle = _frogs.size() % 2 ? "Idle1" : "Idle2";
    frog->on(Armature::COMPLETE, this, [frog, idle] { frog->playMovement(idle); });
    frog->playMovement(idle);
    skeletalClock().add(frog);
    return frog->display();
}

void Showcase::addBell() {
    const std::string pack = "PopupLevelExitFinishLocationFriendOvertakingNotification";
    atlasOf(pack);
    skeletons().addData("Bell", parseSkeleton(parseJson(BELL)));
    _bell = skeletons().build("", "", "Bell", pack);
    _bell->on(Armature::COMPLETE, this, [this] {
        if (!_bell->playing())
            _bell->playMovement("Swing");
    });
    _bell->play();
    skeletalClock().add(_bell);

    _counter = makeCaption("0", 100, 60, WHITE, INK);
    _bell->bone("Text")->setDisplay(_counter);
    _bell->display()->setPosition(stage().width() / 2, 240);
    add(_bell->display());
}

void Showcase::addStars() {
    const EmitterSettings falling{.max = 70,
                                  .life = 6,
                                  .xVar = stage().width() / 2,
                                  .speed = 260,
                                  .speedVar = 120,
                                  .angle = 90,
                                  .angleVar = 12,
                                  .gravityY = 30,
                                  .startSize = 56,
                                  .startSizeVar = 24,
                                  .endSize = 20,
                                  .endColor = {1, 0.8, 0.5, 0},
                                  .startRotationVar = 180,
                                  .endRotationVar = 540};
    const auto stars = make<Emitter>(atlasOf("Points").get("ParticleStar"), falling);
    stars->setPosition(stage().width() / 2, -40);
    stars->start();
    scheduler().add(stars);
    add(stars);
}

void Showcase::addGreetings() {
    constexpr double LINE = 60;
    double y = BOARD_TOP + double(std::size(BOARD)) * CELL + LINE;
    for (const char* greeting : GREETINGS) {
        const auto line = makeCaption(greeting, 980, 46, WHITE, INK);
        line->setPosition(stage().width() / 2, y);
        add(line);
        y += LINE;
    }
}

void Showcase::addButton() {
    const auto button =
        make<Button>(atlasOf("PopupBuyLifesDailyBonusShopCraftAskLifesBuyHardCurrency").get("Button3Green2"));
    const auto label = makeCaption("Ring!", 320, 72, WHITE, 0x06383A);
    label->setPosition(button->width() / 2, button->height() / 2 - 6);
    button->add(label);
    button->centerPivot();
    button->setPosition(stage().width() / 2, stage().height() - 110);
    button->setHandCursor(true);
    button->on(Button::TRIGGERED, this, [this, pressed = button.get()] {
        pulse(pressed, 1, 1.12);
        ring();
    });
    add(button);
}

void Showcase::ring() {
    _counter->setText(std::to_string(++_rings));
    _bell->playMovement("Ring");
    for (const Ref<Armature>& frog : _frogs)
        frog->playMovement("Jump");
    // A wave runs through the bottles, away from the bell.
    constexpr double WAVE_SPEED = 1800;
    for (const Ref<DisplayObject>& bottle : _bottles)
        pulse(bottle, PIECE_SCALE, 1, (bottle->position() - _bell->display()->position()).length() / WAVE_SPEED);
}
