#include "tools/server/Backend.h"

#include <algorithm>

namespace backend {
namespace {

constexpr std::string_view ASSETS = "/mob_assets/assets_4/";

struct Door {
    Service service;
    std::string_view method;
    std::string_view path;        ///< one that ends in "/" stands for all below it
    std::string_view beginning{}; ///< of what has to follow such a path

    bool leadsTo(std::string_view asked) const {
        return path.ends_with('/') ? asked.starts_with(path) && asked.substr(path.size()).starts_with(beginning)
                                   : asked == path;
    }
};

/// The first that fits is taken.
constexpr Door DOORS[] = {
    {Service::Configuration, "GET", "/mob_assets/assets_4/config.json"},
    {Service::VersionList, "GET", ASSETS, "version_"},
    {Service::Packs, "GET", ASSETS},
    {Service::Languages, "GET", "/lang/"},
    {Service::Portraits, "GET", "/practice/"},
    {Service::Ping, "GET", "/ping"},
    {Service::SaveBackend, "POST", "/mobile"},
    {Service::GameServer, "POST", "/game"},
    {Service::Purchases, "POST", "/verify"},
    {Service::PushTokens, "GET", "/token"},
    {Service::Logs, "POST", "/log"},
    {Service::ErrorReports, "POST", "/report"},
    {Service::Offers, "GET", "/offer/"},
    {Service::Banner, "GET", "/ingamebanner/"},
};

const Door& doorOf(Service service) {
    return *std::find_if(std::begin(DOORS), std::end(DOORS), [&](const Door& door) { return door.service == service; });
}

Value forThisPlatform(std::string_view setting) {
    return Value::object({{"intl", Value::object({{"android", setting}})}});
}

} // namespace

std::optional<Service> Backend::serviceOf(std::string_view target) {
    for (const Door& door : DOORS)
        if (door.leadsTo(target.substr(0, target.find('?'))))
            return door.service;
    return std::nullopt;
}

std::string Backend::addressOf(Service service) const {
    return settings.address + std::string(doorOf(service).path);
}

Value Backend::configuration() const {
    const size_t slashes = settings.address.find("//");
    const std::string host = settings.address.substr(slashes + 2), game = addressOf(Service::GameServer);
    const std::string packs = addressOf(Service::Packs);
    Value configuration = settings.configuration.copy();
    if (!settings.offers.empty())
        configuration.set("offer_url", forThisPlatform(addressOf(Service::Offers)))
            .set("offer_app_id", forThisPlatform(OFFER_APP_ID));
    if (settings.banner.isObject())
        configuration.set("ingame_url", forThisPlatform(addressOf(Service::Banner)));
    if (settings.throwaway)
        configuration.set("throwaway", true);
    return configuration.set("URL_PREFIX", settings.address.substr(0, slashes))
        .set("HTTP_SERVER", host + "/")
        .set("STATIC_SERVER", host)
        .set("LANG_FOLDER", doorOf(Service::Languages).path.substr(1))
        .set("update", packs.substr(0, packs.size() - 1))
        .set("internet_static", addressOf(Service::Ping))
        .set("mobile", addressOf(Service::SaveBackend))
        .set("soc", Value::object({{"ok", game}, {"mm", game}, {"vk", game}, {"fb", game}}))
        .set("verifyPurchase", addressOf(Service::Purchases))
        .set("token", addressOf(Service::PushTokens))
        .set("log", addressOf(Service::Logs))
        .set("error_report", addressOf(Service::ErrorReports));
}

Reply Backend::answer(const Request& request) try {
    const std::optional<Service> service = serviceOf(request.target);
    if (!service)
        throw Refusal(Status::NOT_FOUND, "There is no such address");
    const Door& door = doorOf(*service);
    if (request.method != door.method)
        throw Refusal(Status::WRONG_METHOD, "Only " + std::string(door.method) + " is answered here");
    return serve(*service, {request, request.path().substr(door.path.size()), settings, shelf});
} catch (const Refusal& refusal) {
    return {.status = refusal.status, .body = refusal.what()};
} catch (const std::exception& failure) {
    return {.status = Status::FAILED, .body = failure.what()};
}

Reply Backend::serve(Service service, const Visit& visit) const {
    switch (service) {
    case Service::Configuration: return Reply::json(configuration());
    case Service::VersionList:
    case Service::Packs: return serveAsset(visit);
    case Service::Languages: return serveLanguage(visit);
    case Service::Portraits: return servePortrait(visit);
    case Service::Ping: return {.body = "ok"};
    case Service::SaveBackend: return serveSaveBackend(visit);
    case Service::GameServer: return gameServer.serve(visit);
    case Service::Purchases: return verifyPurchase(visit);
    case Service::PushTokens: return takePushToken(visit);
    case Service::Logs: return takeLog(visit);
    case Service::ErrorReports: return takeErrorReport(visit);
    case Service::Offers: return serveOffers(visit);
    case Service::Banner: return serveBanner(visit);
    }
    throw Refusal(Status::NOT_FOUND, "There is no such service");
}

} // namespace backend
