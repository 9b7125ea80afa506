/*
 * Renders an SVG with librsvg onto a cairo image and copies that into a Bitmap. rasterize takes
 * the proportions from canvasOf, draws, and lets pixelsOf undo cairo's premultiplied alpha. Smart
 * pointers hold the C objects, so they are freed when an exception leaves too.
 */
#include "packer/Rasterizer.h"

#include <cmath>
#include <librsvg/rsvg.h>
#include <memory>
#include <stdexcept>

namespace packer {

namespace {

// Divides the alpha out again, rounded to the nearest: 64 at alpha 128 gives (16320 + 64) / 128 =
// 128. The mask drops the channels above, and alpha must not be 0.
std::uint8_t withoutAlpha(std::uint32_t channel, std::uint32_t alpha) {
    return std::uint8_t(((channel & 0xFF) * 255 + alpha / 2) / alpha);
}

Bitmap pixelsOf(cairo_surface_t* surface) {
    cairo_surface_flush(surface);
    Bitmap bitmap(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const unsigned char* row = cairo_image_surface_get_data(surface);
    // Rows may be padded, so the step is the stride in bytes and not the width.
    for (int y = 0; y < bitmap.height(); ++y, row += cairo_image_surface_get_stride(surface)) {
        for (int x = 0; x < bitmap.width(); ++x) {
            // Cairo keeps a pixel as one 32-bit word in the machine's byte order, so shifts find
            // the channels on any machine.
            const std::uint32_t argb = reinterpret_cast<const std::uint32_t*>(row)[x], alpha = argb >> 24;
            if (alpha > 0)
                bitmap.at(x, y) = {withoutAlpha(argb >> 16, alpha), withoutAlpha(argb >> 8, alpha),
                                   withoutAlpha(argb, alpha), std::uint8_t(alpha)};
        }
    }
    return bitmap;
}

RsvgRectangle canvasOf(RsvgHandle* handle) {
    gboolean hasViewBox = false;
    RsvgRectangle viewBox{};
    rsvg_handle_get_intrinsic_dimensions(handle, nullptr, nullptr, nullptr, nullptr, &hasViewBox, &viewBox);
    if (!hasViewBox || viewBox.width <= 0 || viewBox.height <= 0)
        throw std::runtime_error("it has no viewBox");
    // The origin stays 0, since librsvg takes this as the place to draw into, and applies the
    // viewBox's own origin itself.
    return {0, 0, viewBox.width, viewBox.height};
}

} // namespace

Bitmap rasterize(const std::string& svg, int width, int height) {
    g_autoptr(GError) error = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(gpointer)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), g_object_unref);
    if (!handle)
        throw std::runtime_error(error->message);
    const RsvgRectangle canvas = canvasOf(handle.get());
    // Rounds up, so that no part row is lost: width 100 for a viewBox of 300 by 100 gives 34 rows.
    if (height == 0)
        height = int(std::ceil(width * canvas.height / canvas.width));
    if (width < 1 || height < 1)
        throw std::runtime_error("it has no size");

    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> context(cairo_create(surface.get()), cairo_destroy);
    // Each axis has its own scale, so a size of other proportions stretches the picture.
    cairo_scale(context.get(), width / canvas.width, height / canvas.height);
    if (!rsvg_handle_render_document(handle.get(), context.get(), &canvas, &error))
        throw std::runtime_error(error ? error->message : "it cannot be drawn");
    return pixelsOf(surface.get());
}

std::string rasterizerVersion() {
    // These are the versions of the libraries loaded at run time, not of the headers.
    return std::string(CODE_DIGEST " librsvg ") + std::to_string(rsvg_major_version) + "." +
           std::to_string(rsvg_minor_version) + "." + std::to_string(rsvg_micro_version) + " cairo " +
           cairo_version_string();
}

} // namespace packer
