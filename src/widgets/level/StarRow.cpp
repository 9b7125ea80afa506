#include "widgets/level/StarRow.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "widgets/level/TweenStar.h"

namespace game {

namespace {

constexpr double LIGHT_SECONDS = 0.5;
constexpr const char* SOUNDS[] = {MSound::STAR_GET_WINDOW_1, MSound::STAR_GET_WINDOW_2, MSound::STAR_GET_WINDOW_3};

} // namespace

StarRow::StarRow(Sprite& group, int earned) {
    for (int index = 0; index < STARS; ++index) {
        const std::string number = std::to_string(index + 1);
        _stars[index] = {group.find("StarActivePopup" + number), group.find("StarInactivePopup" + number)};
    }
    show(earned);
}

void StarRow::show(int earned) {
    _earned = std::min(earned, STARS);
    for (int index = 0; index < STARS; ++index) {
        const auto& [lit, unlit] = _stars[index];
        if (lit)
            lit->setVisible(index < earned);
        if (unlit)
            unlit->setVisible(index >= earned);
    }
}

void StarRow::sway() {
    for (int index = 0; index < STARS; ++index)
        for (DisplayObject* picture : {_stars[index].unlit, _stars[index].lit})
            if (picture && picture->parent())
                make<TweenStar>(*picture, index);
}

void StarRow::darken() const {
    for (const Star& star : _stars) {
        if (star.lit)
            star.lit->setAlpha(0);
        if (star.unlit)
            star.unlit->setVisible(true);
    }
}

void StarRow::light(int index) const {
    if (index >= _earned || !_stars[index].lit)
        return;
    const auto& [lit, unlit] = _stars[index];
    SoundManager::playSound(SOUNDS[index]);
    if (unlit)
        tween(unlit, LIGHT_SECONDS, "easeInOut")->to("alpha", 0)->owner(unlit);
    tween(lit, LIGHT_SECONDS, "easeInOut")
        ->to("alpha", 1)
        ->onDone([row = *this, index] { row.light(index + 1); })
        ->owner(lit);
}

} // namespace game
