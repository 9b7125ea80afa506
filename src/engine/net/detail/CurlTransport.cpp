#include "engine/net/detail/CurlTransport.h"

#include "engine/base/RunState.h"
#include "engine/net/Http.h"
#include "engine/net/detail/CurlTransfer.h"
#include "engine/time/detail/Reports.h"

#include <algorithm>
#include <cmath>
#include <csignal>

namespace eng {

namespace {

constexpr double LONGEST_SLEEP_MS = 60000;

template <class Report>
void tellHttp(Report report) {
    postReport([report = std::move(report)]() mutable {
        if (Http* carrier = runStateIfMade<Http>())
            report(*carrier);
    });
}

/// Writing to a connection that the server has closed must fail, not end the process.
void ignoreBrokenPipes() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

} // namespace

CurlTransport::CurlTransport() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    _multi = curl_multi_init();
    _thread = std::jthread([this](const std::stop_token& stop) { run(stop); });
}

CurlTransport::~CurlTransport() {
    _thread.request_stop();
    curl_multi_wakeup(_multi);
    _thread.join();
    curl_multi_cleanup(_multi);
}

void CurlTransport::start(int transfer, HttpCall call) {
    give({transfer, std::move(call)});
}

void CurlTransport::cancel(int transfer) {
    give({transfer, std::nullopt});
}

void CurlTransport::give(Order order) {
    const std::lock_guard lock(_mutex);
    _orders.push_back(std::move(order));
    curl_multi_wakeup(_multi);
}

void CurlTransport::run(const std::stop_token& stop) {
    ignoreBrokenPipes();
    while (!stop.stop_requested()) {
        takeOrders();
        int running = 0;
        curl_multi_perform(_multi, &running);
        noteFinished();
        std::erase_if(_transfers, [this](const auto& entry) { return report(entry.first, *entry.second); });
        curl_multi_poll(_multi, nullptr, 0, longestSleepMs(), nullptr);
    }
    _transfers.clear();
}

void CurlTransport::takeOrders() {
    std::unique_lock lock(_mutex);
    std::vector<Order> orders = std::exchange(_orders, {});
    lock.unlock();
    for (Order& order : orders) {
        if (order.call)
            _transfers[order.transfer] = std::make_unique<CurlTransfer>(_multi, std::move(*order.call));
        else
            _transfers.erase(order.transfer);
    }
}

void CurlTransport::noteFinished() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(_multi, &left))
        for (const auto& [number, transfer] : _transfers)
            if (message->msg == CURLMSG_DONE && transfer->uses(message->easy_handle))
                transfer->finish(message->data.result);
}

bool CurlTransport::report(int number, CurlTransfer& transfer) {
    if (const std::optional<int> code = transfer.takeStatus())
        tellHttp([=](Http& carrier) { carrier.statusArrived(number, *code); });
    if (const std::optional<CurlTransfer::Progress> progress = transfer.takeProgress())
        tellHttp([=](Http& carrier) { carrier.bytesArrived(number, progress->loaded, progress->total); });
    std::optional<HttpOutcome> outcome = transfer.takeOutcome();
    if (!outcome)
        return false;
    tellHttp([number, end = std::move(*outcome)](Http& carrier) mutable { carrier.ended(number, std::move(end)); });
    return true;
}

int CurlTransport::longestSleepMs() const {
    double sleepMs = LONGEST_SLEEP_MS;
    for (const auto& [number, transfer] : _transfers)
        sleepMs = std::clamp(transfer->patienceMs(), 0.0, sleepMs);
    return static_cast<int>(std::ceil(sleepMs));
}

} // namespace eng
