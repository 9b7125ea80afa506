#pragma once

#include "core/log/DiagnosticsHost.h"

namespace game {

/// Tells logs and reports who is playing and what, and lends them the spinner.
class GameDiagnostics : public DiagnosticsHost {
public:
    Identity identity() const override;
    std::string applicationDump() const override;

    void addSpinner(double rollSeconds, double backAlpha, const std::string& reason) override;
    void removeSpinner() override;
};

} // namespace game
