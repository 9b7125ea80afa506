#include "engine/base/Error.h"

#include "engine/base/Callback.h"
#include "engine/base/RunState.h"

#include <cstdio>
#include <cstdlib>
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <span>
#include <vector>

namespace eng {
namespace {

struct UncaughtHandlers {
    std::vector<Callback<Uncaught&>> list;
    bool busy = false;
};

/// The function's name where the program exports it; always the offset in the file, which addr2line understands.
std::string describeCall(void* returnAddress) {
    Dl_info place{};
    if (!dladdr(returnAddress, &place) || !place.dli_fname)
        return "\tat ?\n";
    const std::string_view path = place.dli_fname;
    char offset[32];
    std::snprintf(offset, sizeof offset, "+0x%tx",
                  static_cast<char*>(returnAddress) - static_cast<char*>(place.dli_fbase));
    return "\tat " + (place.dli_sname ? demangled(place.dli_sname) + " " : "") + "[" +
           std::string(path.substr(path.rfind('/') + 1)) + offset + "]\n";
}

/// Without the innermost call, which only took the addresses.
std::string describeStack(std::span<void* const> returnAddresses) {
    std::string text;
    for (std::size_t i = 1; i < returnAddresses.size(); ++i)
        text += describeCall(returnAddresses[i]);
    return text;
}

std::string thrownClassName() {
    const std::type_info* type = abi::__cxa_current_exception_type();
    const std::string name = type ? demangled(type->name()) : "";
    const std::size_t scope = name.rfind("::", name.find('<'));
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

Uncaught describeThrown() {
    Uncaught uncaught{.thrown = std::current_exception(), .name = thrownClassName()};
    try {
        throw;
    } catch (const Error& error) {
        uncaught.id = error.id();
        uncaught.message = error.what();
        uncaught.stack = error.stack();
    } catch (const std::exception& error) {
        uncaught.message = error.what();
    } catch (const std::string& text) {
        uncaught.message = text;
    } catch (const char* text) {
        uncaught.message = text;
    } catch (...) {
        uncaught.message = uncaught.name;
    }
    return uncaught;
}

} // namespace

std::string demangled(const char* symbol) {
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(symbol, nullptr, nullptr, nullptr),
                                                      std::free);
    return name ? name.get() : symbol;
}

Error::Error(const std::string& message, int id) : runtime_error(message), _id(id) {
    _depth = backtrace(_returnAddresses.data(), static_cast<int>(_returnAddresses.size()));
}

std::string Error::stack() const {
    return describeStack(std::span(_returnAddresses).first(_depth));
}

std::string stackTrace() {
    std::array<void*, 64> returnAddresses;
    const int depth = backtrace(returnAddresses.data(), static_cast<int>(returnAddresses.size()));
    return describeStack(std::span(returnAddresses).first(depth));
}

void addUncaughtHandler(std::function<void(Uncaught&)> handler, Object* owner) {
    auto& list = runState<UncaughtHandlers>().list;
    std::erase_if(list, [](const auto& entry) { return !entry; });
    list.emplace_back(std::move(handler), owner);
}

std::string reportUncaught() {
    Uncaught uncaught = describeThrown();
    UncaughtHandlers* handlers = runStateIfMade<UncaughtHandlers>();
    if (handlers && !handlers->busy) {
        handlers->busy = true;
        for (const auto& handler : std::vector(handlers->list))
            handler(uncaught);
        handlers->busy = false;
    }
    if (!uncaught.suppressed)
        std::fprintf(stderr, "Uncaught %s: %s\n%s", uncaught.name.c_str(), uncaught.message.c_str(),
                     uncaught.stack.c_str());
    return uncaught.message;
}

} // namespace eng
