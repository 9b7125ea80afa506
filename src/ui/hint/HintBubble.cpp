/*
 * Lays a tooltip out once, in the constructor: the text wraps at the carrier's width, the field
 * shrinks to the measured text, and the paper is drawn to fit and added first, so that it lies
 * behind. The coin comes last, because its place depends on the paper's size and the text without
 * its marker.
 */
#include "ui/hint/HintBubble.h"

#include "assets/TesselAssets.h"
#include "core/screen/DimensionManager.h"
#include "core/text/FontManager.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"

#include <algorithm>

namespace game {

namespace {

constexpr double DEFAULT_FONT_SIZE = 18;
constexpr double SMALLEST_SHOWN_SIZE = 17; ///< with art of low resolution; twice as much with the other
constexpr double LONG_TEXT = 60;           ///< characters from which the bubble widens
constexpr double TEXT_PADDING = 20;
constexpr Point MARGIN{4, 5};
constexpr Color INK = 0x4B402B;
constexpr Color BORDER = 0x4A3E07;
constexpr double BORDER_ALPHA = 0.5;
constexpr Color PAPER = 0xFBF9C2;
constexpr double CORNER = 10; ///< both axes of its ellipse
constexpr double BORDER_WIDTH = 2;

constexpr std::string_view COIN_MARKER = "($)";
constexpr double COIN_SCALE = 0.2;
constexpr double COIN_INSET = 18;

// Scales 0 and 1 both let the length decide: 90 characters give 90 / 60 = 1.5, and up to 60 give
// 1. Any other scale is taken as it is.
double layoutScale(const IHintObject& carrier) {
    const double scale = carrier.hintScale() == 0 ? 1 : carrier.hintScale();
    return scale == 1 ? std::max(1.0, static_cast<double>(utf16Length(carrier.hint())) / LONG_TEXT) : scale;
}

int pixels(double length) {
    return std::clamp(toInt32(std::ceil(length)), 1, Bitmap::MAX_SIDE);
}

} // namespace

HintBubble::HintBubble(const IHintObject& carrier) {
    setTouchable(false);
    const double fontSize = carrier.hintSize() == 0 ? DEFAULT_FONT_SIZE : carrier.hintSize();
    // Enlarges but never shrinks: at a scale factor of 1, font size 12 gives 17 / 12, about 1.42,
    // and size 18 gives 1.
    setScale(std::max(1.0, SMALLEST_SHOWN_SIZE * DimensionManager::scaleFactor() / fontSize));

    const double scale = layoutScale(carrier);
    const auto text =
        make<TextField>(carrier.hintWidth() * scale, 30, carrier.hint(), FontManager::defaultFont(), fontSize, INK);
    text->setVAlign("top");
    text->setAutoHeight(true);
    text->setWidth(text->textBounds().width + TEXT_PADDING);
    text->setPosition(roundHalfUp(scale * MARGIN.x), roundHalfUp(scale * MARGIN.y));

    // The paper is measured with the marker, which leaves room for the coin.
    _size = {text->width() + 2 * text->x(), text->height() + 2 * text->y()};
    addPaper();
    add(text);
    if (carrier.hint().find(COIN_MARKER) != std::string::npos)
        addCoin(*text);
}

void HintBubble::dispose() {
    _paper->dispose();
    Sprite::dispose();
}

/// Drawn as large as it is shown.
void HintBubble::addPaper() {
    // Needs _size and the scale to be set already. The image's 1 / scale() cancels the bubble's
    // own scale, so the bitmap is not stretched.
    const Point shown = size();
    const double corner = CORNER * scale(), border = BORDER_WIDTH * scale();
    Bitmap paper(pixels(shown.x), pixels(shown.y));
    paper.fillRoundRect(0, 0, shown.x, shown.y, corner, corner, BORDER, BORDER_ALPHA);
    paper.fillRoundRect(border, border, shown.x - 2 * border, shown.y - 2 * border, corner, corner, PAPER);
    _paper = make<Texture>(paper);
    const auto image = make<Image>(_paper);
    image->setScale(1 / scale());
    add(image);
}

void HintBubble::addCoin(TextField& text) {
    std::string words = text.text();
    for (size_t at; (at = words.find(COIN_MARKER)) != words.npos;)
        words.erase(at, COIN_MARKER.size());

    // The last line is put into the field alone to be measured. Without a line break, npos + 1
    // wraps to 0 and the whole text is taken.
    text.setText(words.substr(words.rfind('\n') + 1));
    const double lastLineWidth = text.textBounds().width;
    text.setText(words);

    const Ref<Texture> picture = TesselAssets::instance().getTexture("IconCoin");
    if (!picture)
        return;
    const auto coin = make<Image>(picture);
    coin->setName("IconCoin");
    coin->centerPivot();
    coin->setScale(COIN_SCALE);
    // With a field 120 wide and a last line of 60, the coin's centre is at 60 + 30 + 18 = 108.
    coin->setPosition(text.width() / 2 + lastLineWidth / 2 + COIN_INSET, _size.y - COIN_INSET);
    add(coin);
}

} // namespace game
