/*
 * Gives access to the platform's services, which answer from a script unless the application has
 * installed its own. The constructor reads the script file, if one is configured; `script` can add
 * more during the run. Facts go into the device record, timed events wait for their moment and are
 * then raised on the service they name, and the remaining lists become answers to calls. The
 * scripted services share one `ServiceScript`, which also keeps the log that `openUrl` writes to.
 */
#include "engine/services/Services.h"

#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"
#include "engine/io/detail/Disk.h"
#include "engine/services/detail/DeviceFacts.h"
#include "engine/services/detail/ScriptedBilling.h"
#include "engine/services/detail/ScriptedGames.h"
#include "engine/services/detail/ScriptedIds.h"
#include "engine/services/detail/ScriptedNotifications.h"
#include "engine/services/detail/ScriptedSocial.h"
#include "engine/services/detail/ScriptedVideo.h"
#include "engine/services/detail/ScriptedWeb.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "engine/time/Config.h"

#include <algorithm>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace eng {

// `script` stands first because the services below it are constructed with it. Members are
// destroyed in reverse order, so it also outlives them.
struct Services::Desktop {
    ServiceScript script;
    ScriptedBilling billing{script};
    ScriptedSocial social{script};
    ScriptedGames games{script};
    ScriptedIds ids{script};
    Ref<ScriptedNotifications> notifications = make<ScriptedNotifications>(script);
    Ref<ScriptedVideo> video = make<ScriptedVideo>(script);
    Ref<ScriptedWeb> web = make<ScriptedWeb>(script);

    // What the application has installed.
    std::unique_ptr<Billing> ownBilling;
    std::unique_ptr<Social> ownSocial;
    Ref<Video> ownVideo;
};

namespace {

bool mayBeOpened(const std::string& address) {
    const std::string scheme = lower(address.substr(0, address.find(':') + 1));
    // Taken as `uint8_t`, since a signed char would make the bytes of UTF-8 text negative and
    // count them as controls.
    const bool hasControls = std::any_of(address.begin(), address.end(), [](uint8_t byte) { return byte < ' '; });
    return !hasControls && (scheme == "http:" || scheme == "https:" || scheme == "mailto:" || scheme == "market:");
}

bool handToDesktop(std::string address) {
    std::string opener = "xdg-open";
    // The address is passed as one argument of its own; no shell splits or interprets it.
    char* arguments[] = {opener.data(), address.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, opener.c_str(), nullptr, nullptr, arguments, environ) != 0)
        return false;
    // The opener may last as long as the browser does.
    std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    // Says only that the opener was started, not that it could show the address.
    return true;
}

} // namespace

// The script file comes last: reading it changes `_device` and fills `_desktop`.
Services::Services() : _device(thisDevice()), _desktop(std::make_unique<Desktop>()) {
    if (!config().servicesFile.empty())
        readScriptFile(config().servicesFile);
}

Services::~Services() = default;

Billing& Services::billing() {
    return _desktop->ownBilling ? *_desktop->ownBilling : _desktop->billing;
}

Social& Services::social() {
    return _desktop->ownSocial ? *_desktop->ownSocial : _desktop->social;
}

Notifications& Services::notifications() {
    return *_desktop->notifications;
}

Video& Services::video() {
    return _desktop->ownVideo ? *_desktop->ownVideo : *_desktop->video;
}

Games& Services::games() {
    return _desktop->games;
}

Ids& Services::ids() {
    return _desktop->ids;
}

Web& Services::web() {
    return *_desktop->web;
}

// The scripted store stays alive beneath, so a reference taken earlier still leads there and not
// to the new one. Installing a second time destroys the first installed store.
void Services::install(std::unique_ptr<Billing> billing) {
    _desktop->ownBilling = std::move(billing);
}

void Services::install(std::unique_ptr<Social> social) {
    _desktop->ownSocial = std::move(social);
}

void Services::install(Ref<Video> video) {
    _desktop->ownVideo = std::move(video);
}

void Services::script(const Value& script) {
    for (const auto& [name, value] : script["facts"].entries())
        setFact(name, value);
    for (const Value& event : script["events"].items()) {
        // "at" counts on the run's clock, not from this call: 5000 in a script added at 2000 waits
        // 3000 ms.
        const double delayMs = event["at"].toNumber() - static_cast<double>(nowMs());
        // The event is read only when it is raised, so the lambda keeps its own copy.
        after(delayMs, [this, event = event.copy()] { raise(event["name"].toText(), event["data"]); });
    }
    for (const auto& [call, answers] : script.entries()) {
        if (call == "facts" || call == "events")
            continue;
        if (answers.isList())
            _desktop->script.setAnswers(call, answers);
        else
            logWarning("Services: the answers to \"" + call + "\" are no list");
    }
}

void Services::setFact(std::string_view name, const Value& value) {
    const bool wasReachable = _device.reachable;
    if (!changeFact(_device, name, value))
        logWarning("Services: there is no fact \"" + std::string(name) + "\"");
    // Compared by value, so setting "reachable" to what it already is emits nothing.
    if (_device.reachable != wasReachable)
        after(0, [] { app().emit(App::NETWORK_CHANGE); });
}

const std::vector<ServiceCall>& Services::log() const {
    return _desktop->script.log();
}

// A file that is missing or is not valid JSON costs a warning; the run goes on without it.
void Services::readScriptFile(const std::string& path) {
    const std::optional<Bytes> content = disk::read(path);
    if (!content)
        return logWarning("Services: " + path + " cannot be read");
    try {
        const Value whole = parseJson(asText(*content));
        // The run begins with these facts: they are no change.
        for (const auto& [name, value] : whole["facts"].entries())
            changeFact(_device, name, value);
        // This sends the facts through `setFact` once more. With "reachable" false in the file,
        // the loop has already stored false, so `setFact` sees no difference and emits no network
        // change. Unknown names, passed over by the loop, get their warning here.
        script(whole);
    } catch (const FormatError& error) {
        logWarning("Services: " + path + ": " + error.message());
    }
}

void Services::raise(const std::string& event, const Value& data) {
    // What follows the first dot is the type that listeners know: "video.change" becomes "change",
    // which is `Video::CHANGE`.
    const std::string type = event.substr(event.find('.') + 1);
    if (event == "video.change") {
        // Goes through `video()`, so an installed video service gets the event too.
        video().emit(type);
    } else if (event == "notifications.received" || event == "notifications.resumed") {
        // Only id and data are filled in; `seconds` stays 0 and `text` empty, even if a
        // notification with this id was scheduled.
        notifications().emit(type, Notification{.id = data["id"].toInt(), .data = data["data"]});
    } else if (event == "web.location" || event == "web.error") {
        // Without an open view the event is dropped silently. The data may be an object with
        // "address" or the text itself.
        if (_desktop->web->isOpen())
            web().emit(type, data["address"].orElse(data).toText());
    } else {
        logWarning("Services: there is no event \"" + event + "\"");
    }
}

Services& services() {
    return runState<Services>();
}

bool openUrl(const std::string& address) {
    if (!mayBeOpened(address))
        return false;
    // Logged after the check, so a refused address leaves no entry. In simulated time the result
    // is true and no process is started.
    services()._desktop->script.tell("openUrl", {address});
    return simulated() || handToDesktop(address);
}

} // namespace eng
