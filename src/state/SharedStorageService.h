#pragma once

#include "core/config/IStorageService.h"
#include "state/SharedManager.h"

#include <string>
#include <utility>

namespace game {

/// One scrambled store as a place for values by key; the analytics keep their queues in it.
class SharedStorageService : public IStorageService {
public:
    explicit SharedStorageService(std::string store) : _store(std::move(store)) {}

    void save(const std::string& key, const Value& value) override { SharedManager::setSetting(_store, key, value); }
    Value load(const std::string& key) override { return SharedManager::getSetting(_store, key); }

private:
    std::string _store;
};

} // namespace game
