#pragma once

#include "ui/controls/Button.h"

namespace game {

/// Two arrows and a row of dots that choose one of several pages, counted from 1.
class PageSwitcher : public Object {
public:
    /// The dots go into the container's child "ShopPages1".
    PageSwitcher(DisplayObject* container, int pageCount, std::function<void(int page)> onPage);

    void init(DisplayObject* prevView, DisplayObject* nextView, Ref<Texture> dotOff, Ref<Texture> dotOn);
    void destroy();

private:
    void turn(int pages);
    void update();

    Ref<Sprite> _dotsHolder;
    std::vector<Ref<Image>> _dots;
    Ref<Texture> _dotOff;
    Ref<Texture> _dotOn;
    Ref<Button> _prev;
    Ref<Button> _next;
    std::function<void(int)> _onPage;
    int _pageCount;
    int _page = 1;
};

} // namespace game
