#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/formats/Zip.h"
#include "tools/server/Handlers.h"

namespace backend {

Reply takeLog(const Visit& visit) try {
    const eng::Zip archive(eng::toBytes(visit.request.body));
    // The answer goes into the player's mail to the support, so it says where the log is.
    return {.body = visit.shelf.addUpload("logs", ".zip", visit.request.body)};
} catch (const eng::FormatError&) {
    throw Refusal(Status::MALFORMED, "The log is no zip archive");
}

Reply takeErrorReport(const Visit& visit) {
    const Value form = visit.request.form();
    required(form, "tag");
    visit.shelf.addUpload("reports", ".json", eng::writeJson(form));
    return {.body = "ok"};
}

Reply takePushToken(const Visit& visit) {
    const Value form = visit.request.form();
    required(form, "token");
    visit.shelf.keep("tokens", required(form, "kelto_id"), form);
    return {.body = "ok"};
}

} // namespace backend
