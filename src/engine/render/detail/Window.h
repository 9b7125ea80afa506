#pragma once

#include "engine/base/Geometry.h"

#include <utility>

struct SDL_Cursor;
struct SDL_Window;

namespace eng {

class Bitmap;

/// The largest upright place of the stage's shape in the middle of a window, in whole pixels.
Rect letterbox(Point stageSize, Point windowSize);

/// A window with an OpenGL ES context, which is current for as long as the window lives. The constructors throw when
/// there is no display or no graphics driver.
class Window {
public:
    /// One that needs no display and is never shown: only its context is wanted.
    Window();
    /// Nine tenths as high as the desktop, of the stage's shape.
    Window(const char* title, Point stageSize);
    Window(const Window&) = delete;
    ~Window();

    /// In the units of pointer positions, and in pixels; they differ on a dense display.
    Point size() const;
    Point pixelSize() const;
    bool minimised() const;

    /// The desktop may have spoilt what was shown last.
    void noteDamage() { _damaged = true; }
    bool takeDamage() { return std::exchange(_damaged, false); }

    /// Shows what was drawn, in step with the display.
    void present();
    void toggleFullScreen();
    void setIcon(const Bitmap& icon);
    void showHandCursor(bool hand);
    void keepAwake(bool awake);

private:
    void open(const char* title, Point size, unsigned flags);
    void close();
    [[noreturn]] void fail(const char* what);

    SDL_Window* _window = nullptr;
    void* _context = nullptr;
    SDL_Cursor* _handCursor = nullptr;
    bool _damaged = true;
    bool _hand = false;
    bool _awake = false;
};

} // namespace eng
