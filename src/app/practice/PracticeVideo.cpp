#include "app/practice/PracticeVideo.h"

#include "core/net/Reason.h"
#include "engine/tween/Scheduler.h"
#include "widgets/dialog/OverlayCard.h"

namespace game {
namespace {

/// Answers yes when its bar is full. In the background it stands still, as the engine does.
class PracticeFilm : public OverlayCard {
public:
    PracticeFilm() : OverlayCard("PracticeFilm") {}
    using OverlayCard::open;

private:
    static constexpr double FLOAT_HEIGHT = 24;
    static constexpr double FLOAT_TIME = 0.8;

    void onConstructComplete() override {
        setToken("tfTitle", "practice_video_title");
        setToken("txt", "practice_video_text");
        button("BtnCloseViolet", [this] { onClose(); });

        DisplayObject& fill = node("FilmBar.FilmBarFill");
        const auto showShare = [&fill, full = fill.boundsIn(&fill)](double share) {
            fill.setClip(Rect{full.x, full.y, full.width * share, full.height});
        };
        showShare(0);
        tween(this, PracticeVideo::SECONDS)
            ->to([] { return 0.0; }, showShare, 1)
            ->onDone([this] { answer(true); })
            ->owner(this);

        DisplayObject& witch = node("DialogWitch");
        tween(&witch, FLOAT_TIME, "easeInOut")->to("y", witch.y() + FLOAT_HEIGHT)->repeat(0)->reverse()->owner(this);
        OverlayCard::onConstructComplete();
    }
};

} // namespace

Promise<> PracticeVideo::show(const std::string&) {
    const Deferred<> watched;
    make<PracticeFilm>()->open(
        [watched](bool toTheEnd) { toTheEnd ? watched.resolve() : watched.reject(Reason::CANCEL); });
    return watched.promise();
}

} // namespace game
