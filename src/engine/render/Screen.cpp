#include "engine/render/Screen.h"

#include "engine/base/RunPhase.h"
#include "engine/base/RunState.h"
#include "engine/display/ColorMatrix.h"
#include "engine/display/Glow.h"
#include "engine/display/Image.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"
#include "engine/graphics/ImageCodec.h"
#include "engine/io/Files.h"
#include "engine/render/detail/EventPump.h"
#include "engine/render/detail/GpuTexture.h"
#include "engine/render/detail/Renderer.h"
#include "engine/render/detail/TreePainter.h"
#include "engine/render/detail/Window.h"
#include "engine/text/TextField.h"
#include "engine/time/Config.h"
#include "engine/time/Engine.h"
#include "engine/time/detail/Hooks.h"

#include <algorithm>

namespace eng {

namespace {

/// Of each frame, while pictures are being loaded.
constexpr double UPLOAD_MS = 4;

Point stageSize() {
    return {stage().width(), stage().height()};
}

Point captureSize() {
    const auto side = [](double length) {
        return std::clamp<double>(roundHalfUp(length * config().scale), 1, Bitmap::MAX_SIDE);
    };
    return {side(stage().width()), side(stage().height())};
}

/// Blend::None copies alpha too, which a screen does not show.
Bitmap withoutAlpha(Bitmap picture) {
    for (Argb& pixel : picture.editPixels())
        pixel |= 0xFF000000;
    return picture;
}

/// From the innermost outwards, as each takes over what the flattened ones inside it hold.
void flattenAgain(Sprite& sprite) {
    for (DisplayObject* child : sprite.children())
        if (Sprite* inner = child->asSprite())
            flattenAgain(*inner);
    if (sprite.flattened())
        sprite.flatten();
}

/// A driver compiles a shader when it first draws with it, which takes several frames' time: better now than in play.
/// The software rasteriser has one more for each blend mode, and another for reduced copies.
void warmUp(Renderer& renderer) {
    constexpr int SIDE = 80;
    const auto draw = [&](const Ref<DisplayObject>& object) {
        const auto scene = make<Sprite>();
        scene->add(object);
        renderer.snapshot(*scene, {}, SIDE, SIDE);
    };
    const auto picture = make<Image>(make<Texture>(Bitmap(SIDE, SIDE, 0x80FFFFFF)));
    for (const Blend blend : {Blend::Normal, Blend::Add, Blend::Screen}) {
        picture->setBlend(blend);
        draw(picture);
    }
    const auto photo = make<Image>(make<Texture>(Bitmap(64, SIDE, 0x80FFFFFF)));
    photo->setSmoothing(Smoothing::Trilinear);
    draw(photo);

    draw(make<TextField>(SIDE, SIDE, "0", "")); // brings the first page of glyphs

    const auto sample = make<Quad>(SIDE, SIDE);
    sample->setMask(make<Quad>(SIDE, SIDE));
    for (const Ref<Filter>& filter : {Ref<Filter>(make<Glow>()), Ref<Filter>(make<ColorMatrix>())}) {
        sample->setFilter(filter);
        draw(sample);
    }
}

} // namespace

Screen::Screen() = default;

Screen::~Screen() = default;

void Screen::open(double stageWidth, double stageHeight) {
    // A destructor that asks for the stage when that is gone gets a new one, which must not open a second window.
    if (config().backend == Backend::Null || runIsEnding())
        return;
    frameHooks().draw = [] { screen().drawFrame(); };
    if (config().backend != Backend::Window)
        return;
    TextureRoom::shareOneHeap();
    const std::string& title = config().title.empty() ? config().name : config().title;
    _window = std::make_unique<Window>(title.c_str(), Point{stageWidth, stageHeight});
    if (const std::optional<Bytes> icon = files().read(config().icon, Root::Install))
        _window->setIcon(decodeImage(*icon));
    _renderer = std::make_unique<Renderer>();
    if (const std::optional<Bytes> pattern = files().read(config().wallpaper, Root::Install))
        _renderer->wallpaper().setPattern(decodeImage(*pattern));
    warmUp(*_renderer);
    atRunEnd([] { screen()._renderer->uploads().clear(); });
    _events = std::make_unique<EventPump>(*_window);
    frameHooks().pumpEvents = [] { screen()._events->pump(); };
}

Renderer* Screen::renderer() {
    if (!_renderer && config().backend == Backend::Offscreen) {
        if (!_window)
            _window = std::make_unique<Window>();
        _renderer = std::make_unique<Renderer>();
    }
    return _renderer.get();
}

Point Screen::pixelSize() const {
    if (config().backend != Backend::Window)
        return captureSize();
    const Rect place = letterbox(stageSize(), _window->pixelSize());
    return {place.width, place.height};
}

double Screen::pixelRatio() const {
    return pixelSize().x / stage().width();
}

bool Screen::record() {
    return _renderer->record(stage(), engine().running(), pixelSize());
}

/// Flattened sprites hold their texts and filters in the pixels of the window as it was. They are made anew twice, as a
/// text takes its exact size only when that has stayed for a frame.
void Screen::renewFlats() {
    if (const double ratio = pixelRatio(); std::exchange(_pixelRatio, ratio) != ratio)
        _staleFlats = 2;
    if (_staleFlats == 0)
        return;
    --_staleFlats;
    flattenAgain(stage());
}

void Screen::drawFrame() {
    const bool shown = config().backend == Backend::Window;
    if (!renderer())
        return;
    _renderer->uploads().goOn(UPLOAD_MS);
    if (shown && _window->minimised())
        return;
    if (shown)
        renewFlats();
    _changed = record() || _changedInCapture;
    _changedInCapture = false;
    if (!shown || !(_window->takeDamage() || _changed))
        return;
    const Point windowSize = _window->pixelSize();
    Rect place = letterbox(stageSize(), windowSize);
    place.y = windowSize.y - place.bottom();
    _renderer->drawToWindow(place, windowSize);
    _window->present();
}

void Screen::flush() {
    if (renderer())
        _renderer->drawToMemory(captureSize());
}

void Screen::finish() {
    if (_renderer)
        _renderer->finish();
}

DrawStats Screen::stats() const {
    DrawStats stats = _renderer ? _renderer->stats() : DrawStats();
    stats.changed = _changed;
    return stats;
}

Bitmap Screen::capture() {
    const Point size = captureSize();
    if (!renderer())
        return Bitmap(static_cast<int>(size.x), static_cast<int>(size.y));
    _changedInCapture = record() || _changedInCapture;
    return withoutAlpha(_renderer->drawToMemory(size).read());
}

Bitmap Screen::snapshot(DisplayObject& object, const Matrix& toPixels, int width, int height, bool opaque) {
    if (!renderer())
        return Bitmap(width, height);
    Bitmap picture = _renderer->snapshot(object, toPixels, width, height);
    return opaque ? withoutAlpha(std::move(picture)) : picture;
}

bool Screen::uploadsOverFrames() const {
    return config().backend == Backend::Window && !simulated();
}

bool Screen::wantsRoomForTextures() const {
    return uploadsOverFrames() && _renderer->uploads().wantRoom();
}

void Screen::upload(Surface& surface, TextureRoom room, std::function<void()> done) {
    if (uploadsOverFrames())
        return _renderer->uploads().add(surface.shared_from_this(), std::move(room), std::move(done));
    if (_renderer)
        _renderer->textureOf(surface);
    done();
}

void Screen::flatten(Sprite& sprite, DrawList& into) {
    if (!renderer())
        return;
    // With the screen's own pixels, so that texts and filters inside are as sharp as they are outside.
    const double ratio = pixelRatio();
    into.density = ratio;
    TreePainter(*_renderer, into, TreePainter::EVERYWHERE, ratio).paintFlat(sprite, {ratio, 0, 0, ratio});
    into.releaseTextures();
}

Screen& screen() {
    return runState<Screen>();
}

} // namespace eng
