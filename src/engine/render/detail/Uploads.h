#pragma once

#include <cstddef>
#include <deque>
#include <functional>
#include <memory>

namespace eng {

class Bitmap;
class GpuTexture;
class Surface;
struct GpuContext;

/// Memory for a texture that is still being loaded. The software rasteriser keeps its textures in the program's heap,
/// where the first touch of fresh pages costs many times what copying pixels into them does. So a worker touches a
/// block of the right size, which is given back just before the rasteriser asks for one.
class TextureRoom {
public:
    /// At the start of a run, before there are threads: lets the heap keep what it has, for all threads alike.
    static void shareOneHeap();

    /// None.
    TextureRoom() = default;
    /// For a worker.
    explicit TextureRoom(const Bitmap& pixels);

private:
    std::unique_ptr<std::byte[]> _memory;
};

/// Hands the pixels of loaded pictures to the graphics driver, some rows at a time, so that no frame waits for a large
/// one. What is drawn before its turn gets its pixels at once.
class Uploads {
public:
    explicit Uploads(std::shared_ptr<GpuContext> context) : _context(std::move(context)) {}

    bool wantRoom() const;
    /// `done` is reported when nothing is left for the first drawing.
    void add(std::shared_ptr<Surface> surface, TextureRoom room, std::function<void()> done);
    /// Goes on for about that long, in real time.
    void goOn(double forMs);
    void clear() { _waiting.clear(); }

private:
    struct Upload {
        std::shared_ptr<Surface> surface;
        TextureRoom room;
        std::function<void()> done;
        std::shared_ptr<GpuTexture> texture; ///< from its first rows on
        int rows = 0;                        ///< that are written
    };

    /// True when the upload is over.
    bool writeSome(Upload& upload);

    std::shared_ptr<GpuContext> _context;
    std::deque<Upload> _waiting;
};

} // namespace eng
