#include "kit/Outside.h"

#include "engine/base/Error.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"

namespace kit {

void scriptServices(std::string_view json) {
    eng::services().script(eng::parseJson(json));
}

void putFile(std::string_view path, eng::ByteView content) {
    if (!eng::files().write(path, content))
        throw eng::Error("Cannot write " + std::string(path));
}

void serve(std::string prefix, std::string_view body, int status, double afterMs) {
    eng::http().route(std::move(prefix),
                      eng::HttpReply{.afterMs = afterMs, .status = status, .body = eng::toBytes(body)});
}

void serveNothing(std::string prefix) {
    eng::http().route(std::move(prefix), eng::HttpReply{.never = true});
}

} // namespace kit
