#pragma once

#include "engine/time/Worker.h"

#include <functional>

namespace eng {

/// Hands in a report of outside work: it is made, guarded, in the first step of the next turn, in the order of arrival.
/// Any thread may call this while the run lasts, so a thread of your own is joined by its single object's destructor.
/// What a report from another thread captures must be plain values: no Ref, Weak, Callback or Value.
void postReport(std::function<void()> report);

/// For the end of the run: waits for the work on files and for the decodes that have begun.
void finishWorkers();

} // namespace eng
