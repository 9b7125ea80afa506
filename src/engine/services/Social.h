#pragma once

#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

#include <string>
#include <vector>

namespace eng {

/// The social network's own software on the device. Where there is none, everything fails with "Unsupported"; what the
/// player can back out of fails with "Cancel".
class Social {
public:
    struct Session {
        std::string token;
    };
    struct GraphReply {
        Value object;
        std::string text;
    };
    struct SentRequest {
        std::vector<std::string> to;
        std::string request;
    };
    struct Post {
        std::string postId;
    };

    virtual ~Social() = default;

    // At once, without an answer.
    virtual bool supported() = 0;
    virtual void start(const std::string& appId) = 0;
    virtual void event(const std::string& name, const Value& params) = 0;

    virtual Promise<Session> login(const std::vector<std::string>& permissions) = 0;
    virtual Promise<> logout() = 0;

    /// Each call gets its own answer. The text of the network's refusal is JSON: {code, message, text}.
    virtual Promise<GraphReply> graph(const std::string& path, const std::string& method, const Value& params,
                                      const std::string& permission) = 0;
    virtual Promise<SentRequest> request(const std::string& message, const std::string& title,
                                         const std::vector<std::string>& ids) = 0;
    virtual Promise<Post> share(const std::string& action, const std::string& object, const std::string& title,
                                const std::string& description, const std::string& link) = 0;
};

} // namespace eng
