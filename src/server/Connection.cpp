// The ways into the command path, the reply merge and the save backend. The commands themselves lie by subject in
// commands/, the login in Authentication.cpp, and the store's purchases in purchases/.
#include "server/Connection.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "engine/formats/Json.h"
#include "engine/time/Clock.h"
#include "player/PlayerHost.h"
#include "player/catalog/MineData.h"
#include "player/saves/Revision.h"
#include "player/saves/Saves.h"
#include "server/WheelOfFortune.h"
#include "server/backend/MobServerLoader.h"
#include "server/path/CommandPath.h"
#include "server/path/Envelope.h"
#include "server/replies/ReplyMerge.h"
#include "state/CurrentNetwork.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

struct QueuedSave {
    int call = 0;
};

} // namespace

void Connection::setConfig(const Value& config) {
    ServerSettings::setConfig(config);
    playerHost().openLocation = openLocation;
    playerHost().callMobileServer = [](const std::string& method) { return callMobileServer(method); };
    playerHost().mineTimeChanged = [](MineData& mine) { WheelOfFortune::updateMinesLastRolled({&mine}); };
}

void Connection::cancelCurrentRequests() {
    CommandPath::cancelCurrentRequests();
}

void Connection::setSocNetLost() {
    CommandPath::setSocNetLost(CurrentNetwork::network());
}

void Connection::sendSaveToServer() {
    cancel(std::exchange(runState<QueuedSave>().call, 0));
    if (CurrentNetwork::isNO())
        return sendSaveToMobServer();
    const auto onReply = [](const std::string& reply) {
        if (ReplyMerge::isAccepted(reply)) {
            Log::i(CONNECTION_LOG, "Save Sent To Social Server");
            // The account has gone on elsewhere while this device stood still.
            if (parseJson(reply).has(Revision::FIELD))
                ReplyMerge::parseResponse(reply);
        } else {
            Log::e(CONNECTION_LOG, "Error Send Save To Social Server", Log::optimize(reply));
            setSocNetLost();
        }
    };
    CommandPath::sendCommand("save", Value::object({{Envelope::SAVE_PACK, Revision::next()}}), onReply);
}

void Connection::queueSendSave() {
    int& call = runState<QueuedSave>().call;
    if (!pending(call))
        call = after(0, [] { sendSaveToServer(); });
}

void Connection::sendSaveToMobServer(bool force, const std::string& social, const std::string& method, OnDone onDone,
                                     OnDone onError) {
    MobServerLoader::send({method, force, social, std::move(onDone), std::move(onError)});
}

Promise<Value> Connection::callMobileServer(const std::string& method, const Value& params) {
    return MobServerLoader::call(method, params);
}

Value Connection::processResponseObject(const Value& data, bool notFromNet) {
    return ReplyMerge::processResponseObject(data, notFromNet).reply;
}

void Connection::setIDs(const Value& object) {
    Envelope::setIDs(object);
}

} // namespace game
