#pragma once

#include "engine/display/Filter.h"
#include "engine/display/Sprite.h"
#include "engine/text/TextField.h"
#include "ui/controls/StateAnimator.h"

#include <array>

namespace eng {
class TouchEvent;
} // namespace eng

namespace game {

/// The button of the settings panel, set up by chained calls:
///
///     _sound = make<ExtButton>();
///     _sound->setView(node)->setHit(area)->setChecked(soundIsOn)->click([this] { flipSound(); });
///
/// For each state, checked or not, it shows the view's child of that name ("up", "downChecked"...). Where there is none
/// it filters the whole view: grey when not checked, lighter when hovered, darker when pressed. Its owner keeps it; it
/// ends, and disposes view and hit area, when the hit area or the view leaves the stage.
class ExtButton : public Dispatcher {
public:
    static constexpr const char* LOG_CH = "[ExtButton]";
    static constexpr const char* TRIGGERED = "triggered"; ///< raised before the click callbacks run
    static constexpr double MAX_DRAG_DIST = 50;           ///< a press that goes farther out is no click

    enum State { STATE_UP, STATE_OVER, STATE_DOWN, STATE_DISABLED, STATE_COUNT };
    using ClickId = int;

    /// The paths of the view's children; change them before setView().
    struct ViewNames {
        std::array<std::string, STATE_COUNT> normal{"up", "over", "down", "disabled"};
        std::array<std::string, STATE_COUNT> checked{"upChecked", "overChecked", "downChecked", "disabledChecked"};
        std::string label = "label";
        std::string hit = "hit";
    } viewNames;

    /// Of a label that the button makes because the view has none.
    struct LabelStyle {
        std::string fontName = "Verdana";
        double fontSize = 12;
        Color fontColor = 0;
        bool fontBold = false;
        std::string hAlign = "center";
        std::string vAlign = "center";
    };

    void dispose() override;

    // Setting it up. A view or hit area that is replaced is disposed.
    ExtButton* setView(DisplayObject* view);
    ExtButton* setHit(Ref<DisplayObject> hit);
    ExtButton* setTextFieldName(std::string name);
    ExtButton* setStateFilter(State state, bool checked, Ref<Filter> filter); ///< nothing here calls it
    ExtButton* setStateTween(State state, double introTime, TweenSettings::Numbers properties,
                             double outroTime = 0); ///< nothing here calls it
    Sprite* view() const { return _view; }

    // Clicks. The callbacks run in the order of adding.
    ExtButton* click(std::function<void()> callback);
    /// Names the callback that was added last, for removeClick().
    ClickId lastClick() const { return _lastClick; }
    ExtButton* removeClick(ClickId id); ///< nothing here calls it

    // States. It begins checked and enabled.
    bool checked() const { return _checked; }
    ExtButton* setChecked(bool checked);
    bool enabled() const { return _enabled; }
    void setEnabled(bool enabled);
    void setUseHandCursor(bool use); ///< nothing here calls it

    // The label. An empty text hides it.
    std::string text() const;
    void setText(std::string text);
    ExtButton* setLabel(std::string text, LabelStyle style); ///< nothing here calls it
    Rect textBounds() const { return _textBounds; }
    void setTextBounds(const Rect& bounds); ///< nothing here calls it

private:
    template <class T>
    using ByLook = std::array<std::array<Ref<T>, 2>, STATE_COUNT>; ///< by state, then by checked

    DisplayObject* target() const { return _hit ? _hit.get() : _view.get(); }
    DisplayObject* shownObject() const;
    void findChildren();
    void findLabel();
    void listen(bool listen);
    void tearDown();

    void updateView();
    void updateText();
    void applyLabelStyle();

    void onTouch(TouchEvent& event);
    void endPress(bool clicked);
    void beginHover();
    void endHover();

    void changeState(State state);
    void animate(bool intro, std::function<void()> onDone = {});
    void onStateOut();

    Ref<Sprite> _view;
    Ref<DisplayObject> _hit;
    ByLook<DisplayObject> _stateViews;
    ByLook<Filter> _stateFilters;
    std::array<std::optional<TweenSettings>, STATE_COUNT> _stateTweens;
    StateAnimator _animator;
    State _currentState = STATE_UP;
    State _targetState = STATE_UP;
    bool _checked = true;
    bool _enabled = true;
    bool _useHandCursor = true;
    bool _isOver = false;
    std::optional<int> _pressingTouch;

    Ref<TextField> _label;
    std::string _text;
    Rect _textBounds;
    LabelStyle _labelStyle;

    std::map<ClickId, std::function<void()>> _clickCallbacks;
    ClickId _lastClick = 0;
};

} // namespace game
