#pragma once

#include "core/Prelude.h"
#include "engine/base/Error.h"
#include "engine/display/DisplayObject.h"

#include <any>
#include <functional>

namespace game {

/// What a list asks of a row, which is a display object besides. The list places it, sets its index and then its data.
class IItemRenderer {
public:
    /// The room that it takes; known as soon as it is made.
    virtual double w() const = 0;
    virtual double h() const = 0;

    /// Of its item in the list.
    int index() const { return _index; }
    void setItemIndex(int index) { _index = index; }
    virtual void setData(const std::any& item) = 0;

protected:
    ~IItemRenderer() = default;

private:
    int _index = 0;
};

/// The base of a row that shows an `Item`, on top of the view that it is:
///
///     class MailItem : public ItemRenderer<Letter, GUIPart> {
///         void showItem() override { _name->setText(data().sender); }
///     };
template <class Item, class View>
class ItemRenderer : public View, public IItemRenderer {
public:
    using View::View;

    double w() const override { return this->width(); }
    double h() const override { return this->height(); }

    const Item& data() const { return _item; }
    void setData(const std::any& item) final {
        _item = std::any_cast<Item>(item);
        showItem();
    }

protected:
    /// For the first item and for each one that a refresh brings.
    virtual void showItem() = 0;

private:
    Item _item{};
};

/// Makes one row without an item.
using RendererFactory = std::function<Ref<DisplayObject>()>;

/// The factory of rows that are made with these arguments. It throws when a row is a view whose layout is missing:
/// such a one has nothing to show an item in.
template <class Row, class... Args>
RendererFactory rowsOf(Args... arguments) {
    static_assert(std::is_base_of_v<IItemRenderer, Row>);
    return [=]() -> Ref<DisplayObject> {
        const Ref<Row> row = make<Row>(arguments...);
        if constexpr (requires { row->isBuilt(); })
            if (!row->isBuilt())
                throw Error("The rows of a list have no layout in " + row->viewClassName());
        return row;
    };
}

} // namespace game
