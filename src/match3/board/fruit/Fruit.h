#pragma once

#include "match3/board/fruit/FieldElement.h"

#include <functional>
#include <optional>
#include <string>

namespace eng {
class Image;
class Tween;
} // namespace eng

namespace game {

class AddFruitAnimation;

/// An element of the board with its look: as it stands, a plain or a time piece, and the base of every other kind.
/// Its rules are those of `FieldElement`. Its origin is the top-left corner of its cell; all pictures lie in an inner
/// sprite at the cell's centre, which is built when the element is first shown.
class Fruit : public FieldElement {
public:
    using Done = std::function<void()>;
    /// Gets what has flown and the goal that it counts for.
    using Collected = std::function<void(Sprite* flown, int type)>;

    /// A gradation code makes the plain piece of its colour, with a bonus counter from its first drawing on.
    Fruit(int type, int color);
    ~Fruit() override;
    void made() override;
    void dispose() override;
    /// Builds the look unless that has happened. The board and the stage call it when they get the element.
    void ensureDrawn();

    // Pictures of a type, for goals and dialogs. A missing texture gives no image.
    static std::string getColorName(int color);
    static Ref<Image> getStaticIcon(int type);
    /// With the overlay of a special piece. Its origin is its middle, and it is placed with its corner at (0, 0).
    static Ref<Sprite> getFullIcon(int type);
    static Ref<Sprite> getFullTimeIcon(int color, int seconds);

    // Its parts, each none until drawn. The inner sprite's scale is tweened as "fruitScale".
    Sprite* container() const { return _container.get(); }
    virtual Image* image() const;
    Sprite* animation() const { return _animation.get(); }
    double fruitScale() const;
    void setFruitScale(double scale);
    bool setProp(std::string_view name, const Value& value) override;
    Value getProp(std::string_view name) const override;
    /// The middle of its picture, in board pixels.
    Point center() const { return {x() + HALF_CELL, y() + HALF_CELL}; }
    static Sprite* animationLayer();
    static Sprite* animationBackLayer();

    // While it waits.
    virtual void playIdle();
    /// The beehive's own fidgeting, on a timer of its own.
    virtual void playRandomIdle() {}
    virtual void playHint();
    void destroyHint();
    virtual void cleanAnimations();
    bool isIdleState() const { return _state == State::Idle; }
    bool isHintState() const { return _state == State::Hint; }
    /// The pop with which it appears. With `settleOnly` it only goes to its full size, without the swelling.
    virtual void playScale(bool settleOnly = false);

    // When it is matched or hit. A target is the top-left corner of a cell, in board pixels.
    /// When nothing is shown, `onComplete` is not called.
    virtual void playMatch3(Done onComplete = {}, bool force = false);
    /// As it leaves the board. Bottles shatter; frogs, bombs, flowers, baskets and bees splash; the others have ends of
    /// their own.
    void playShatter() const;
    void completeBombTween() { playMatch3({}, true); }
    void playMatch5(Point target, Done onComplete = {});
    void playMatchLStart(double angle, Done onComplete = {});
    void playMatchTStart(std::optional<Point> target, Done onComplete = {});
    void playMatchTFinish();
    /// Disposes the element at its end.
    void playSuperFinishAnimation();
    /// Flies to a goal; here the target is the goal's own point.
    virtual void playMatchCollect(Point target, Collected onComplete = {});
    void addBossSplashAnimation(Done onComplete);

    // While a booster or a super aims at it.
    virtual void doHighlight();
    virtual void unHighlight();
    void playHeatingIdle();
    void stopHeatingIdle();
    void playThunderCharge();
    void stopThunderCharge();

protected:
    enum class State { None, Hint, Idle };

    virtual void draw();
    /// Replaces the inner sprite, with all in it, by an empty one.
    void createContainer();
    void destroyContainer();
    /// Adds a picture to the inner sprite, centred.
    void addCentered(DisplayObject& picture);
    /// Puts an animation on a layer of the board, over its own middle.
    void showAtCenter(Sprite* layer, const Ref<Sprite>& animation) const;
    /// Where a badge or a stamp lies on the bottle of a colour.
    static Point badgeOffset(int color);
    /// What a collect animation calls at its end.
    Done collectCallback(Collected onComplete);
    /// Eighths of a turn by which the main image is turned: guns.
    virtual int rotationIndex() const { return 0; }
    void bonusCounterChanged() override;

    Ref<Sprite> _container;
    Ref<Image> _baseImage;
    Ref<Sprite> _animation; ///< the running idle animation
    State _state = State::None;

private:
    static Ref<Image> getOverlay(int type);
    static void stackIcon(Sprite& holder, int type, Image* main, Image* overlay);
    void drawCounterImage();
    void drawTimeBadge();
    void startIdle();
    void startSuperIdle(int state, Done onComplete = {});
    void addBottleAnimation();
    void destroyAnimations();
    void pulseHint();
    void bringImageToTop();
    Ref<Sprite> addTargetGlow(Color color, double scale, double blur, double alpha);

    Ref<Image> _overlay;      ///< of a special piece; hidden while it idles
    Ref<Image> _counterImage; ///< stands in for the main image while the bonus counter is above 0
    Ref<Sprite> _timeBadge;
    Ref<Sprite> _simpleAnim; ///< the plain bottle's animation, which special pieces show beside their own
    Ref<DisplayObject> _backLight;
    Ref<Sprite> _heatingGlow, _thunderGlow;
    Ref<Tween> _hintTween;
    Ref<AddFruitAnimation> _appearAnimation;
    int _initialBonus = 0;
    bool _drawn = false;
    bool _skipNextBurst = false;
};

} // namespace game
