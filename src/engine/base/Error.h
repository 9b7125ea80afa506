#pragma once

#include <array>
#include <exception>
#include <functional>
#include <stdexcept>
#include <string>

namespace eng {

class Object;

/// What the engine and the game throw. It remembers where it was made.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, int id = 0);

    int id() const { return _id; }
    std::string message() const { return what(); }
    /// One line a call, innermost first.
    std::string stack() const;

private:
    int _id;
    int _depth;
    std::array<void*, 32> _returnAddresses;
};

/// The caller's stack as text; "" when there is none.
std::string stackTrace();
/// The name of a type or a function as the source spells it.
std::string demangled(const char* symbol);

/// An exception that escaped from a callback, as the handlers of `app().onUncaught` see it.
struct Uncaught {
    std::exception_ptr thrown;
    int id = 0;
    std::string name; ///< of its class, without the namespace
    std::string message;
    std::string stack;
    bool suppressed = false;

    /// Keeps it from being printed on standard error.
    void suppress() { suppressed = true; }
};

void addUncaughtHandler(std::function<void(Uncaught&)> handler, Object* owner = nullptr);
/// Call it inside a `catch`: hands the exception to the handlers and returns its message.
std::string reportUncaught();

/// Makes a callback the way the engine does: an exception ends only this call, and is reported.
template <class F>
void guarded(F&& callback) {
    try {
        callback();
    } catch (...) {
        reportUncaught();
    }
}

} // namespace eng
