#pragma once

#include "ui/controls/BaseControl.h"
#include "ui/lists/IItemRenderer.h"

namespace game {

/// What every list has: items, a way to make rows for them, and the size of a row.
class BaseList : public BaseControl {
public:
    static constexpr double TOUCH_SCROLL_THRESHOLD = 30;

    BaseList(DisplayObject* host, RendererFactory itemRenderer);

    // The items; they must be of the type that the rows show. They wait for one of the next two calls.
    template <class Item>
    void setDataProvider(const std::vector<Item>& items) {
        _dataProvider.assign(items.begin(), items.end());
        _dataProviderChanged = true;
    }
    /// Lays new items out from the first page.
    virtual void updateDataProvider() = 0;
    /// For items that changed, but not in number or order: the rows that exist show theirs again.
    virtual void refreshDataProvider(bool force = false) = 0;
    const std::vector<std::any>& dataProvider() const { return _dataProvider; }

    // The rows. One is made at once, to be measured.
    void setItemRenderer(RendererFactory itemRenderer);
    double itemWidth() const { return _itemWidth; }
    double itemHeight() const { return _itemHeight; }

    // The gaps count from the next updateDataProvider(). A fraction is cut, and less than 0 is 0.
    int hgap() const { return _hgap; }
    int vgap() const { return _vgap; }
    void setHgap(double gap);
    void setVgap(double gap);

    double scrollDuration = 0.5;                          ///< seconds of one step
    double touchScrollThreshold = TOUCH_SCROLL_THRESHOLD; ///< the way between two moves that makes a swipe

protected:
    void initialize() override;
    void destroy() override;

    /// Whether new items wait; they wait no longer.
    bool takeChange() { return std::exchange(_dataProviderChanged, false); }
    /// None without a factory.
    Ref<DisplayObject> makeRow() const { return _itemRenderer ? _itemRenderer() : nullptr; }
    bool hasItemRenderer() const { return bool(_itemRenderer); }

private:
    void updateRendererSize();

    RendererFactory _itemRenderer;
    std::vector<std::any> _dataProvider;
    bool _dataProviderChanged = false;
    double _itemWidth = 100;
    double _itemHeight = 100;
    int _hgap = 0;
    int _vgap = 0;
};

} // namespace game
