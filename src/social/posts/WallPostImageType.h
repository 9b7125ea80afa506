#pragma once

#include "social/posts/WallPostPictures.h"

#include <string>
#include <string_view>
#include <utility>

namespace game {

/// The picture of a post on the player's wall. The adapter that posts it adds the address and the extension.
class WallPostImageType {
public:
#define DECLARE_PICTURE(constant, file) static const WallPostImageType constant;
    WALL_POST_PICTURES(DECLARE_PICTURE)
#undef DECLARE_PICTURE

    explicit WallPostImageType(std::string name) : _name(std::move(name)) {}

    /// The constant that is spelled like this, "COMPLETE_LOCATION_3"; none when there is no such one.
    static const WallPostImageType* byConstantName(std::string_view constant);
    static WallPostImageType getCompleteLevelPost(int n); ///< nothing here calls it
    /// One of 0 to n - 1, at random.
    static int getImageIdFromSet(int n); ///< nothing here calls it

    /// It may begin with a folder.
    const std::string& name() const {
        return _name;
    }

private:
    std::string _name;
};

} // namespace game
