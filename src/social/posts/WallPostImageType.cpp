#include "social/posts/WallPostImageType.h"

#include "core/Prelude.h"
#include "engine/formats/Numbers.h"

namespace game {

#define DEFINE_PICTURE(constant, file) const WallPostImageType WallPostImageType::constant(file);
WALL_POST_PICTURES(DEFINE_PICTURE)

const WallPostImageType* WallPostImageType::byConstantName(std::string_view constant) {
#define NAME_PICTURE(constant, file) {#constant, &constant},
    static constexpr std::pair<std::string_view, const WallPostImageType*> ALL[] = {WALL_POST_PICTURES(NAME_PICTURE)};
    for (const auto& [name, picture] : ALL)
        if (name == constant)
            return picture;
    return nullptr;
}

WallPostImageType WallPostImageType::getCompleteLevelPost(int n) {
    return WallPostImageType("pict_level_complete_" + std::to_string(n));
}

int WallPostImageType::getImageIdFromSet(int n) {
    return toInt32(random() * n);
}

} // namespace game
