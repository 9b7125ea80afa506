#include "core/util/ReqSource.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"

#include <utility>

namespace game {
namespace {

struct Sources {
    std::optional<std::string> request;
    std::optional<std::string> post;
};

} // namespace

void ReqSource::setRqSrc(std::string tag) {
    Log::add("setRqSrc", tag);
    runState<Sources>().request = std::move(tag);
}

std::optional<std::string> ReqSource::getRqSrc() {
    std::optional<std::string> tag = std::exchange(runState<Sources>().request, std::nullopt);
    Log::add("getRqSrc", tag);
    return tag;
}

void ReqSource::clearRq() {
    runState<Sources>().request.reset();
}

void ReqSource::setPostSrc(std::string tag) {
    runState<Sources>().post = std::move(tag);
}

std::optional<std::string> ReqSource::getPostSrc() {
    return std::exchange(runState<Sources>().post, std::nullopt);
}

void ReqSource::clearPst() {
    runState<Sources>().post.reset();
}

} // namespace game
