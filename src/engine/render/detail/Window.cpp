/*
 * Opens an SDL window with an OpenGL ES 3 context and wraps what is asked of it later. Both
 * constructors start SDL's video, then call open(), which sets the context's attributes before it
 * creates window and context. A constructor that throws gets no destructor call, so fail() cleans
 * up through close() first. close() shuts down SDL as a whole, so two of these windows cannot live
 * side by side.
 */
#include "engine/render/detail/Window.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/RunPhase.h"
#include "engine/graphics/Bitmap.h"
#include "engine/time/detail/Loop.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <dlfcn.h>
#include <link.h>
#include <vector>

namespace eng {

namespace {

constexpr double SHARE_OF_DESKTOP = 0.9;

bool startVideo() {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // the loop has its own
    // Sleep stays allowed until keepAwake() forbids it, which matches _awake starting as false.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// True when SDL itself settled on a driver without a display; one asked for by the hint or its
// environment variable is accepted. Video must have started, or there is no driver name.
bool driverShowsNothing() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return (driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER);
}

/// Mesa's driver does not free its own tables when it is unloaded. A process with many runs would lose them again
/// and again, and the leak checker would rightly say so.
void keepDriverLoaded() {
    std::vector<std::string> libraries;
    const auto note = [](dl_phdr_info* library, size_t, void* list) {
        static_cast<std::vector<std::string>*>(list)->push_back(library->dlpi_name);
        return 0;
    };
    // The names are gathered first, so that dlopen is not called from inside the walk over the
    // loaded libraries.
    dl_iterate_phdr(note, &libraries);
    // RTLD_NOLOAD only takes a further reference to what is already loaded. The handle is never
    // closed, so the library stays.
    for (const std::string& path : libraries)
        if (path.ends_with("_dri.so") || path.find("/libEGL") != std::string::npos)
            dlopen(path.c_str(), RTLD_LAZY | RTLD_NOLOAD);
}

/// Xlib ends the process from inside whichever call finds its server gone. This is the one moment to save. (The
/// loss of a Wayland display comes as an ordinary wish to quit.)
void saveWhenDisplayIsLost() {
    using Handler = int (*)(void* display);
    const Handler onLoss = [](void*) -> int {
        if (Loop* running = runStateIfMade<Loop>(); running && !runIsEnding()) {
            logMessage(LogLevel::Error, "The display was lost");
            running->endAtOnce();
        }
        // Leaves without destructors or exit handlers, which might call Xlib again.
        std::_Exit(EXIT_FAILURE);
    };
    // Finds Xlib only if it is already loaded, so nothing is installed where it is not in use.
    if (void* xlib = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD))
        reinterpret_cast<Handler (*)(Handler)>(dlsym(xlib, "XSetIOErrorHandler"))(onLoss);
}

Point sizeBy(void (*ask)(SDL_Window*, int*, int*), SDL_Window* window) {
    int width = 0;
    int height = 0;
    ask(window, &width, &height);
    return {std::max<double>(width, 1), std::max<double>(height, 1)};
}

} // namespace

// The smaller ratio decides: a stage of 800 by 600 in 1920 by 1080 gets scale 1.8, so 1440 by 1080
// at 240, 0. An odd pixel left over goes to the far side. The stage's sides must not be zero.
Rect letterbox(Point stageSize, Point windowSize) {
    const double scale = std::min(windowSize.x / stageSize.x, windowSize.y / stageSize.y);
    const double width = std::max(std::floor(stageSize.x * scale + 0.5), 1.0);
    const double height = std::max(std::floor(stageSize.y * scale + 0.5), 1.0);
    return {std::floor((windowSize.x - width) / 2), std::floor((windowSize.y - height) / 2), width, height};
}

Window::Window() {
    // This priority outranks the environment variable, so a chosen display driver cannot
    // interfere.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (!startVideo())
        fail("Drawing into memory is not possible");
    open("", {1, 1}, SDL_WINDOW_HIDDEN);
}

Window::Window(const char* title, Point stageSize) {
    if (!startVideo())
        fail("There is no display to open a window on");
    if (driverShowsNothing()) {
        // Nothing in SDL has failed here, so fail() needs this text to append.
        SDL_SetError("neither X11 nor Wayland answers");
        fail("There is no display to open a window on");
    }
    // These numbers stand if the display's bounds cannot be had.
    SDL_Rect desktop{0, 0, 1280, 720};
    SDL_GetDisplayBounds(0, &desktop);
    const Rect share = letterbox(stageSize, {desktop.w * SHARE_OF_DESKTOP, desktop.h * SHARE_OF_DESKTOP});
    // Rounding may have left a row too many, which would be a black bar.
    const Rect place = letterbox(stageSize, {share.width, share.height});
    open(title, {place.width, place.height}, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    saveWhenDisplayIsLost();
    // Where the driver can, a late frame is shown at once and does not wait for the display's next one.
    if (SDL_GL_SetSwapInterval(-1) != 0)
        SDL_GL_SetSwapInterval(1);
    _handCursor = SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
}

Window::~Window() {
    close();
}

void Window::open(const char* title, Point size, unsigned flags) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
        SDL_GL_SetAttribute(channel, 8);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0); // a depth buffer costs the software rasteriser its fast path
    _window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                               static_cast<int>(size.y), flags | SDL_WINDOW_OPENGL);
    if (!_window || !(_context = SDL_GL_CreateContext(_window)))
        fail("OpenGL ES 3 is not available");
    // Must follow the context's creation, which loads the driver.
    keepDriverLoaded();
}

void Window::close() {
    // Each part is tested because fail() may call this with only some of them made.
    if (_handCursor)
        SDL_FreeCursor(_handCursor);
    if (_context)
        SDL_GL_DeleteContext(_context);
    if (_window)
        SDL_DestroyWindow(_window);
    SDL_Quit();
}

void Window::fail(const char* what) {
    // The message is put together before close(), whose SDL calls could change the error text.
    const Error error(std::string(what) + ": " + SDL_GetError());
    close();
    throw error;
}

void Window::setIcon(const Bitmap& icon) {
    std::vector<Argb> pixels; // not premultiplied
    for (int y = 0; y < icon.height(); ++y)
        for (int x = 0; x < icon.width(); ++x)
            pixels.push_back(icon.pixel(x, y));
    // The surface borrows the vector's memory, so the vector must outlive it. SDL_SetWindowIcon
    // takes a copy, so both may go afterwards.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), icon.width(), icon.height(), 32,
                                                              icon.width() * 4, SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(_window, surface);
    SDL_FreeSurface(surface);
}

Point Window::size() const {
    return sizeBy(SDL_GetWindowSize, _window);
}

Point Window::pixelSize() const {
    return sizeBy(SDL_GL_GetDrawableSize, _window);
}

bool Window::minimised() const {
    // Hidden counts too, so the window for drawing into memory reports true.
    return SDL_GetWindowFlags(_window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
}

void Window::present() {
    SDL_GL_SwapWindow(_window);
}

void Window::toggleFullScreen() {
    SDL_SetWindowFullscreen(
        _window, SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN_DESKTOP ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::showHandCursor(bool hand) {
    // SDL is called only on a change; without a hand cursor the default one stays.
    if (std::exchange(_hand, hand) != hand)
        SDL_SetCursor(hand && _handCursor ? _handCursor : SDL_GetDefaultCursor());
}

void Window::keepAwake(bool awake) {
    if (std::exchange(_awake, awake) != awake)
        awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

} // namespace eng
