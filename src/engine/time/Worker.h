#pragma once

#include <functional>
#include <memory>
#include <type_traits>

namespace eng {

enum class Lane {
    Files,  ///< one piece of work after another, in the order of starting; finished before the run ends
    Decode, ///< several side by side
};

/// Does `work` on a worker, then makes `report` in a later turn. `report` never leaves the loop's thread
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

} // namespace eng
