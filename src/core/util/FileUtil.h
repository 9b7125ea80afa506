#pragma once

#include "core/Prelude.h"
#include "engine/base/Bytes.h"
#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace game {

/// Helpers for the files in application storage.
struct FileUtil {
    /// Starts to write the file when `neededBytes` are free. Otherwise it shows the alert, with `onNoSpace` on its
    /// button, and gives false.
    static bool writeFile(const std::string& name, Bytes bytes, double neededBytes,
                          std::function<void(bool written)> onEnd = {}, std::function<void()> onNoSpace = {},
                          Object* owner = nullptr);
    /// Where a second copy lies of a document without which no start gets on.
    static std::string backupOf(const std::string& name);
    /// Copies an installed file into the storage; throws when that fails.
    static void copyInstalled(const std::string& source, const std::string& name);
    /// In the device's language: the game's own texts may be among what does not fit.
    static void showAlertNoSpace(double neededBytes, std::function<void()> onRefresh, Object* owner = nullptr);

    /// Two decimals and a unit, in steps of 1024: "1023.00 b", "1.50 Kb", "30.00 Mb".
    static std::string formatFileSize(double bytes);
};

} // namespace game
