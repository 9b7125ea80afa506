// The pictures of element types: on the board, in goal slots and in dialogs.
#include "core/log/Log.h"
#include "core/text/FontManager.h"
#include "engine/text/TextField.h"
#include "match3/animations/BoardArt.h"
#include "match3/board/fruit/Fruit.h"

namespace game {
namespace {

constexpr char COLOR_MARK = '*';

// A pattern without the mark needs no colour, so it passes for any type.
bool lacksColor(std::string_view pattern, int type) {
    return pattern.find(COLOR_MARK) != std::string_view::npos && colorFromType(type) == COLOR_NONE;
}

std::string textureName(std::string_view pattern, int type) {
    std::string name(pattern);
    // Only the first mark is replaced: "x_*" with colour index 1 becomes "x_red".
    if (const size_t mark = name.find(COLOR_MARK); mark != std::string::npos)
        name.replace(mark, 1, Fruit::getColorName(colorFromType(type)));
    return name;
}

/// The bottle hides most of a line piece's plate, so it wears the arrow once more.
void addLineMark(Sprite& holder, int rank) {
    if (const Ref<Image> mark = findImage(rank == RANK_4H ? "line_mark_H" : "line_mark_V")) {
        mark->setName("lineMark");
        mark->centerPivot();
        holder.add(mark);
    }
}

} // namespace

std::string Fruit::getColorName(int color) {
    // Indexed by colour code, so the order matters. The words become part of texture names, so a
    // changed spelling looks up another texture.
    constexpr const char* WORDS[] = {"", "red", "biege", "yellow", "green", "blue", "purple"};
    // A code that is no colour takes the COLOR_NONE entry, which keeps the index within the table.
    return WORDS[isColor(color) ? color : COLOR_NONE];
}

Ref<Image> Fruit::getStaticIcon(int type) {
    // These two chain types share one picture and bypass the pattern of their kind.
    if (isOneOf(type, FRUIT_EFFECT_CHAIN_2, FRUIT_EFFECT_CHAIN_3))
        return findImage("gird_1");
    const std::string_view pattern = ElementKind::of(type).icon;
    // Only logs: the lookup still runs, with an empty word in place of the mark. getOverlay
    // returns none in the same case.
    if (lacksColor(pattern, type))
        Log::e(concat("не нашел текстуру фрукта ", type, " для цвета ", COLOR_NONE));
    return pattern.empty() ? nullptr : findImage(textureName(pattern, type));
}

Ref<Image> Fruit::getOverlay(int type) {
    const std::string_view pattern = ElementKind::of(type).overlay;
    if (lacksColor(pattern, type)) {
        Log::e("Не нашли текстуру градации для цвета!");
        return nullptr;
    }
    return pattern.empty() ? nullptr : findImage(textureName(pattern, type));
}

/// The overlay lies beneath the main image; only the cross is drawn over its bottle.
void Fruit::stackIcon(Sprite& holder, int type, Image* main, Image* overlay) {
    // Swaps the local pointers only. What comes first in the loop below lies beneath, and either
    // picture may be missing.
    if (rankFromType(type) == RANK_L)
        std::swap(main, overlay);
    for (Image* image : {overlay, main}) {
        if (image) {
            image->centerPivot();
            holder.add(image);
        }
    }
    // Added last, so that the arrow lies above both pictures.
    if (const int rank = rankFromType(type); isOneOf(rank, RANK_4H, RANK_4V))
        addLineMark(holder, rank);
}

Ref<Sprite> Fruit::getFullIcon(int type) {
    const auto icon = make<Sprite>();
    stackIcon(*icon, type, getStaticIcon(type), getOverlay(type));
    // The pictures are centred on the holder's origin, so half its size brings the corner to (0,
    // 0): an 80 by 60 icon moves to (40, 30).
    icon->setPosition(icon->width() / 2, icon->height() / 2);
    return icon;
}

Ref<Sprite> Fruit::getFullTimeIcon(int color, int seconds) {
    constexpr double TILT = PI / 36;
    const auto badge = make<Sprite>();
    const Ref<Image> plate = findImage("timer_bg");
    if (!plate)
        return badge;
    plate->centerPivot();
    plate->setPosition(badgeOffset(color));
    badge->add(plate);

    // Measured before the text is added, so the field and its font size follow the plate alone: a
    // plate 40 high gives size 20.
    const double width = badge->width(), height = badge->height();
    const auto text =
        make<TextField>(width, height, concat("+", seconds), FontManager::defaultFont(), height / 2, WHITE);
    text->setTouchable(false);
    // The pivot in the middle lets the text tilt by 5 degrees about the plate's centre.
    text->setPivot(width / 2, height / 2);
    text->setRotation(TILT);
    text->setPosition(badgeOffset(color));
    badge->add(text);
    return badge;
}

Point Fruit::badgeOffset(int color) {
    // One entry per colour code, in the same order as the words in getColorName.
    constexpr Point OFFSETS[] = {{0, 0}, {0, 5}, {2, 10}, {0, 5}, {0, 5}, {0, 10}, {0, 5}};
    return OFFSETS[isColor(color) ? color : COLOR_NONE];
}

} // namespace game
