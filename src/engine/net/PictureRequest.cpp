/*
 * Puts the decoding of the picture between the arrival of the body and "complete". The transfer
 * has ended by then, so the request holds itself and `_decoding` marks it as running.
 */
#include "engine/net/PictureRequest.h"

#include "engine/graphics/ImageCodec.h"

namespace eng {

namespace {

constexpr double MAX_PICTURE_BYTES = 8 << 20;

} // namespace

PictureRequest::PictureRequest(std::string address) : HttpRequest(std::move(address)) {
    maxBytes = MAX_PICTURE_BYTES;
}

void PictureRequest::close() {
    if (const Ref<Object> decoding = std::exchange(_decoding, nullptr)) {
        decoding->dispose();
        // Letting go below may release the last reference.
        keepForTurn();
        holdSelf(false);
    }
    HttpRequest::close();
}

void PictureRequest::complete(HttpEvent& event) {
    _decoding = make<Object>();
    holdSelf(true);
    const auto onDecoded = [this, event](std::optional<Bitmap> bitmap) {
        HttpEvent withPicture = event;
        withPicture.bitmap = std::move(bitmap);
        // Ends the decoding state first, so a handler can send again.
        close();
        dispatch(withPicture);
    };
    decodeImage(event.body, onDecoded, _decoding);
}

} // namespace eng
