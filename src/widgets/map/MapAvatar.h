#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <string>

namespace eng {
class Image;
class TouchEvent;
} // namespace eng

namespace game {

class AssetStores;
class SocApiUser;

/// A small framed photo that stands beside a level: a friend's, or as UserMapAvatar the player's own.
class MapAvatar : public Sprite {
public:
    /// The frame is a picture of the map's registry.
    MapAvatar(std::string frameName, AssetStores* assets);
    ~MapAvatar() override;
    void dispose() override;

    // Dressing it.
    /// The photo, beneath the frame. Nobody, and somebody without a photo, get the blank picture.
    void addAva(SocApiUser* person, double width, double height, double x = 0, double y = 0, int cornerRadius = 0);
    void addHint(std::string text);
    void addVip(double scale = 1);
    /// It hears every touch event on the chip.
    void addCallback(std::function<void(TouchEvent&)> callback);
    /// A web takes the frame's place until the friend has been helped.
    void checkJammed(bool jammed); ///< nothing here calls it

    /// The frame; without one the first child, or none.
    DisplayObject* bg() const;
    SocApiUser* person() const { return _person; }

    int level = 0; ///< that it stands for

protected:
    void made() override;

private:
    void onUnjammed();

    std::string _frameName;
    Weak<AssetStores> _assets;
    Ref<SocApiUser> _person;
    Ref<Image> _frame;
    Ref<Image> _web;
    Token _touches = 0;
};

} // namespace game
