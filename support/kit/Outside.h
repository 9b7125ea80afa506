#pragma once

#include "engine/base/Bytes.h"

#include <string>
#include <string_view>

/// Short forms for playing the world outside the game. For more, see `eng::services()` and `eng::http()`, which also
/// keep the logs of what the game asked.
namespace kit {

/// Adds answers and facts to the script of the native services, written as JSON.
void scriptServices(std::string_view json);

/// Puts a file into the storage; throws when that fails.
void putFile(std::string_view path, eng::ByteView content);

// What every address with that beginning does from now on.
void serve(std::string prefix, std::string_view body, int status = 200, double afterMs = 0);
/// Leaves its requests to their idle timeout.
void serveNothing(std::string prefix);

} // namespace kit
