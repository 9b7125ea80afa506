#pragma once

#include "ui/controls/BaseControl.h"

namespace game {

/// One page of a list: a sprite of its own, and the notes from which its rows can be built whenever they are needed.
/// Its size is that of the rows which it has now.
class Container : public BaseControl {
public:
    struct Descriptor {
        std::any data;
        int x = 0; ///< in pixels; in a grid, column and row
        int y = 0;
        int index = 0;
    };

    /// Throws without a holder.
    explicit Container(Sprite* holder, double width = 1, double height = 1);

    // The notes.
    void addItem(Descriptor descriptor) { _provider.push_back(std::move(descriptor)); }
    int itemsCount() const { return static_cast<int>(_provider.size()); }
    const std::vector<Descriptor>& items() const { return _provider; }
    /// Each note takes the item that is at its index now.
    void refreshItems(const std::vector<std::any>& items);

    // The rows.
    void buildItems(const std::function<Ref<DisplayObject>(const Descriptor&)>& factory);
    void add(Ref<DisplayObject> row);
    void removeAll(bool dispose = false);
    int childCount() const;
    DisplayObject* getAt(int index) const;

    /// Those that are built, as what they are.
    template <class Row>
    std::vector<Row*> rows() const {
        std::vector<Row*> rows;
        for (int i = 0; i < childCount(); ++i)
            if (auto* row = dynamic_cast<Row*>(getAt(i)))
                rows.push_back(row);
        return rows;
    }

    bool canClear = false; ///< the list empties it when the running step ends

protected:
    void destroy() override;
    void invalidateState() override;
    void invalidateSize() override {}

private:
    void measure();

    std::vector<Descriptor> _provider;
};

} // namespace game
