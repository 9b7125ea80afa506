#pragma once

namespace eng {

/// True while the states of a run are being destroyed. One that is asked for now is made anew, which a state whose
/// making has effects outside the process must avoid.
bool runIsEnding();

} // namespace eng
