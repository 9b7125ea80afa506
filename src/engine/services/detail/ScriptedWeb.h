#pragma once

#include "engine/formats/Value.h"
#include "engine/services/Web.h"

namespace eng {

class ServiceScript;

/// The web view of a desktop; nothing is shown. An answer of the script to "web.open", "web.load" or "web.back" raises
/// "location", with the answer's "address" or else the one asked for; a failure raises "error".
class ScriptedWeb : public Web {
public:
    explicit ScriptedWeb(ServiceScript& script) : _script(script) {}

    bool supported() override;
    void open(const std::string& address) override;
    void close() override;
    void load(const std::string& address) override;
    void stop() override;
    void back() override;

    bool isOpen() const { return _open; }

private:
    void navigate(const std::string& call, std::initializer_list<Value> arguments, const std::string& address);

    ServiceScript& _script;
    bool _open = false;
    Ref<Object> _loading; ///< owns the wait for the answer; to replace it is to stop waiting
};

} // namespace eng
