#pragma once

namespace game {

/// The first call of the application: sends the lines of SimpleLogger and of the engine to Log, and has every error
/// that escapes logged and reported.
void installDiagnostics();

} // namespace game
