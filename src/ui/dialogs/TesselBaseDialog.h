#pragma once

#include "ui/dialogs/DialogPacks.h"
#include "ui/dialogs/DialogRequest.h"
#include "ui/view/GUIView.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// The base of every dialog, and of the screens. One object serves one opening: it gets its data, loads its packs, is
/// built, slides in, slides out and is disposed. A dialog that takes data derives from DialogOf.
///
///     class PopupLevelExit : public DialogOf<LevelExitData> {
///     public:
///         PopupLevelExit() : DialogOf({.pack = DialogPacks::LEVEL_EXIT, .node = "PopupLevelExit"}) {}
///     private:
///         void onConstructComplete() override {
///             setToken("tfTitle", "exit_text");
///             DialogOf::onConstructComplete();
///         }
///     };
///
/// The manager keeps the live one of each class: DialogManager::find().
class TesselBaseDialog : public GUIView {
public:
    static constexpr const char* LOG_CH = "[TesselBaseDialog]";
    /// Ends the view name of a dialog whose share button is a label button.
    static constexpr const char* NAME_BTTN_MODE = "Bttn";

    /// What a dialog is made of.
    struct Setup {
        std::string pack;                    ///< and the layout of that name; none means the class's name, oriented
        std::string node;                    ///< builds only this node of it, and loads "PopupElements" too
        std::vector<std::string> someAssets; ///< further packs
        bool modal = true;                   ///< a dark sheet behind it takes all touches
        bool animated = true;                ///< it slides
    };

    /// The name with "V" in portrait, "H" in landscape.
    static std::string oriented(std::string_view name);

    /// A screen: the layout of the class's oriented name, and no sheet.
    TesselBaseDialog();
    explicit TesselBaseDialog(Setup setup);
    /// Harmless when it comes twice; a subclass lets go of its own things in onDispose().
    void dispose() override;

    // Opening; the manager does it, a screen does it for itself.
    /// Keeps what it was asked for with, and calls onData().
    void setData(DialogRequest request);
    /// Ends with DIALOG_INIT_COMPLETE or DIALOG_CONSTRUCT_ERROR; with neither when it is hidden meanwhile.
    virtual void load();

    // Closing.
    /// The close button and the back key. Ignored under a tutorial.
    virtual void onCloseCallback();
    /// During a slide nothing closes, but onHide() runs all the same. Nothing at all once it is disposed.
    virtual void hide();

    // Told by the container. An override calls the base.
    virtual void onShow();
    virtual void onShowComplete();
    /// Disposes it.
    virtual void onHideComplete();

    // Who it is.
    DialogId id() const { return _request.id; }
    /// Opens it again with the same record: the way back from a detour.
    const DialogRequest& request() const { return _request; }
    /// The view name without its orientation.
    std::string className() const;
    /// What the analytics call it.
    virtual std::string statName() const { return viewClassName(); }
    std::string toString() const;

    // How it is shown.
    bool isModal() const { return _isModal; }
    void setModal(bool modal);
    bool isAnimated() const { return _isAnimated; }
    void setAnimated(bool animated) { _isAnimated = animated; } ///< nothing here calls it
    /// False keeps the next disposal from being announced, so that no queue moves on because of it.
    void setSendDispatch(bool send) { _sendDispatch = send; }

    // How far it is.
    bool isConstructed() const { return _isConstructed; }
    bool showComplete() const { return _showComplete; }
    /// From hide() until it is disposed.
    bool disposing() const { return _disposing; }
    /// It was disposed, and is never shown again.
    bool released() const { return _released; }

    bool dialogActive = false; ///< from the end of the slide in to the start of the slide out
    bool isResized = false;    ///< it has placed itself: the slide ends at its x, not in the middle
    bool loadComplete = false; ///< it opens without loading
    bool dialogCached = false; ///< it outlives its closing, and opens again as it is

protected:
    void made() override;

    // The steps of its life, in order.
    /// The data is there, the packs are not.
    virtual void onData() {}
    /// The packs are there. An override may call the base later; the spinner stays until then.
    virtual void onLoadComplete();
    /// An override wires its nodes and calls the base last. An exception gives the dialog up, and the queue goes on.
    void onConstructComplete() override;
    /// Fits it to the screen and centres it; once, when it is built.
    virtual void onResized();
    /// After the fit, and after the slide in.
    virtual void onUpdatePosition() {}
    /// Before the slide in.
    virtual void reinit() {}
    virtual void onHide() {}
    /// Once, while the nodes are still there; also when it was never built.
    virtual void onDispose() {}

    /// The screen has turned since it was made.
    bool isFlip() const;

    std::string _atlasNameDialog;
    std::vector<std::string> _someAssets;
    DialogRequest _request;

private:
    void continueConstruct();
    void attempt(const std::function<void()>& step);
    void failConstruct();
    void giveBackRotation();
    void giveBackSpinner();
    void addLogs() const;

    mutable std::string _representation;
    bool _isModal = false;
    bool _isAnimated = true;
    bool _isPopup = false; ///< it shows the spinner while it loads
    bool _madeInPortrait;
    bool _holdsRotation = false;
    bool _holdsSpinner = false;
    bool _isConstructed = false;
    bool _showComplete = false;
    bool _disposing = false;
    bool _released = false;
    bool _sendDispatch = true;
    bool _announced = false;
};

/// A dialog that is opened with a record of these fields. `Base` is for what a family of dialogs shares.
template <class F, class Base = TesselBaseDialog>
class DialogOf : public Base {
public:
    using Fields = F;
    using Base::Base;

    /// Opened without data, it gets a record of defaults.
    DialogRecord<Fields>& data() {
        if (!this->_request.template record<Fields>()) {
            this->_request.data = make<DialogRecord<Fields>>();
            _madeUp = true;
        }
        return *this->_request.template record<Fields>();
    }
    bool hasData() const { return this->_request.data && !_madeUp; }

private:
    bool _madeUp = false;
};

} // namespace game
