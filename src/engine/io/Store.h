#pragma once

#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>
#include <string_view>

namespace eng {

/// A named object of fields that outlasts the run. Whenever the process is killed, the next run reads either what the
/// last finished `flush()` wrote or what the interrupted one was writing. All open stores are flushed when the
/// application goes to the background, and at its end.
class Store : public Object {
public:
    /// The same name in both places is two stores.
    enum class Place { Root, Plain };
    /// Whether its owner can use these fields.
    using Check = std::function<bool(const Value& fields)>;

    /// The same object each time. None for a name that is no relative path, and when the file is there but cannot be
    /// read. A file that does not parse, or fails the check, is set aside, and the one before it is read in its place.
    static Ref<Store> open(std::string_view name, Place place = Place::Root, const Check& isSound = {});

    /// The live fields. Changing them writes nothing.
    Value data() const { return _data; }
    /// Writes the fields if they have changed. False on failure; the next call tries again.
    [[nodiscard]] bool flush();
    /// Empties it, on disk too; false when the disk refuses.
    bool clear();
    /// Gives its fields to the other store in place of that one's, and stays behind empty. The file itself moves, so a
    /// full disk does not matter, and after a kill it lies in one of the two. False while the other is not on the disk.
    bool moveTo(Store& other);

    /// Its file in `Root::Storage`. Beside it lie the backup (".bak") and what was set aside (".damaged1", ...).
    const std::string& path() const { return _path; }

    /// For `open` only.
    Store(std::string path, Value data);

private:
    std::string _path;
    Value _data;
    std::string _onDisk; ///< the JSON that the next run would read
};

} // namespace eng
