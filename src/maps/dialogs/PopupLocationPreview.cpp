#include "maps/dialogs/PopupLocationPreview.h"

#include "assets/TesselAssets.h"
#include "core/util/Texts.h"
#include "engine/display/Quad.h"
#include "engine/formats/Numbers.h"
#include "maps/dialogs/LocationIcon.h"
#include "shell/Display.h"
#include "ui/controls/Button.h"
#include "ui/controls/UIControlEvent.h"
#include "ui/dialogs/DialogPacks.h"
#include "ui/lists/TileList.h"

namespace game {
namespace {

constexpr int CLIP_MARGIN = 5;

WorldMapFace* mapOf(const Location& location) {
    return location.isMW ? Display::mirelWorld() : Display::mainMap();
}

} // namespace

PopupLocationPreview::PopupLocationPreview()
    : KitDialog({.pack = DialogPacks::SUNDRY,
                 .node = "PopupLocationPreview",
                 .someAssets = {"LocationPreview", "LocationPreview_MW_20", "LocationPreview_MW_40",
                                "LocationPreview_MW_60", "LocationPreview_MW_80"}}) {}

PopupLocationPreview::~PopupLocationPreview() = default;

void PopupLocationPreview::onConstructComplete() {
    createList();
    createDots();
    closeButton();
    _list->setDataProvider(screenState().isMirelWorld() ? LocationList::locationsMW() : LocationList::locations());
    _list->updateDataProvider();
    for (const char* event : {UIControlEvent::SCROLL_START, UIControlEvent::SCROLL_COMPLETE})
        _list->on(event, this, &PopupLocationPreview::onPageChanged);
    onPageChanged();
    KitDialog::onConstructComplete();
}

/// The layout has a placeholder for each cell of a page; the list takes their place.
void PopupLocationPreview::createList() {
    constexpr int CELLS = LIST_COLS * LIST_ROWS;
    const auto cell = [this](int number) -> DisplayObject& { return node(concat("LocationPrevBlock_", number)); };
    const Point corner = cell(1).position();
    const Rect last = cell(CELLS).bounds();
    const Point size = Point{last.right(), last.bottom()} - corner;
    for (int number = 1; number <= CELLS; ++number)
        cell(number).dispose();

    const auto host = make<Sprite>();
    host->setName("locations");
    host->setPosition(corner);
    host->add(make<Quad>(size.x, size.y, 0, 0));
    add(host);
    const LocationIcon::OnTap onTap = [this](const Location& location) { goTo(location); };
    _list = make<TileList>(host, LIST_COLS, LIST_ROWS, rowsOf<LocationIcon>(assetManager(), onTap));
    _list->setHgap(toInt32(size.x - LIST_COLS * last.width));
    _list->setVgap(toInt32((size.y - LIST_ROWS * last.height) / (LIST_ROWS - 1)));
    _list->setMaskMargin(-CLIP_MARGIN, CLIP_MARGIN, -CLIP_MARGIN, CLIP_MARGIN);
    _list->setUseTouchScroll(true);
    _list->useGaps = false;
}

void PopupLocationPreview::createDots() {
    const DisplayObject* mark = findNode("ShopPages1");
    _dots = make<Sprite>();
    _dots->setName("dots");
    _dots->setTouchable(false);
    _dots->setPosition(_list->x(), mark ? mark->y() : _list->y() + _list->height());
    add(_dots);
    hideNodes({"ShopPages1", "ShopPages2", "ShopPages3"});
}

/// An odd number of dots spans the list; an even one keeps a gap at both ends too. A single one lies in the middle.
void PopupLocationPreview::onPageChanged() {
    _dots->removeAll(true);
    const int pages = _list->pageCount();
    const bool isEven = pages % 2 == 0;
    const double dotWidth = TesselAssets::instance().getImage("PageActive")->width();
    const double gap = (_list->width() - pages * dotWidth) / std::max(1, isEven ? pages + 1 : pages - 1);
    const double first = pages == 1 ? gap / 2 : isEven ? gap : 0;
    for (int page = 0; page < pages; ++page) {
        const char* look = page == _list->pageIndex() ? "PageActive" : "PageActive1";
        const Ref<DisplayObject> dot = TesselAssets::instance().getImage(look);
        dot->setName(look);
        dot->setX(first + page * (dotWidth + gap));
        _dots->add(dot);
    }
}

void PopupLocationPreview::goTo(const Location& location) {
    if (!mapOf(location))
        Display::switchScreen(location.isMW ? MIRELWORLD_SCREEN : MAIN_SCREEN);
    // No owner: a map that has to be built first outlasts this dialog.
    Display::whenMapReady([location] {
        if (WorldMapFace* map = mapOf(location))
            map->showLevel(location.from + (location.isMW ? LocationList::LEVELS_OFFSET : 0));
    });
    hide();
}

} // namespace game
