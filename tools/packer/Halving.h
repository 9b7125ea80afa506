#pragma once

#include "packer/Files.h"

namespace packer {

class Cache;

/// The file, in the cache, of the same picture at half the size.
Path halved(const Path& picture, const Cache& cache);

} // namespace packer
