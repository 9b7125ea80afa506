#include "server/path/CommandPath.h"

#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "engine/formats/Json.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/ConnectionState.h"
#include "server/emulator/ServerEmulator.h"
#include "server/path/Envelope.h"
#include "server/path/ServerLoader.h"
#include "server/replies/Meanwhile.h"
#include "server/replies/ReplyMerge.h"
#include "social/OxaSocApi.h"
#include "state/NetworkEvent.h"
#include "state/ServerClock.h"
#include "ui/root/PopupConnection.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

constexpr const char* LOST_MARK = "lostNetOnSoc";

struct Requests {
    std::vector<Weak<ServerLoader>> current; ///< in the order of sending; some may have ended
    bool cancelInProgress = false;
};

/// The two ends of one sent command. What the caller's code throws stops here.
struct Outcome {
    void resolve(const std::string& text) const {
        if (CurrentNetwork::network() != network) {
            Log::w(CONNECTION_LOG, "Error Command Response Received After Network Change");
            return reject(Reason::CANCEL);
        }
        try {
            onDone(text);
        } catch (const std::exception& error) {
            Log::e(CONNECTION_LOG, "Error Perform Server Loader Done Callback", error);
        }
    }

    void reject(const std::string& reason) const {
        try {
            onError(reason.empty() ? Reason::UNKNOWN : reason);
        } catch (const std::exception& error) {
            Log::e(CONNECTION_LOG, "Error Perform Error Callback", error);
            EventManager::dispatch(NetworkEvent(NetworkEvent::ERROR_SERVER_RESPONSE));
        }
    }

    CommandPath::OnReply onDone;
    OnError onError;
    std::string network = CurrentNetwork::network(); ///< for which the command was made
};

/// Why the game server cannot be asked now; none when it can.
const char* refusalOf(const std::string& command) {
    const auto refuse = [&](const char* line, const char* reason) {
        Log::e(CONNECTION_LOG, line, command);
        return reason;
    };
    if (!NetworkChecker::getNetworkAvailable())
        return refuse("Error Call Server API No Network Available", Reason::NETWORK_ERROR);
    if (!connectionState().AuthSocReady && command != CommandPath::COMMAND_AUTH)
        return refuse("Error Call Server API Not Ready", Reason::INTERNAL_ERROR);
    if (!OxaSocApi::isFbAdapter())
        return refuse("Error Call Server API Not Allowed", Reason::INTERNAL_ERROR);
    return nullptr;
}

/// When the save has the lost-network mark, clears that and puts the save into the envelope.
bool packLostSave(Value envelope) {
    if (!Saves::load("", false)[LOST_MARK].truthy())
        return false;
    Saves::save(Value::object({{LOST_MARK, false}}));
    envelope.set(Envelope::SAVE_PACK, Revision::next());
    return true;
}

/// The reply as it is when it arrives: since the command was made, the player may have gained something, and the
/// machine may have slept.
std::string atArrival(const std::string& json, const Meanwhile& meanwhile, std::int64_t askedAt) {
    const std::optional<Value> parsed = tryParseJson(json);
    if (!parsed || !parsed->isObject())
        return json;
    Value reply = meanwhile.addedTo(*parsed);
    if (!ServerClock::isRecent(askedAt))
        reply.remove("timestamp");
    return writeJson(reply);
}

void unfreezeGame() {
    // The lock is that of a login or logout, which outlasts its failed requests and unlocks when it has ended.
    if (connectionState().isUserConnection)
        return;
    try {
        Root3d::instance().setTouchable(true);
        optionallyCall(connectionState().unfreezeMap);
    } catch (const std::exception& error) {
        Log::e(CONNECTION_LOG, "Error Unfreeze Game", error);
    }
}

void emulate(const std::string& command, const Value& params, const Outcome& outcome) {
    const Value envelope = Envelope::of(command, params);
    Envelope::setIDs(envelope);
    ServerEmulator::load(envelope).then([outcome](const std::string& text) { outcome.resolve(text); },
                                        [outcome](const std::string& reason) { outcome.reject(reason); });
}

