/*
 * Draws an alert as a shade with a card in the middle of the stage. `fitStage` runs once when the
 * view is made and again at each resize, and replaces all children instead of moving them.
 * `makeCard` works in the units of the usual stage, stacking the rows first and fitting the
 * background to them; scaling to the real stage comes afterwards.
 */
#include "engine/services/detail/AlertView.h"

#include "engine/display/Button.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/graphics/Bitmap.h"
#include "engine/text/TextField.h"

#include <algorithm>
#include <cmath>

namespace eng {

namespace {

// The card is laid out for this stage and scaled to the real one.
constexpr double USUAL_STAGE_SIDE = 1080;
constexpr double CARD_WIDTH = 880;
constexpr double MARGIN = 48;
// 880 - 2 * 48 = 784, the width of the labels and of the button.
constexpr double INNER_WIDTH = CARD_WIDTH - 2 * MARGIN;
constexpr double TITLE_HEIGHT = 72;
constexpr double MOST_TEXT_HEIGHT = 600;
constexpr double BUTTON_HEIGHT = 112;
constexpr double TITLE_SIZE = 54;
constexpr double TEXT_SIZE = 42;
constexpr double CORNER = 56; ///< the size of its ellipse

constexpr double SHADE_ALPHA = 0.6;
constexpr Color PAPER = 0xFAF7F2;
constexpr Color INK = 0x2B2533;
constexpr Color BUTTON_UP = 0x5B3F9E;
constexpr Color BUTTON_DOWN = 0x412C73;

Ref<Texture> makeSheet(double width, double height, Color color) {
    // The colours above have no alpha, so it is set to opaque here: 0xFAF7F2 becomes 0xFFFAF7F2.
    Bitmap sheet(toInt32(width), toInt32(height), 0xFF000000 | color);
    sheet.roundCorners(CORNER, CORNER);
    return make<Texture>(sheet);
}

Ref<TextField> makeLabel(const std::string& text, double height, double size, Color color) {
    const Ref<TextField> label = make<TextField>(INNER_WIDTH, height, text, "", size, color);
    label->setAutoScale(true);
    return label;
}

Ref<Button> makeButton(const std::string& text) {
    const Ref<Button> button = make<Button>(makeSheet(INNER_WIDTH, BUTTON_HEIGHT, BUTTON_UP),
                                            makeSheet(INNER_WIDTH, BUTTON_HEIGHT, BUTTON_DOWN));
    button->setName("alertButton");
    button->setHandCursor(true);
    button->add(makeLabel(text, BUTTON_HEIGHT, TEXT_SIZE, PAPER));
    return button;
}

} // namespace

void AlertView::made() {
    Sprite::made();
    stage().on(Stage::RESIZE, this, &AlertView::fitStage);
    fitStage();
}

void AlertView::fitStage() {
    const double width = stage().width();
    const double height = stage().height();
    const Ref<Sprite> card = makeCard();
    // Scaled before it is centred, since the position needs the final size. On a 720 by 1280 stage
    // the scale is 2/3, the card about 587 wide and its left edge at about 67.
    card->setScale(std::min(width, height) / USUAL_STAGE_SIDE);
    card->setPosition((width - card->width()) / 2, (height - card->height()) / 2);
    removeAll(true);
    add(make<Quad>(width, height, 0, SHADE_ALPHA));
    add(card);
}

Ref<Sprite> AlertView::makeCard() const {
    const Ref<TextField> text = makeLabel(_alert.text, MOST_TEXT_HEIGHT, TEXT_SIZE, INK);
    // Laid out at the greatest height first, then cut to what the text takes: 130.2 gives 132.
    text->setHeight(std::ceil(text->textBounds().height) + 1);
    const Ref<DisplayObject> rows[] = {makeLabel(_alert.title, TITLE_HEIGHT, TITLE_SIZE, INK), text,
                                       makeButton(_alert.button)};
    const Ref<Sprite> card = make<Sprite>();
    double top = MARGIN;
    for (const Ref<DisplayObject>& row : rows) {
        row->setPosition(MARGIN, top);
        card->add(row);
        top += row->height() + MARGIN;
    }
    // By now `top` is the card's full height with the lower margin. With a text 132 high it goes
    // 48, 168, 348, 508. The sheet can only be made now, so it is put at index 0, behind the rows.
    card->addAt(make<Image>(makeSheet(CARD_WIDTH, top, PAPER)), 0);
    return card;
}

} // namespace eng
