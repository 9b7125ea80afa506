#pragma once

#include <string>

namespace kit {

/// A level as no author would draw it: its own share of every kind of element, effect, door, platform and generator,
/// sound or not. It is drawn from the engine's random source, in the form that TextBoard.h reads.
struct RandomLevel {
    explicit RandomLevel(int smallestSide = 1);

    std::string drawing;
    std::string extra;
};

} // namespace kit
