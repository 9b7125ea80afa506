#pragma once

#include "ui/controls/LabelButton.h"

namespace game {

/// A label button with a number, "tfCount", on a background, "BackElement".
class LabelCountButton : public LabelButton {
public:
    explicit LabelCountButton(DisplayObject* container, ClickCallback callback = {}, std::string textFieldName = "txt");

    int count() const { return _count; }
    void setCount(int count);
    // The number and its background.
    void showCountTF(bool shown = true);
    void hideCountTF() { showCountTF(false); }

protected:
    void initialize() override;

private:
    int _count = 0;
    Ref<TextField> _countTf;
    Ref<DisplayObject> _back;
};

} // namespace game
