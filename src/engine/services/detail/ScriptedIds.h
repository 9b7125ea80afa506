/*
 * Answers each request for an identifier with the text that the script holds under that call's
 * name, or fails with `UNSUPPORTED` when the script does not know the call.
 */
#pragma once

#include "engine/services/Ids.h"
#include "engine/services/detail/ServiceScript.h"

namespace eng {

/// The identifiers of a desktop.
class ScriptedIds : public Ids {
public:
    explicit ScriptedIds(ServiceScript& script) : _script(script) {}

    Promise<std::string> advertising() override { return ask("ids.advertising"); }
    Promise<std::string> device() override { return ask("ids.device"); }
    Promise<std::string> referrer() override { return ask("ids.referrer"); }

private:
    Promise<std::string> ask(const std::string& call) {
        return _script.ask(call, {}, ServiceScript::UNSUPPORTED, [](const Value& ok) { return ok.toText(); });
    }

    // Not owned; it must outlive this object.
    ServiceScript& _script;
};

} // namespace eng
