#pragma once

#include "engine/base/Bytes.h"
#include "engine/graphics/Bitmap.h"

#include <functional>
#include <optional>

namespace eng {

class Object;

/// PNG, JPEG or the first picture of a GIF, told by content. Throws when it is none of them, is damaged or has a side
/// above Bitmap::MAX_SIDE. On the null back end only the file's structure is checked now, and the pixels are decoded
/// when somebody reads them.
Bitmap decodeImage(ByteView bytes);
/// The same on a worker. `done` gets none for a failure, in a later turn.
void decodeImage(Bytes bytes, std::function<void(std::optional<Bitmap>)> done, Object* owner = nullptr);

/// Whether decodeImage makes the pixels at once or leaves that until they are read.
enum class Decoding { Now, WhenRead };
/// What the back end of this run wants.
Decoding usualDecoding();
/// The form for worker threads: it touches nothing of the run.
Bitmap decodeImage(ByteView bytes, Decoding decoding);

/// A PNG file. Throws for the empty bitmap.
Bytes encodePng(const Bitmap& bitmap);

} // namespace eng
