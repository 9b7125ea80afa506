#pragma once

#include "engine/io/TemporaryFolder.h"

namespace kit {

using eng::TemporaryFolder;

} // namespace kit
