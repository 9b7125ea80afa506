#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string>

namespace eng {
class PictureRequest;
class Sprite;
class Texture;
} // namespace eng

namespace game {

/// The picture of another game, with the link to it. Nothing is shown of one before its picture is there.
class Advert : public Object {
public:
    /// From the `title`, `image` and `link` that a service or the configuration gives.
    explicit Advert(const Value& sent);
    ~Advert() override;

    /// `onReady` never comes when the picture does not, or when one of the two addresses is not to be followed.
    void load(std::function<void()> onReady);

    const std::string& title() const { return _title; }
    /// Shows the picture in the middle of a placeholder, as large as it fits.
    void putInto(Sprite& place) const;
    void openLink() const;

private:
    std::string _title;
    std::string _imageUrl;
    std::string _link;
    Ref<PictureRequest> _request;
    Ref<Texture> _texture;
};

} // namespace game
