#include "mines/home/PictureHolder.h"

#include <algorithm>

namespace game {

void PictureHolder::clear() const {
    while (_place.count() > 1)
        _place.removeAt(1, true);
}

Image& PictureHolder::show(Ref<Texture> texture, const PictureFit& fit) const {
    const double scale =
        std::min({room().width / texture->width(), (room().height - fit.margin) / texture->height(), fit.maxScale});
    Image& picture = showScaled(std::move(texture), scale);
    picture.setY(picture.y() + fit.drop);
    return picture;
}

Image& PictureHolder::showScaled(Ref<Texture> texture, double scale) const {
    clear();
    const auto picture = make<Image>(std::move(texture));
    picture->setScale(scale);
    picture->setPosition((room().width - picture->width()) / 2, (room().height - picture->height()) / 2);
    picture->setTouchable(false);
    _place.add(picture);
    return *picture;
}

} // namespace game
