#pragma once

#include "engine/services/Social.h"

namespace eng {

class ServiceScript;

/// The social network of a desktop. A graph answer in the script may give only its object or only its text.
class ScriptedSocial : public Social {
public:
    explicit ScriptedSocial(ServiceScript& script) : _script(script) {}

    bool supported() override;
    void start(const std::string& appId) override;
    void event(const std::string& name, const Value& params) override;
    Promise<Session> login(const std::vector<std::string>& permissions) override;
    Promise<> logout() override;
    Promise<GraphReply> graph(const std::string& path, const std::string& method, const Value& params,
                              const std::string& permission) override;
    Promise<SentRequest> request(const std::string& message, const std::string& title,
                                 const std::vector<std::string>& ids) override;
    Promise<Post> share(const std::string& action, const std::string& object, const std::string& title,
                        const std::string& description, const std::string& link) override;

private:
    ServiceScript& _script;
};

} // namespace eng
