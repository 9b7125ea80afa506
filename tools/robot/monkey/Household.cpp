#include "robot/monkey/Household.h"

#include "app/practice/PracticeSocial.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "state/CurrentNetwork.h"

namespace game {

/// The practice network knows one player. Here it is whoever sits at the machine.
class Household::Login : public PracticeSocial {
public:
    explicit Login(Household& household) : _household(household) {}

    Promise<Session> login(const std::vector<std::string>& permissions) override {
        return PracticeSocial::login(permissions).then([this](const Session& session) {
            _household.machine().isLoggedIn = true;
            return session;
        });
    }

    Promise<> logout() override {
        _household.machine().isLoggedIn = false;
        return PracticeSocial::logout();
    }

    Promise<GraphReply> graph(const std::string& path, const std::string& method, const Value& params,
                              const std::string& permission) override {
        return PracticeSocial::graph(path, method, params, permission)
            .then([path, person = _household.machine().person](GraphReply reply) {
                if (path == "/me")
                    reply.text = writeJson(reply.object.set("id", person));
                return reply;
            });
    }

private:
    Household& _household;
};

std::string Household::player() const {
    return CurrentNetwork::isNO() ? GUEST : machine().person;
}

void Household::changePerson(Dice& dice) {
    if (Machine& here = machine(); !here.isLoggedIn)
        here.person = dice.oneOf(PERSONS);
}

void Household::install() {
    services().install(std::make_unique<Login>(*this));
}

} // namespace game
