#pragma once

#include "engine/formats/Numbers.h"
#include "engine/net/HttpRequest.h"

#include <string>

/// Writes what a request tells into one line: "open, status 404, progress 2/2, ioError 4 no".
inline void transcribe(eng::HttpRequest& request, std::string& line) {
    using eng::HttpEvent;
    const auto note = [&line](HttpEvent& event) {
        line += (line.empty() ? "" : ", ") + event.type;
        if (event.type == HttpEvent::STATUS || event.id)
            line += " " + std::to_string(event.id ? event.id : event.code);
        if (event.type == HttpEvent::PROGRESS)
            line += " " + eng::text(event.loaded) + "/" + eng::text(event.total);
        if (!event.body.empty())
            line += " " + event.text();
    };
    for (const std::string_view type : {HttpEvent::OPEN, HttpEvent::STATUS, HttpEvent::PROGRESS, HttpEvent::COMPLETE,
                                        HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
        request.on(type, nullptr, note);
}
