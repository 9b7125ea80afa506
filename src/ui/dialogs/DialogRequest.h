#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <string>
#include <string_view>
#include <utility>

namespace game {

/// Names a dialog, by the name of its class. All of them are listed in requests/, in the namespace `Dialogs`.
struct DialogId {
    std::string_view name; ///< empty for none

    explicit operator bool() const { return !name.empty(); }
    bool operator==(const DialogId&) const = default;
    std::string toString() const { return name.empty() ? "null" : std::string(name); }
};

/// What a dialog is opened with. It is shared: what the dialog writes into it is there when it is opened with it again.
struct DialogData : Object {
    /// Set by who brings a dialog back that has played its sound already; the dialog clears it.
    bool quiet = false;
    /// The price that the player saw before a detour through the coin shop; 0 without one.
    int agreedPrice = 0;
};

/// The data of one kind of dialog, whose fields are a plain struct.
template <class Fields>
struct DialogRecord : DialogData, Fields {
    explicit DialogRecord(Fields fields = {}) : Fields(std::move(fields)) {}
};

/// A dialog with its data, as it is shown, queued, or kept for the way back from a detour.
struct DialogRequest {
    DialogId id;
    Ref<DialogData> data; ///< may be none

    explicit operator bool() const { return bool(id); }
    /// The record when it is of that kind; otherwise none.
    template <class Fields>
    DialogRecord<Fields>* record() const {
        return data.as<DialogRecord<Fields>>();
    }
    std::string toString() const { return id.toString(); }
};

/// The fields of a dialog that takes none.
struct NoData {};

/// An id that knows which data its dialog takes, and makes requests of it:
///
///     DialogManager::showDialog(Dialogs::PopupShop);                     // without data
///     DialogManager::showDialog(Dialogs::PopupLevelStart({.id = 1001})); // with a new record
///     DialogManager::showDialog(Dialogs::PopupLevelStart(data()));       // with one that is shared
template <class Fields = NoData>
struct DialogKey : DialogId {
    constexpr explicit DialogKey(std::string_view className) : DialogId{className} {}

    operator DialogRequest() const { return {*this, nullptr}; }
    DialogRequest operator()(Fields fields) const { return {*this, make<DialogRecord<Fields>>(std::move(fields))}; }
    DialogRequest operator()(DialogRecord<Fields>& record) const { return {*this, &record}; }
};

} // namespace game
