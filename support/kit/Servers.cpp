#include "kit/Servers.h"

#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/net/HttpEvent.h"
#include "engine/time/Clock.h"
#include "kit/Folders.h"

#include <ostream>

namespace kit {
namespace {

constexpr const char* WEB_PAGE = "<!DOCTYPE html><html><body><h1>Welcome to the hotel's network</h1></body></html>";

backend::Settings usualSettings() {
    return {.address = Servers::ADDRESS,
            .dataFolder = sourceFolder() + "/build/data",
            // From its source, so that only tests of the packs need the packs.
            .configuration = eng::parseJson(backend::readFile(sourceFolder() + "/content/config/config.json").value()),
            .now = [] { return static_cast<int64_t>(eng::wallMs() / 1000); },
            .zone = [](int64_t) { return -eng::zoneOffsetMin() * 60; }};
}

Servers::Call describe(Service service, const backend::Request& request) try {
    if (service == Service::GameServer) {
        const eng::Value envelope = backend::GameServer::envelopeIn(request);
        return {service, envelope["act"].toText(), envelope};
    }
    const std::string path = request.path();
    const eng::Value form = service == Service::Logs ? eng::Value::object() : request.form();
    return {service, form["method"].orElse(path.substr(path.rfind('/') + 1)).toText(), form};
} catch (const backend::Refusal&) {
    return {service}; // its handler will say what is wrong with it
}

} // namespace

void PrintTo(Fault fault, std::ostream* out) {
    constexpr const char* NAMES[] = {"Down", "Silence", "ServerError", "Rubbish", "HalfReply", "LostAnswer"};
    *out << NAMES[static_cast<int>(fault)];
}

Servers::Servers() : _backend(usualSettings(), _folder.path()) {
    connect();
}

Servers::~Servers() {
    if (eng::Http* carrier = eng::runStateIfMade<eng::Http>())
        carrier->route(settings().address, eng::HttpReply{.error = eng::HttpError::NO_CONNECTION});
}

void Servers::connect() {
    eng::http().route(settings().address, [this](const eng::HttpCall& sent) { return answer(sent); });
}

void Servers::fail(Service service, Fault fault) {
    fail(service, fault, {});
}

void Servers::fail(Service service, Fault fault, Aim aim) {
    _faults.push_back({service, fault, std::move(aim)});
}

void Servers::failAll(Fault fault) {
    _faults.push_back({std::nullopt, fault, {}});
}

void Servers::mend(Service service) {
    std::erase_if(_faults, [&](const Scripted& scripted) { return scripted.service == service; });
}

std::vector<Servers::Call> Servers::calls(Service service) const {
    std::vector<Call> calls = _calls;
    std::erase_if(calls, [&](const Call& call) { return call.service != service; });
    return calls;
}

std::vector<std::string> Servers::names(Service service) const {
    std::vector<std::string> names;
    for (const Call& call : calls(service))
        names.push_back(call.name);
    return names;
}

eng::Value Servers::saveOf(const std::string& owner) const {
    return _backend.shelf.record("saves", owner)["save"];
}

eng::Value Servers::account(const std::string& userId) const {
    return _backend.shelf.record("accounts", userId);
}

void Servers::setAccount(const std::string& userId, const eng::Value& account) {
    _backend.shelf.keep("accounts", userId, account);
}

eng::HttpReply Servers::answer(const eng::HttpCall& sent) {
    const backend::Request request = {sent.method, sent.url.substr(settings().address.size()), sent.body};
    const std::optional<Service> service = backend::Backend::serviceOf(request.target);
    if (!service)
        return {.afterMs = _latencyMs, .status = backend::Status::NOT_FOUND};
    Call& call = _calls.emplace_back(describe(*service, request));
    const std::optional<Fault> fault = faultFor(call);
    if (fault == Fault::Down)
        return {.error = eng::HttpError::NO_CONNECTION};
    if (fault == Fault::Silence)
        return {.never = true};
    if (fault == Fault::ServerError || fault == Fault::Rubbish)
        return {.afterMs = _latencyMs, .status = fault == Fault::Rubbish ? 200 : 500, .body = eng::toBytes(WEB_PAGE)};

    backend::Reply reply = _backend.answer(request);
    call.status = reply.status;
    if (fault == Fault::HalfReply)
        reply.body.resize(reply.body.size() / 2);
    return {.afterMs = _latencyMs,
            .status = reply.status,
            .headers = {{"Content-Type", reply.type}},
            .body = eng::toBytes(reply.body),
            .error = fault == Fault::HalfReply ? eng::HttpError::BROKEN_OFF : 0,
            .never = fault == Fault::LostAnswer};
}

std::optional<Fault> Servers::faultFor(const Call& call) {
    for (auto& [service, fault, aim] : _faults) {
        if (aim.times <= 0 || (service && service != call.service) || (!aim.name.empty() && aim.name != call.name))
            continue;
        if (aim.skip > 0) {
            --aim.skip;
            continue;
        }
        --aim.times;
        return fault;
    }
    return std::nullopt;
}

} // namespace kit
