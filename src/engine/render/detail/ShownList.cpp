#include "engine/render/detail/ShownList.h"

#include <algorithm>
#include <cstring>

namespace eng {

bool ShownList::update(const DrawList& list) {
    const auto drawOf = [](const Batch& batch) {
        return Draw{batch.texture.get(), batch.blend, batch.smoothing, batch.clip, batch.first};
    };
    const std::span<const Corners> quads = list.quads();
    if (quads.size() == _quads.size() && std::ranges::equal(list.batches(), _draws, {}, drawOf) &&
        (quads.empty() || std::memcmp(quads.data(), _quads.data(), quads.size_bytes()) == 0))
        return false;

    _quads.assign(quads.begin(), quads.end());
    _draws.clear();
    for (const Batch& batch : list.batches())
        _draws.push_back(drawOf(batch));
    return true;
}

} // namespace eng
