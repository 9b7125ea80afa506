#pragma once

#include "engine/base/Dispatcher.h"

#include <string>

namespace eng {

/// A web page above the game; one view at a time. Where it is not supported, opening one raises "error".
class Web : public Dispatcher {
public:
    // The data of both is a `std::string`.
    static constexpr std::string_view LOCATION = "location"; ///< the address that the view has come to
    static constexpr std::string_view ERROR = "error";       ///< the reason

    virtual bool supported() = 0;

    /// Replaces a view that is open.
    virtual void open(const std::string& address) = 0;
    virtual void close() = 0;

    // In the open view.
    virtual void load(const std::string& address) = 0;
    virtual void stop() = 0;
    virtual void back() = 0;
};

} // namespace eng
