#pragma once

#include "engine/base/Error.h"

namespace eng {

/// What a reader throws when its input is not of the format that it reads.
class FormatError : public Error {
public:
    using Error::Error;
};

} // namespace eng
