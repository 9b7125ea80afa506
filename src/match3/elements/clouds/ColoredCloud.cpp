#include "match3/elements/clouds/ColoredCloud.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/ColorWords.h"
#include "match3/elements/clouds/ColoredCloudFieldAnimation.h"

namespace game {

void ColoredCloud::damage(const Hit&) {
    if (_wantDie)
        return;
    playDamageAnimation();
    SoundManager::playSound(MSound::CLOUD_DESTROY_2);
    dissolve();
}

void ColoredCloud::burnNearCombination(int color, const std::vector<Cell*>&) {
    if (color == _cloudColor && !isInClosedArea())
        damage({});
}

std::string ColoredCloud::imageName() const {
    constexpr ColorWords IMAGE_NAMES = {"RedOne", "BeigeOne", "YellowOne", "GreenOne", "BlueOne", "PurpleOne"};
    return colorWord(_cloudColor, COLOR_YELLOW, IMAGE_NAMES);
}

Ref<Sprite> ColoredCloud::createBurst() const {
    return make<ColoredCloudFieldAnimation>(imageName());
}

} // namespace game