/// Merges the reply of a performed command and calls `onDone`. Gives the reason when that fails.
std::optional<std::string> conclude(const std::string& text, bool emulated, const CommandPath::Answers& answers,
                                    const Deferred<Value>& result) {
    try {
        const ReplyMerge::Result merged =
            emulated ? ReplyMerge::processResponseObject(ServerEmulator::atDelivery(parseJson(text)))
                     : ReplyMerge::parseResponse(text);
        if (!merged)
            return merged.error.value_or("Error Parse Response");
        // The emulator has refused, and nothing was bought.
        if (emulated && merged.reply.has("error"))
            return merged.reply["error"].toText();
        const Value answer = answers.respCheck ? answers.respCheck(merged.reply) : merged.reply;
        if (!answer.truthy())
            return "Error Check Response";
        answers.onDone(answer);
        result.resolve(answer);
        return std::nullopt;
    } catch (const std::exception& error) {
        Log::e(CONNECTION_LOG, "Error Process Response", error);
        return concat("Error ", error.what());
    }
}

} // namespace

Promise<Value> CommandPath::performServerCommand(const std::string& command, const Value& params, Mode mode,
                                                 Answers answers) {
    const Deferred<Value> result;
    const bool emulated = mode != EMULATOR_NO;
    const auto onFailure = [result, mode, onError = answers.onError](const std::string& reason) {
        if (mode != EMULATOR_ONLY) {
            setSocNetLost(CurrentNetwork::network());
            PopupConnection::show(false);
        }
        result.reject(reason);
        onError(reason);
    };
    const auto onSuccess = [result, emulated, answers = std::move(answers), onFailure](const std::string& text) {
        if (const auto reason = conclude(text, emulated, answers, result))
            onFailure(*reason);
    };
    if (emulated)
        emulate(command, params, {onSuccess, onFailure});
    else
        sendCommand(command, params, onSuccess, onFailure, COMMAND_TIMEOUT);
    return result.promise();
}

void CommandPath::sendCommand(const std::string& command, const Value& params, OnReply onDone, OnError onError,
                              double timeoutMs) {
    if (!onError)
        onError = [network = CurrentNetwork::network()] { setSocNetLost(network); };
    const Outcome outcome{std::move(onDone), std::move(onError)};
    if (const char* refusal = refusalOf(command))
        return outcome.reject(refusal);

    const Value envelope = Envelope::of(command, params);
    const bool clearedMark = packLostSave(envelope);
    Envelope::seal(envelope);

    const auto onLoaded = [outcome, clearedMark, meanwhile = Meanwhile(),
                           askedAt = ServerClock::getLocalUnixTime()](const std::string& text) {
        if (clearedMark && !ReplyMerge::isAccepted(text))
            setSocNetLost(outcome.network);
        outcome.resolve(atArrival(text, meanwhile, askedAt));
    };
    const auto onFailed = [outcome, clearedMark](const std::string& reason) {
        if (clearedMark)
            setSocNetLost(outcome.network);
        unfreezeGame();
        outcome.reject(reason);
    };
    const auto loader = make<ServerLoader>(Envelope::address(), writeJson(envelope), onLoaded, onFailed, timeoutMs);
    Log::i(CONNECTION_LOG, "Send Command", command, loader);
    auto& current = runState<Requests>().current;
    std::erase_if(current, [](const Weak<ServerLoader>& request) { return !request; });
    current.emplace_back(loader);
    loader->load();
}

void CommandPath::sendAndMerge(const std::string& command, const Value& params, OnError onError) {
    const auto merge = [](const std::string& text) { ReplyMerge::parseResponse(text); };
    sendCommand(command, params, merge, std::move(onError));
}

void CommandPath::cancelCurrentRequests() {
    Log::i(CONNECTION_LOG, "Cancel Current Requests Start");
    Requests& requests = runState<Requests>();
    if (std::exchange(requests.cancelInProgress, true))
        return Log::w(CONNECTION_LOG, "Abort Another Cancel In Progress");
    for (auto loaders = std::exchange(requests.current, {}); !loaders.empty(); loaders.pop_back()) {
        try {
            if (loaders.back())
                loaders.back()->cancel();
        } catch (const std::exception& error) {
            Log::e(CONNECTION_LOG, "Error Cancel Request", error);
        }
    }
    requests.cancelInProgress = false;
}

void CommandPath::setSocNetLost(const std::string& network) {
    if (CurrentNetwork::isLocal(network))
        return;
    Log::i(CONNECTION_LOG, "Set Network Lost With Connected Social Mark");
    Saves::save(Saves::load(network, false).set(LOST_MARK, true), network);
}

} // namespace game
