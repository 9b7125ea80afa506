#include "core/config/IpManager.h"

#include "core/config/Config.h"
#include "core/util/Printable.h"
#include "engine/base/RunState.h"

#include <optional>

namespace game {
namespace {

struct Addresses {
    std::string prefix = "http:";
    std::string config;
    std::optional<std::string> server;
    std::optional<std::string> lang;
};

Addresses& addresses() {
    return runState<Addresses>();
}

} // namespace

std::string IpManager::URL_PREFIX() {
    return addresses().prefix;
}

void IpManager::setURL_PREFIX(std::string prefix) {
    addresses().prefix = std::move(prefix);
}

std::string IpManager::configURL() {
    return addresses().config;
}

void IpManager::setConfigURL(std::string url) {
    addresses().config = std::move(url);
}

std::string IpManager::serverURL() {
    if (!addresses().server)
        addresses().server = concat(URL_PREFIX(), "//", Config::getSetting("HTTP_SERVER"));
    return *addresses().server;
}

std::string IpManager::imgURL() {
    return serverURL() + "data/image/";
}

bool IpManager::isLocal() {
    return serverURL().find(".loc", 1) != std::string::npos;
}

std::string IpManager::langURL() {
    if (!addresses().lang)
        addresses().lang = serverURL() + "data/lang/";
    return *addresses().lang;
}

void IpManager::setLangURL(std::string url) {
    addresses().lang = std::move(url);
}

} // namespace game
