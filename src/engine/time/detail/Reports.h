#pragma once

#include <functional>
#include <memory>
#include <type_traits>

namespace eng {

/// Hands in a report of outside work: it is made, guarded, in the first step of the next turn, in the order of arrival.
/// Any thread may call this while the run lasts, so a thread of your own is joined by its single object's destructor.
/// What a report from another thread captures must be plain values: no Ref, Weak, Callback or Value.
void postReport(std::function<void()> report);

enum class Lane {
    Files,  ///< one piece of work after another, in the order of starting; finished before the run ends
    Decode, ///< several side by side
};

/// Does `work` on a worker, then makes `report` as a report of outside work. `report` never leaves the loop's thread
/// and may capture anything; `work` only plain values. In simulated time the work is done at once.
void runOnWorker(Lane lane, std::function<void()> work, std::function<void()> report);

/// The same for work with a result; `report` is best a `Callback<Result>`. Work that throws gives `Result()`.
template <class Work, class Report>
void computeOnWorker(Lane lane, Work work, Report report) {
    const auto result = std::make_shared<std::invoke_result_t<Work&>>();
    runOnWorker(
        lane, [result, work = std::move(work)]() mutable { *result = work(); },
        [result, report = std::move(report)]() mutable { report(std::move(*result)); });
}

/// For the end of the run: waits for the work on files and for the decodes that have begun.
void finishWorkers();

} // namespace eng
