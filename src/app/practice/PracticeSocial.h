#pragma once

#include "core/Prelude.h"
#include "engine/services/Social.h"

namespace game {

/// A make-believe social network for the desktop, which has no real one. Its people are those of
/// "practice/people.json": always the same player, and friends for whom mirel-server plays; it has their pictures too.
/// Nothing that is sent or posted goes anywhere.
///
/// A login says so and asks the player; it lasts until the logout, also over a restart. All else needs the login and,
/// as a real network would, the internet.
class PracticeSocial : public Social {
public:
    PracticeSocial();

    bool supported() override { return true; }
    void start(const std::string&) override {}
    void event(const std::string&, const Value&) override {}

    Promise<Session> login(const std::vector<std::string>& permissions) override;
    Promise<> logout() override;

    Promise<GraphReply> graph(const std::string& path, const std::string& method, const Value& params,
                              const std::string& permission) override;
    Promise<SentRequest> request(const std::string& message, const std::string& title,
                                 const std::vector<std::string>& ids) override;
    Promise<Post> share(const std::string&, const std::string&, const std::string&, const std::string&,
                        const std::string&) override;

private:
    /// Undefined for a path that it does not know.
    Value read(const std::string& path, const Value& params) const;
    std::string newId();

    Value _people;
    int _sent = 0; ///< requests and posts
};

} // namespace game
