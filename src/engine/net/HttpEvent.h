#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Event.h"
#include "engine/graphics/Bitmap.h"
#include "engine/net/HttpHeaders.h"

#include <optional>

namespace eng {

/// The `id` of an "ioError".
namespace HttpError {
constexpr int TIMEOUT = 1;
constexpr int NO_CONNECTION = 2;
constexpr int BAD_ADDRESS = 3;
constexpr int STATUS = 4;
constexpr int BROKEN_OFF = 5;
constexpr int TOO_LARGE = 6;
} // namespace HttpError

/// What a request tells: "open", "status", any number of "progress", and exactly one of the three ends.
class HttpEvent : public Event {
public:
    static constexpr std::string_view OPEN = "open";
    static constexpr std::string_view STATUS = "status";
    static constexpr std::string_view PROGRESS = "progress";
    static constexpr std::string_view COMPLETE = "complete";
    static constexpr std::string_view IO_ERROR = "ioError";
    /// Neither http nor https, a refused certificate, or a redirect from https to http.
    static constexpr std::string_view SECURITY_ERROR = "securityError";

    using Event::Event;
    std::unique_ptr<Event> clone() const override { return std::make_unique<HttpEvent>(*this); }
    std::string_view className() const override { return "HttpEvent"; }

    /// The body as text, without a byte-order mark.
    std::string text() const { return textOf(body); }

    int code = 0;                 ///< the status: in "status" and in the ends, where one has arrived
    double loaded = 0;            ///< "progress": bytes so far
    double total = 0;             ///< "progress": 0 when it is not known
    Bytes body;                   ///< "complete", and "ioError" as far as it came
    HttpHeaders headers;          ///< of the reply, in the ends
    int id = 0;                   ///< "ioError": one of `HttpError`
    std::string message;          ///< both errors
    std::optional<Bitmap> bitmap; ///< "complete" of a PictureRequest; none when the body is no picture
};

} // namespace eng
