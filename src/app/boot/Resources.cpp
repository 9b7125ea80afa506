#include "app/boot/Resources.h"

#include "core/log/SimpleLogger.h"
#include "engine/base/Error.h"
#include "engine/base/RunState.h"

#include <map>

namespace game {
namespace {

struct Registry {
    std::map<std::string, Resources::Factory> classes;
    Value config;
};

} // namespace

void Resources::add(const std::string& name, Factory factory) {
    runState<Registry>().classes[name] = std::move(factory);
}

Resources::Factory Resources::get(const std::string& name) {
    const auto& classes = runState<Registry>().classes;
    if (const auto found = classes.find(name); found != classes.end())
        return found->second;
    const std::string problem = "[FRAMEWORK][RESOURCES]::get - " + name + " not found";
    SimpleLogger::e(problem);
    throw Error(problem);
}

Value Resources::configDataObject() {
    return runState<Registry>().config;
}

void Resources::setConfigDataObject(Value document) {
    runState<Registry>().config = std::move(document);
}

} // namespace game
