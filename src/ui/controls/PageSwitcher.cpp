/*
 * Turns pages by two arrow buttons and shows the current one in a row of dots. A click changes the
 * page, refreshes arrows and dots, and then tells the callback. The page stays in range only
 * because update disables the arrow that would leave it, so init must come before any turn.
 */
#include "ui/controls/PageSwitcher.h"

#include "ui/controls/UIControlsFactory.h"
#include "ui/view/GUIHelper.h"

namespace game {

PageSwitcher::PageSwitcher(DisplayObject* container, int pageCount, std::function<void(int)> onPage)
    : _dotsHolder(dynamic_cast<Sprite*>(GUIHelper::getChildByPath("ShopPages1", container))),
      _onPage(std::move(onPage)), _pageCount(pageCount) {}

void PageSwitcher::init(DisplayObject* prevView, DisplayObject* nextView, Ref<Texture> dotOff, Ref<Texture> dotOn) {
    _dotOff = std::move(dotOff);
    _dotOn = std::move(dotOn);
    _prev = UIControlsFactory::createStatesButton(prevView);
    _next = UIControlsFactory::createStatesButton(nextView);
    _prev->on(UIControlEvent::BUTTON_CLICKED, this, [this] { turn(-1); });
    _next->on(UIControlEvent::BUTTON_CLICKED, this, [this] { turn(1); });

    double x = 0;
    // Without a holder there are no dots, but the arrows work all the same. Dots 10 wide stand at
    // 0, 11 and 22.
    for (int page = 1; _dotsHolder && page <= _pageCount; ++page) {
        const auto dot = make<Image>(page == _page ? _dotOn : _dotOff);
        dot->setX(x);
        x += dot->width() + 1;
        _dotsHolder->add(dot);
        _dots.push_back(dot);
    }
    update();
}

void PageSwitcher::destroy() {
    for (Image* dot : std::exchange(_dots, {}))
        dot->dispose();
    _prev = _next = nullptr;
    _onPage = nullptr;
    dispose();
}

// There is no range check here; the disabled arrows stand in for it.
void PageSwitcher::turn(int pages) {
    _page += pages;
    update();
    // Calls a copy, since the callback may lead to destroy, which clears _onPage while it would
    // still be running.
    if (const auto onPage = _onPage)
        onPage(_page);
}

void PageSwitcher::update() {
    // With one page or none, both arrows are disabled.
    _prev->setEnabled(_page > 1);
    _next->setEnabled(_page < _pageCount);
    for (int index = 0; index < std::ssize(_dots); ++index) {
        // Only picture and size change; a dot keeps the x it got in init. Indexes count from 0 and
        // pages from 1.
        _dots[index]->setTexture(index + 1 == _page ? _dotOn : _dotOff);
        _dots[index]->readSize();
    }
}

} // namespace game
