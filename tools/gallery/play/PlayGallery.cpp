/*
 * Films moments of real play. For each chosen play, shoot() opens a level made from its drawing,
 * performs the gesture and steps the engine frame by frame, gathering pictures and measurements in
 * a Reel. That run is over before writeSheet() starts another one to lay the pictures out, which
 * is why they are kept as bitmaps. An exception costs only the play at hand: it is printed, the
 * others still get their turn, and the result is false.
 */
#include "PlayGallery.h"

#include "Play.h"
#include "Sheet.h"
#include "app/ScreenTable.h"
#include "engine/base/Error.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/render/Screen.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/TextBoard.h"
#include "level/screen/ScreenGame.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"
#include "showroom/Showroom.h"
#include "standin/Finger.h"
#include "ui/root/Root3d.h"

#include <filesystem>
#include <iostream>
#include <numeric>
#include <sstream>

namespace game {
namespace {

constexpr int LEVEL = 1013; ///< behind the player, so it has no tutorial
constexpr double WINDOW_SCALE = 0.5;
constexpr int SHEET_WIDTH = 2000;
constexpr int MIDDLE_MARGIN = 2; ///< cells
constexpr Slot SPARE_MOVE{7, 8}; ///< repeats its left neighbour, so that the board needs no shuffle
constexpr int FRAMES_BETWEEN_AIMS = 12;
constexpr double ENTRANCE_MS = 1500;

using Words = std::vector<std::vector<std::string>>;

// Words are split at white space, so indentation does not matter. An empty line gives an empty
// row, which still counts towards the height in padded().
Words wordsOf(const std::string& drawing) {
    Words rows;
    std::istringstream lines(drawing);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        rows.emplace_back(std::istream_iterator<std::string>(words), std::istream_iterator<std::string>());
    }
    return rows;
}

/// The drawing in the middle of a board of ".".
Words padded(const Words& drawing) {
    // On a field of 9, a drawing of 3 rows with 5 words each starts at row 3 and column 2. An odd
    // remainder is rounded down, towards the top left. The drawing must not be larger than the
    // field.
    Words board(FIELD_MAX_SIZE, std::vector<std::string>(FIELD_MAX_SIZE, "."));
    for (std::size_t y = 0; y < drawing.size(); ++y)
        std::ranges::copy(drawing[y], board.at(y + (board.size() - drawing.size()) / 2).begin() +
                                          (FIELD_MAX_SIZE - std::ssize(drawing[y])) / 2);
    return board;
}

/// The filling makes no match, even after a fall, and leaves out the colour of the first plain piece of the drawing.
std::string fullBoard(const std::string& drawing) {
    Words board = padded(wordsOf(drawing));
    // Once one letter is erased, five are left and the loops below change nothing more. A "."
    // erases nothing, so the search goes on past the padding.
    std::string colours = "rwygbv";
    for (const auto& row : board)
        for (const std::string& word : row)
            if (word.size() == 1 && colours.size() > 5)
                std::erase(colours, word[0]);
    // One step to the right moves on by 1 and one step down by 2, so neighbours differ both ways.
    // Without "r", the first row begins w y g b v and the second one g b v w y.
    const auto filling = [&](int x, int y) { return colours[(x + 2 * y) % colours.size()]; };
    std::string text;
    for (int y = 0; y < FIELD_MAX_SIZE; ++y, text += '\n') {
        for (int x = 0; x < FIELD_MAX_SIZE; ++x) {
            // Only the first character is replaced; the rest of the word stays. With five colours,
            // SPARE_MOVE gets (6 + 16) % 5 = 2 like its left neighbour, and the piece at (8, 7)
            // has 22 % 5 = 2 as well, so moving that one down lines up three.
            if (board[y][x][0] == '.')
                board[y][x][0] = filling(Slot(x, y) == SPARE_MOVE ? x - 1 : x, y);
            text += board[y][x] + ' ';
        }
    }
    return text;
}

bool isCurrent(Task::Role role) {
    const Task* task = FruitGame::instance()->taskManager()->currentTask();
    return task && task->role() == role;
}

void openLevel(const Play& play) {
    Showroom::open();
    installScreenTable(); // a film may go on past the end of the level
    // Has to be set before getLevelById() asks for the level, so that the screen gets this board.
    LevelParams::levelFile().set(std::to_string(LEVEL), kit::levelEntry(fullBoard(play.drawing), play.changes));
    const auto screen = make<ScreenGame>(
        LevelParams::getLevelById(LEVEL), [] {}, [] {});
    Root3d::instance().addAt(screen, 0);
    // The level needs some frames to open. If it takes over ten seconds, the play is given up, and
    // draw() reports it.
    if (!stepUntil([&] { return screen->ready() && screen->isActive(); }, 10'000))
        throw Error("the level does not start");
    // Lets the entrance pass, so that the film begins with the gesture.
    step(ENTRANCE_MS);
}

std::optional<Rect> cellsOf(Play::View view) {
    if (view == Play::View::Screen)
        return {};
    // On a field of 9, the middle is the 5 by 5 cells from (2, 2) on. No value, as for the whole
    // screen, makes areaOf() take the full window.
    const double margin = view == Play::View::Middle ? MIDDLE_MARGIN : 0, size = FIELD_MAX_SIZE - 2 * margin;
    return Rect{margin, margin, size, size};
}

/// In the window's pixels. No cells: all of it.
Rect areaOf(const std::optional<Rect>& cells) {
    Point from, to{stage().width(), stage().height()};
    if (cells) {
        // Needs an open level, whose field turns cells into points of the stage. These are then
        // halved, as the window has half the size of the stage.
        from = FruitField::current()->toGlobal(Point{cells->x, cells->y} * CELL_WIDTH);
        to = FruitField::current()->toGlobal(Point{cells->x + cells->width, cells->y + cells->height} * CELL_WIDTH);
    }
    return {from.x * WINDOW_SCALE, from.y * WINDOW_SCALE, (to.x - from.x) * WINDOW_SCALE,
            (to.y - from.y) * WINDOW_SCALE};
}

Bitmap photograph(const Rect& area) {
    Bitmap picture(toInt32(area.width), toInt32(area.height));
    picture.copy(stage().capture(), area, 0, 0);
    return picture;
}

/// Notices how long the board seems to stand still: the eye takes a few changed pixels for nothing.
class Stillness {
public:
    void see(double seconds, const Bitmap& picture) {
        // More than one pixel in 500 has to differ: over 500 in a picture of 250,000. The first
        // picture has nothing to be compared with, so the count starts at 0.
        if (!_last.empty() && changes(picture) > picture.pixels().size() / 500)
            _since = seconds;
        // The comparison is with the picture just before, so a slow drift also counts as standing
        // still.
        _last = picture;
        // The longest stretch so far is kept and grows while it lasts; of two equal ones the
        // earlier stays.
        if (seconds - _since > _to - _from)
            std::tie(_from, _to) = std::pair(_since, seconds);
    }
    std::string report() const { return concat("still from ", fixed(_from, 2), " to ", fixed(_to, 2), " s, "); }

private:
    std::size_t changes(const Bitmap& picture) const {
        // A channel counts as changed when it crosses a multiple of 32: 31 to 32 does, 32 to 63
        // does not. Alpha is left out.
        constexpr Argb STRONG = 0xE0E0E0; ///< the upper bits of each channel
        const auto differ = [](Argb one, Argb other) { return ((one ^ other) & STRONG) != 0; };
        // Both pictures must have the same size, which holds because shoot() uses one area for the
        // whole film.
        return std::transform_reduce(picture.pixels().begin(), picture.pixels().end(), _last.pixels().begin(),
                                     std::size_t{0}, std::plus(), differ);
    }

    Bitmap _last;
    double _since = 0, _from = 0, _to = 0;
};

struct Reel {
    std::vector<std::pair<double, Bitmap>> frames; ///< with their seconds
    // Seconds until the game waits for the player again; empty if that did not happen during the
    // film.
    std::optional<double> waitsAgain;
    Stillness stillness; ///< until then
    // The highest quads and batches, each by itself, so they may come from different frames.
    DrawStats dearest;
};

Reel shoot(const Play& play, const PlayGallery& gallery) {
    // Each play starts with an empty storage, so nothing saved by the one before can change it.
    std::filesystem::remove_all(gallery.folder + "/.storage");
    const Run run({.backend = Backend::Offscreen,
                   .scale = WINDOW_SCALE,
                   .dataDir = gallery.dataFolder,
                   .storageDir = gallery.folder + "/.storage"});
    openLevel(play);
    // Cells asked for by the caller win over the view of the play.
    const Rect area = areaOf(gallery.cells ? gallery.cells : cellsOf(play.view));
    if (!play.act)
        return {.frames = {{0, photograph(area)}}, .dearest = screen().stats()};

    const double rate = engine().frameRate();
    const int first = toInt32(gallery.from * rate), last = toInt32(gallery.to.value_or(play.seconds) * rate);
    // Rounded up, so the pictures span the whole time: 100 frames and 12 pictures give 111 / 12 =
    // 9, and the film runs to frame 108. A span with fewer frames than pictures takes each frame
    // and also goes on past its end.
    const int every = std::max(1, (last - first + gallery.pictures - 1) / gallery.pictures);
    Reel reel;
    auto aim = play.aims.begin();
    play.act();
    for (int frame = 1; frame <= first + every * gallery.pictures; ++frame) {
        // At most one tap in 12 frames, so the game has time to act on it before the next. Each
        // aim is used once, in order.
        if (aim != play.aims.end() && isCurrent(Task::Role::SuperAim) && frame % FRAMES_BETWEEN_AIMS == 0)
            Finger::tap(*aim++);
        stepFrames(1);
        // Taken at every frame, also those not kept, because Stillness compares neighbouring
        // frames.
        const Bitmap picture = photograph(area);
        if (frame > first && (frame - first) % every == 0)
            reel.frames.emplace_back(frame / rate, picture);
        // Comes before the check below, so the frame in which the wait begins still counts.
        if (!reel.waitsAgain)
            reel.stillness.see(frame / rate, picture);
        // In the first frames, the wait from before the gesture could still be the current task
        // and would end the measurement at once.
        if (!reel.waitsAgain && frame > 2 && isCurrent(Task::Role::PlayerWait))
            reel.waitsAgain = frame / rate;
        reel.dearest = {std::max(reel.dearest.quads, screen().stats().quads),
                        std::max(reel.dearest.batches, screen().stats().batches)};
    }
    return reel;
}

void writeSheet(const Reel& reel, const std::string& name, const std::string& folder) {
    const Run run({.backend = Backend::Offscreen, .scale = 0.01, .storageDir = folder});
    // The reel must hold at least one picture; all have the size of the first.
    const Bitmap& sample = reel.frames.front().second;
    const int count = static_cast<int>(reel.frames.size());
    // As many columns as fit into SHEET_WIDTH, but at least 6, unless there are fewer pictures. At
    // 270 pixels each, 2000 / 272 gives 7, so 12 pictures take two rows.
    const int columns = std::min(count, std::max(6, SHEET_WIDTH / (sample.width() + Sheet::GAP)));
    const int rows = (count + columns - 1) / columns;
    // Low enough for all rows and their captions to stay within Bitmap::MAX_SIDE; the width then
    // shrinks in proportion.
    const int height = std::min(sample.height(), Bitmap::MAX_SIDE / rows - Sheet::CAPTION_HEIGHT - Sheet::GAP);
    const int width = sample.width() * height / sample.height();
    // The sheet takes GAP off each tile again, which leaves exactly width by height for the
    // picture.
    Sheet sheet(columns, width + Sheet::GAP, height + Sheet::GAP);
    for (const auto& [seconds, picture] : reel.frames) {
        sheet.addCaption(concat(name, "   ", fixed(seconds, 2), " s"));
        sheet.addTile(make<Image>(make<Texture>(picture)));
    }
    sheet.write(name);
}

} // namespace

bool PlayGallery::draw() const {
    bool sound = true;
    for (const Play& play : allPlays()) {
        if (!plays.holds(play.name))
            continue;
        try {
            const Reel reel = shoot(play, *this);
            // The line is left open on purpose: Sheet::write() ends it with the name of the file.
            std::cout << reel.dearest.quads << " quads, " << reel.dearest.batches << " draws, "
                      << reel.stillness.report()
                      << (reel.waitsAgain ? "waits after " + fixed(*reel.waitsAgain, 2) + " s: " : "");
            writeSheet(reel, play.name, folder);
        } catch (const std::exception& error) {
            std::cerr << play.name << ": " << error.what() << '\n';
            sound = false;
        }
    }
    return sound;
}

} // namespace game
