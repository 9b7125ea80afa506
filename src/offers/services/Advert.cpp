/*
 * Holds an advert's title, picture and link. load() checks both addresses, fetches the picture and
 * reports only when it can be shown; putInto() needs that texture and so comes after it.
 */
#include "offers/services/Advert.h"

#include "core/log/Log.h"
#include "engine/display/Image.h"
#include "engine/display/Sprite.h"
#include "engine/net/HttpEvent.h"
#include "engine/net/PictureRequest.h"
#include "widgets/StoreLink.h"

namespace game {
Advert::Advert(const Value& sent)
    : _title(sent["title"].toText()), _imageUrl(sent["image"].toText()), _link(sent["link"].toText()) {}

Advert::~Advert() {
    // The handlers use this advert, so an unfinished request must end with it.
    if (_request)
        _request->dispose();
}

void Advert::load(std::function<void()> onReady) {
    if (!leadsToStore(_link) || !(_imageUrl.starts_with("http://") || _imageUrl.starts_with("https://")))
        return Log::w("[Advert]", "Refused:", _imageUrl, _link);
    const auto onEnd = [=, this](HttpEvent& event) {
        if (!event.bitmap || event.bitmap->empty())
            return Log::w("[Advert]", "No picture at", _imageUrl);
        _texture = make<Texture>(*event.bitmap);
        onReady();
    };
    _request = make<PictureRequest>(_imageUrl);
    // All three endings share one handler, which tells success by the picture and not by the type
    // of the event.
    for (const std::string_view type : {HttpEvent::COMPLETE, HttpEvent::IO_ERROR, HttpEvent::SECURITY_ERROR})
        _request->on(type, this, onEnd);
    _request->send();
}

void Advert::putInto(Sprite& place) const {
    // Dividing by the scale gives the size in the placeholder's own units, in which its children
    // are placed: 200 wide at scale 2 is 100 inside.
    const double width = place.width() / place.scaleX(), height = place.height() / place.scaleY();
    const auto image = make<Image>(_texture);
    image->centerPivot();
    // The smaller ratio keeps the whole picture inside. A picture of 200 x 200 in a place of 100 x
    // 50 gets min(0.5, 0.25) = 0.25 and becomes 50 x 50.
    image->setScale(std::min(width / image->width(), height / image->height()));
    image->setPosition({width / 2, height / 2});
    place.add(image);
}

void Advert::openLink() const {
    openStoreLink(_link);
}

} // namespace game
