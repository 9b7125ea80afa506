#include "tools/server/game/Command.h"

#include <sstream>

namespace backend {

Value Accounts::of(const std::string& userId) {
    if (!_opened.contains(userId)) {
        const Value account = _shelf.record("accounts", userId);
        _opened[userId] = {account, account.copy()};
    }
    return _opened[userId].account;
}

void Accounts::keepChanges() {
    for (auto& [userId, opened] : _opened)
        if (opened.account != opened.asRead)
            _shelf.keep("accounts", userId, opened.account.set("user_id", userId));
}

std::vector<std::string> Command::idsIn(std::string_view parameter) const {
    std::vector<std::string> ids;
    std::istringstream joined(params[parameter].toText());
    for (std::string id; std::getline(joined, id, ',');)
        if (!id.empty())
            ids.push_back(id);
    return ids;
}

} // namespace backend
