#include "analytics/transport/StatService.h"

#include "core/time/DateTimeService.h"
#include "engine/base/RunState.h"
#include "engine/services/Services.h"
#include "engine/services/Social.h"
#include "state/CurrentNetwork.h"

namespace game {
namespace {

struct Transports {
    void startSenders() const {
        if (!storage || !network)
            return;
        for (StatSender* sender : std::initializer_list<StatSender*>{kelto.get(), deltaDna.get()})
            if (sender)
                sender->start(*storage, *network);
    }

    DateTimeService clock;
    std::unique_ptr<IStorageService> storage;
    Ref<BaseProvider> network;
    Ref<KeltoSender> kelto;
    Ref<DeltaDnaSender> deltaDna;
    bool appEvents = false;
};

Transports& transports() {
    return runState<Transports>();
}

template <class Sender>
void open(Ref<Sender>& sender, typename Sender::Settings settings) {
    if (sender || settings.url.empty())
        return;
    sender = make<Sender>(std::move(settings));
    transports().startSenders();
}

} // namespace

void StatService::openKelto(KeltoSender::Settings settings) {
    open(transports().kelto, std::move(settings));
}

void StatService::openDeltaDNA(DeltaDnaSender::Settings settings) {
    open(transports().deltaDna, std::move(settings));
}

void StatService::openAppEvents() {
    transports().appEvents = true;
}

void StatService::setStorageService(std::unique_ptr<IStorageService> storage) {
    if (!transports().storage)
        transports().storage = std::move(storage);
}

void StatService::start(Ref<BaseProvider> network) {
    if (!transports().network)
        transports().network = std::move(network);
    transports().startSenders();
}

void StatService::toKelto(const std::string& event, const Value& fields) {
    if (const auto& sender = transports().kelto)
        sender->track(event, fields, transports().clock.unixTime());
}

void StatService::toDeltaDNA(const std::string& event, const Value& fields) {
    if (const auto& sender = transports().deltaDna)
        sender->track(event, fields, transports().clock.unixTime());
}

void StatService::toAppEvents(const std::string& event, const Value& fields) {
    if (transports().appEvents && CurrentNetwork::isFb())
        services().social().event(event, fields);
}

void StatService::newDeltaDNASession() {
    if (const auto& sender = transports().deltaDna)
        sender->newSession();
}

} // namespace game
