/*
 * Lays an engine input over a text field, keeps it aligned and focused while the player types, and
 * hands the text back at the end. The one open input lives in the state of the run, and the static
 * functions all act on that. A change passes through the placeholder check first and reaches the
 * caller's callback afterwards. Opening ends the previous input before it makes the next, so two
 * inputs never compete for the focus.
 */
#include "ui/controls/InputText.h"

#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/formats/Unicode.h"
#include "engine/text/TextInput.h"

#include <algorithm>

namespace game {

namespace {

// The floor is tested before each step of 1, so a fractional size can end just below it: 8.5 is
// still above 8 and becomes 7.5.
constexpr double SMALLEST_FONT = 8;

/// One input, from its opening to its end.
class OpenInput : public Object {
public:
    OpenInput(TextField* field, std::function<void(const std::string&)> onInput, std::string placeholderKey,
              const InputText::Options& options)
        : _field(field), _onInput(std::move(onInput), field), _placeholderKey(std::move(placeholderKey)),
          _options(options) {}

    // The text has to be read before the input is disposed.
    void dispose() override {
        Object::dispose();
        _field->setText(_input->text());
        _input->dispose();
    }

    // With a grandparent, the scale is that of the parent's whole matrix; `a` is its horizontal
    // factor, which is used for both directions. Otherwise the stage height decides, capped at 1:
    // half of SOC_H gives 0.5, twice SOC_H gives 1. A field without a parent leaves the position
    // as it was.
    void align() {
        const Sprite* parent = _field->parent();
        const Sprite* dialog = parent ? parent->parent() : nullptr;
        // The whole way to the stage, since the field may lie at any depth of a dialog that is fitted to the screen.
        _input->setScale(dialog ? parent->matrixTo(nullptr).a
                                : std::min(1.0, stage().height() / DimensionManager::SOC_H));
        if (parent)
            _input->setPosition(parent->toGlobal(_field->position()));
    }

    // The caret goes behind the text, so that the next character lands at the end. The placeholder
    // check in onChange relies on that.
    void takeFocus() {
        stage().focus(_input);
        _input->setCaret(static_cast<int>(_input->text().size()));
    }

    TextInput& input() const { return *_input; }
    // Only the text is compared, so the same words typed by hand count as the placeholder too.
    bool showsPlaceholder() const { return _input->text() == LangManager::get(_placeholderKey); }

protected:
    void made() override {
        // This comes before the measuring below, because both settings can change the size of the
        // field and the input is built from that size.
        if (_options.multiLine) {
            _field->setAutoScale(false);
            _field->setAutoHeight(!_options.fixedHeight);
        }
        const Rect box = _field->boundsIn(_field);
        _input = make<TextInput>(box.width, box.height * _options.heightFactor, _field->text(), _field->fontName(),
                                 _field->fontSize(), _field->color(), _field->bold());
        _input->setHAlign(_field->hAlign());
        _input->setMaxChars(_options.maxChars);
        _input->setMultiLine(_options.multiLine);
        _field->setVisible(false);
        align();
        fitFont();
        takeFocus();

        // Taking the focus straight back is what keeps the keys here. The font is fitted at the
        // opening and at this moment, not on every change.
        _input->on(TextInput::FOCUS_OUT, this, [this] { takeFocus(), fitFont(); });
        _input->on(TextInput::CHANGE, this, &OpenInput::onChange);
        DimensionManager::addEventListener(DimensionManager::RESIZE, this, &OpenInput::align);
        // The input lies above everything; it must not outstay a dialog that was torn down without closing.
        _field->on(DisplayObject::REMOVED_FROM_STAGE, this, [] { InputText::destroyNativeGlintTextInput(); });
    }

private:
    // Each fit starts again from the field's own size, so a text that has become shorter gets its
    // larger font back.
    void fitFont() {
        if (_options.fitHeight <= 0)
            return;
        _input->setSize(_field->fontSize());
        while (_input->textHeight() > _options.fitHeight && _input->size() > SMALLEST_FONT)
            _input->setSize(_input->size() - 1);
    }

    void onChange() {
        const std::u32string typed = toUtf32(_input->text());
        // Works on whole characters, since cutting the last byte of UTF-8 could split a letter. If
        // the placeholder is "Name" and x is typed, the text is "Namex"; without its last
        // character it equals the placeholder, so only "x" stays, with the caret behind it.
        if (!typed.empty() && fromUtf32(typed.substr(0, typed.size() - 1)) == LangManager::get(_placeholderKey)) {
            _input->setText(fromUtf32(typed.substr(typed.size() - 1)));
            _input->setCaret(1);
        }
        // The callback gets a copy of its own, made after the placeholder is gone, so it hears "x"
        // and not "Namex".
        _onInput(std::string(_input->text()));
    }

    Ref<TextField> _field;
    Ref<TextInput> _input;
    Callback<const std::string&> _onInput;
    std::string _placeholderKey;
    InputText::Options _options;
};

struct InputState {
    Ref<OpenInput> open;
};

// Creates the state on first use; destroyNativeGlintTextInput asks for it without creating it.
Ref<OpenInput>& openInput() {
    return runState<InputState>().open;
}

// The range from А to я is unbroken in Unicode, but Ё and ё lie outside it and need their own
// tests. Cyrillic letters of other alphabets, such as і, do not count.
bool isRussian(char32_t letter) {
    return (letter >= U'А' && letter <= U'я') || letter == U'Ё' || letter == U'ё';
}

} // namespace

void InputText::initNativeGlintTextInput(TextField* textField, std::function<void(const std::string&)> onInput,
                                         std::string placeholderKey, const Options& options) {
    // The old text must be back in its field before the new input reads it; opening the same field
    // twice therefore keeps what was typed. With a null field the call only ends the open input.
    destroyNativeGlintTextInput();
    Log::add("[InputText] initNativeGlintTextInput");
    if (textField)
        openInput() = make<OpenInput>(textField, std::move(onInput), std::move(placeholderKey), options);
}

void InputText::destroyNativeGlintTextInput() {
    InputState* state = runStateIfMade<InputState>();
    if (!state || !state->open)
        return;
    Log::add("[InputText] destroyNativeGlintTextInput");
    discard(state->open);
}

void InputText::align() {
    if (openInput())
        openInput()->align();
}

// An input that was emptied gives an empty string, which is not the same as none.
std::optional<std::string> InputText::getInput() {
    if (!openInput() || openInput()->showsPlaceholder())
        return std::nullopt;
    return openInput()->input().text();
}

void InputText::activateInputTextIfExist() {
    Log::i("activateInputTextIfExist");
    if (openInput())
        openInput()->takeFocus();
}

bool InputText::skipRu(std::string_view text, std::string_view networkLanguage) {
    // An empty text has no Russian letters, so the answer is false.
    if (networkLanguage == LangManager::RU || std::ranges::none_of(toUtf32(text), isRussian))
        return false;
    // The answer does not depend on an open input: "Привет" on a network in another language gives
    // true even if there is nothing to empty.
    if (openInput())
        openInput()->input().setText("");
    return true;
}

} // namespace game
