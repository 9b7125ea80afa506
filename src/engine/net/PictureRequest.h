#pragma once

#include "engine/net/HttpRequest.h"

namespace eng {

/// A request for a picture of at most 8 MB. "complete" comes when it is decoded and carries the `bitmap`, or none when
/// the body is no picture or too large a one.
class PictureRequest : public HttpRequest {
public:
    explicit PictureRequest(std::string address = {});

    void close() override;
    bool running() const override { return _decoding || HttpRequest::running(); }

private:
    void complete(HttpEvent& event) override;

    Ref<Object> _decoding; ///< owns the decoder's callback
};

} // namespace eng
