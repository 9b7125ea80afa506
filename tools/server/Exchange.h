#pragma once

#include "engine/formats/Value.h"

#include <stdexcept>
#include <string>
#include <string_view>

/// What takes the place of the game's servers. README.md tells the protocols.
namespace backend {

using eng::Value;

/// A request as it arrives, whoever carried it.
struct Request {
    std::string method;
    std::string target; ///< the path and the query, still encoded
    std::string body;

    // These refuse a broken escape.
    std::string path() const;
    /// The fields of the query, and for a POST those of the form in the body: an object of texts.
    Value form() const;
};

namespace Status {
constexpr int OK = 200;
constexpr int MALFORMED = 400;
constexpr int FORBIDDEN = 403;
constexpr int NOT_FOUND = 404;
constexpr int WRONG_METHOD = 405;
constexpr int TOO_LARGE = 413;
constexpr int FAILED = 500;
} // namespace Status

struct Reply {
    int status = Status::OK;
    std::string type = "text/plain; charset=utf-8";
    std::string body;

    static Reply json(const Value& document);
};

/// Ends a request with an error status. A handler throws it before it has changed anything.
class Refusal : public std::runtime_error {
public:
    Refusal(int code, const std::string& reason) : runtime_error(reason), status(code) {}

    int status;
};

/// The text of a field; a request in which it is missing or empty is refused.
std::string required(const Value& fields, std::string_view name);
/// The object that a JSON text holds; a request with anything else in that place is refused.
Value objectIn(std::string_view json, std::string_view what);

} // namespace backend
