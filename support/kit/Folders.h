#pragma once

#include <string>

namespace kit {

/// The checkout that the tests were built from.
std::string sourceFolder();
/// The folder that they were built in; the programs lie in its "bin".
std::string buildFolder();

} // namespace kit
