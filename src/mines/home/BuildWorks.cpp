#include "mines/home/BuildWorks.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "mines/home/BuildAnimations.h"

namespace game {
namespace {

constexpr int STROKES_PER_SECTION = 2;
constexpr double GLIDE_SECONDS = 0.3;

} // namespace

BuildWorks::BuildWorks(Sprite& ground, std::vector<Point> places, bool travels, Callback<> onComplete)
    : _ground(ground), _places(std::move(places)), _travels(travels), _onComplete(std::move(onComplete)) {}

void BuildWorks::made() {
    for (const Point& place : _places) {
        const Ref<Sprite> hammer = _hammers.empty()
                                       ? make<BuildHummerAnimation>(STROKES, Callback<>([this] { onStroke(); }, this),
                                                                    Callback<>([this] { _onComplete(); }, this))
                                       : make<BuildHummerAnimation>(STROKES);
        hammer->setPosition(place);
        _hammers.push_back(hammer);
        _ground.add(hammer);
    }
}

void BuildWorks::dispose() {
    for (Sprite* hammer : std::exchange(_hammers, {}))
        if (!hammer->disposed())
            hammer->dispose();
    Object::dispose();
}

void BuildWorks::onStroke() {
    Log::add("[MapBuilding]::onKickCallback");
    if (_travels)
        return travel();
    for (const Sprite* hammer : _hammers)
        raiseDust(*hammer);
}

void BuildWorks::travel() {
    const Ref<Sprite> hammer = _hammers.front();
    raiseDust(*hammer);
    if (++_strokes % STROKES_PER_SECTION != 0)
        return;
    const int section = _strokes / STROKES_PER_SECTION;
    if (section >= std::ssize(_places))
        return _onComplete();
    tween(hammer, GLIDE_SECONDS)->to("x", _places[section].x)->to("y", _places[section].y)->owner(hammer);
}

void BuildWorks::raiseDust(const DisplayObject& hammer) const {
    if (hammer.parent() != &_ground)
        return;
    const auto dust = make<BuildDustAnimation>();
    dust->setPosition(hammer.position());
    _ground.addAt(dust, _ground.indexOf(&hammer));
}

} // namespace game
