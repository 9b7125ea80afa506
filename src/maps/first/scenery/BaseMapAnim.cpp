#include "maps/first/scenery/BaseMapAnim.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* ART = "AnimDecayMap";
constexpr const char* SUFFIXES[] = {"ONE", "TWO", "THREE"};

} // namespace

BaseMapAnim::BaseMapAnim(std::string kind, std::initializer_list<std::string_view> variants, std::string_view variant,
                         int level)
    : ArmatureAnimation(ART, ART), _kind(std::move(kind)), _level(level) {
    const auto found = std::ranges::find(variants, variant);
    _armatureId = "RX_FX_" + _kind + "_" + SUFFIXES[found == variants.end() ? 0 : found - variants.begin()];
    _repeat = ENDLESS;
    setName(_armatureId);
    setTouchable(false);
}

void BaseMapAnim::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

void BaseMapAnim::onAnimationComplete() {
    if (needRemove)
        dispose();
}

void BaseMapAnim::move(std::string_view movement) {
    if (armature)
        jumpAndPlay(_kind + std::string(movement));
}

} // namespace game
