#include "kit/Outside.h"

#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"

namespace kit {

void scriptServices(std::string_view json) {
    eng::services().script(eng::parseJson(json));
}

void serve(std::string prefix, std::string_view body, int status, double afterMs) {
    eng::http().route(std::move(prefix),
                      eng::HttpReply{.afterMs = afterMs, .status = status, .body = eng::toBytes(body)});
}

void serveNothing(std::string prefix) {
    eng::http().route(std::move(prefix), eng::HttpReply{.never = true});
}

} // namespace kit
