#include "engine/time/detail/Reports.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/time/Config.h"
#include "engine/time/detail/Inbox.h"
#include "engine/time/detail/WorkerPool.h"

#include <unordered_map>

namespace eng {
namespace {

constexpr std::size_t DECODE_THREADS = 3;

struct Workers {
    /// They wait here, by number, so that what they captured stays on the loop's thread.
    std::unordered_map<std::uint64_t, std::function<void()>> reports;
    std::uint64_t lastNumber = 0;
    WorkerPool files{1};
    WorkerPool decoders{DECODE_THREADS};
};

/// Returns what went wrong; "" when nothing did.
std::string attempt(const std::function<void()>& work) {
    try {
        work();
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

void makeReport(std::uint64_t number, const std::string& failure) {
    if (!failure.empty())
        logWarning("Work in the background failed: " + failure);
    runState<Workers>().reports.extract(number).mapped()();
}

} // namespace

void postReport(std::function<void()> report) {
    runState<Inbox>().post(std::move(report));
}

void runOnWorker(Lane lane, std::function<void()> work, std::function<void()> report) {
    Inbox& inbox = runState<Inbox>();
    Workers& workers = runState<Workers>();
    const std::uint64_t number = ++workers.lastNumber;
    workers.reports.emplace(number, std::move(report));

    auto job = [&inbox, number, work = std::move(work)]() mutable {
        const std::string failure = attempt(work);
        work = nullptr; // whatever it shares with the report belongs to the loop's thread from here on
        inbox.post([number, failure] { makeReport(number, failure); });
    };
    if (simulated())
        job();
    else
        (lane == Lane::Files ? workers.files : workers.decoders).add(std::move(job));
}

void finishWorkers() {
    if (Workers* workers = runStateIfMade<Workers>()) {
        workers->decoders.dropWaiting();
        workers->decoders.finish();
        workers->files.finish();
    }
}

} // namespace eng
