#include "core/util/ObjectUtil.h"

#include "engine/base/Error.h"
#include "engine/base/RunState.h"
#include "engine/formats/Value.h"

#include <typeindex>
#include <unordered_map>

namespace game {
namespace {

/// Every task asks for its name, and unmangling is slow.
struct KnownNames : std::unordered_map<std::type_index, std::string> {};

std::string bareName(const std::type_info& type) {
    const std::string name = demangled(type.name());
    // The arguments of a template keep their namespaces.
    const size_t scope = name.rfind("::", name.find('<'));
    return scope == name.npos ? name : name.substr(scope + 2);
}

} // namespace

std::string ObjectUtil::treatClassName(const std::type_info& type) {
    std::string& name = runState<KnownNames>()[type];
    if (name.empty())
        name = bareName(type);
    return name;
}

Value ObjectUtil::copyObject(const Value& value) {
    return value.copy();
}

} // namespace game
