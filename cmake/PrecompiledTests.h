// What every test file needs, compiled once.
#include "Precompiled.h"

#define GTEST_HAS_PTHREAD 1 // as GoogleTest's CMake package defines it

#include <gmock/gmock.h>
#include <gtest/gtest.h>
