#pragma once

#include "engine/base/Bytes.h"

namespace eng {

/// The file of DejaVu Sans, which is part of the program.
ByteView builtInFontFile();

} // namespace eng
