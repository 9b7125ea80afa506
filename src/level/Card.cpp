/*
 * Builds a modal dialog from its Content and turns a button or a key into one of its actions.
 * made() fades in a shade as large as the stage, lets the sheet grow over it and starts listening
 * for keys. Buttons and keys both end in answer(), which removes the card before it runs the
 * action.
 */
#include "level/Card.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Printable.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/KeyEvent.h"
#include "engine/tween/Scheduler.h"
#include "level/Widgets.h"

namespace game {

using namespace Widgets;

namespace {

constexpr double TOP = 560;
constexpr double BOTTOM = 1330;
constexpr double BUTTONS_Y = 1160;
constexpr double BUTTON_WIDTH = 400;
constexpr double OPEN_TIME = 0.3;
constexpr double DIMMED = 0.6;
constexpr Color DUSK = 0x140A2E;
constexpr int ABOVE_THE_SCREEN = 1; ///< the priority with which it hears keys

} // namespace

void Card::made() {
    Sprite::made();
    setName("Card");
    const auto shade = make<Quad>(stage().width(), stage().height(), DUSK);
    shade->setAlpha(0);
    add(shade);
    tween(shade, OPEN_TIME)->to("alpha", DIMMED)->owner(this);

    const auto sheet = make<Sprite>();
    // The stretched middle reaches from 736 to 1142 and the bottom piece starts at 1138, so they
    // overlap by 4 and leave no gap.
    picture(*sheet, "DialogMiddle", {40, TOP + 176})->setHeight(BOTTOM - TOP - 364);
    picture(*sheet, "DialogTop", {40, TOP});
    picture(*sheet, "DialogBottom", {40, BOTTOM - 192});
    picture(*sheet, _content.bad ? "DialogTitleRed" : "DialogTitle", {160, TOP - 56});
    caption(*sheet, {260, TOP - 28, 560, 80}, 60, _content.title);
    // With stars the text moves down to 950, below their row at 800 to 830.
    inkText(*sheet, _content.stars ? Rect{140, 950, 800, 110} : Rect{140, 700, 800, 330}, 64, _content.text);
    if (_content.stars)
        addStars(*sheet, *_content.stars);
    addButtons(*sheet);

    // The sheet's parts are laid out in stage coordinates. Using one point as both pivot and
    // position keeps them in place at scale 1 and lets the sheet grow about its middle, at a
    // height of 945.
    const Point middle{stage().width() / 2, (TOP + BOTTOM) / 2};
    sheet->setPivot(middle.x, middle.y);
    sheet->setPosition(middle);
    sheet->setScale(0.6);
    add(sheet);
    tween(sheet, OPEN_TIME, "easeOutBack")->to("scale", 1)->owner(this);
    // The higher priority lets the card hear a key before the screen beneath, which listens to the
    // same stage.
    stage().on(KeyEvent::KEY_DOWN, this, &Card::onKey, ABOVE_THE_SCREEN);
}

void Card::addStars(Sprite& sheet, int stars) {
    constexpr Point PLACES[] = {{310, 830}, {540, 800}, {770, 830}};
    for (int star = 0; star < std::ssize(PLACES); ++star) {
        // The unlit star is drawn in any case and the lit one grows over it, each starting 0.3
        // seconds after the one before.
        picture(sheet, concat("StarInactivePopup", star + 1), PLACES[star])->centerPivot();
        if (star >= stars)
            continue;
        DisplayObject* lit = picture(sheet, concat("StarActivePopup", star + 1), PLACES[star]);
        lit->centerPivot();
        lit->setScale(0);
        tween(lit, OPEN_TIME, "easeOutBack")->delay((star + 1) * OPEN_TIME)->to("scale", 1)->owner(this);
    }
}

void Card::addButtons(Sprite& sheet) {
    for (const auto& [choice, x] : {std::pair{&_content.left, 312.0}, std::pair{&_content.right, 768.0}}) {
        const auto holder = make<Sprite>();
        // Copies the pointer, which leads into _content and so stays valid as long as the card.
        button(*holder, choice->picture, {}, [this, choice = choice] { answer(choice->action); });
        // Measured after the button is added, as an empty holder has no width. A picture 500 wide
        // is scaled to 0.8.
        holder->setScale(BUTTON_WIDTH / holder->width());
        holder->setPosition(x, BUTTONS_Y);
        sheet.add(holder);
    }
    if (_content.close)
        button(sheet, "BtnCloseViolet", {996, TOP + 22}, [this] { answer(_content.close); });
}

void Card::onKey(KeyEvent& event) {
    event.prevent();
    // Comes before all checks, so that repeats and keys the card has no use for don't reach the
    // screen either.
    event.stop();
    if (event.repeat)
        return;
    if (event.code == Key::Enter)
        answer(_content.right.action);
    else if (event.code == Key::Back && _content.close)
        answer(_content.close);
}

// The action is taken by value because dispose() may end the card and its _content; after that
// call no member may be touched.
void Card::answer(Action action) {
    SoundManager::playSound(MSound::CLICK);
    dispose();
    action();
}

} // namespace game
