#pragma once

#include "engine/time/Config.h"
#include "showroom/Inspection.h"

#include <functional>
#include <string>

namespace game {

/// Shows the samples one after the other, each in a run of its own, inspects them and closes them again.
struct Tour {
    Config config; ///< of the runs; its storage is emptied before each
    std::string language = "en";
    /// By the sample's name; without it, all.
    std::function<bool(const std::string&)> chosen;
    /// Called while a sample is on the stage.
    std::function<void(const std::string& name)> onShown;

    /// No run may be going on. Each fault begins with the name of its sample; a row of the table of dialogs that has
    /// none is a fault too.
    Inspection::Faults walk() const;
};

} // namespace game
