/*
 * Keeps the screen's size, the interface's layout size and the quality of the art in one state
 * object and gives static access to it. init() fixes the quality, subscribes to the stage's resize
 * and measures once; from then on each resize of the stage updates width and height. The layout
 * values are not computed here: they hold what the setters were last given. The rotation calls
 * count the dialogs under construction and write to the log.
 */
#include "core/screen/DimensionManager.h"

#include "core/log/Log.h"
#include "core/screen/Device.h"
#include "engine/base/RunState.h"
#include "engine/display/Stage.h"
#include "engine/formats/Numbers.h"

namespace game {
namespace {

struct Dimensions : Dispatcher {
    void measure() {
        width = toInt32(stage().width());
        height = toInt32(stage().height());
        // Sent after both sizes are stored, so a listener that calls W() or H() reads the new
        // ones.
        emit(DimensionManager::RESIZE);
    }

    int width = DimensionManager::SOC_W;
    int height = DimensionManager::SOC_H;
    int layoutWidth = DimensionManager::SOC_W;
    int layoutHeight = DimensionManager::SOC_H;
    double guiScale = 1;
    Rect guiRect{0, 0, DimensionManager::SOC_W, DimensionManager::SOC_H};
    bool hd = false;
    bool fullScreen = false;
    int dialogsUnderConstruction = 0;
};

Dimensions& dimensions() {
    return runState<Dimensions>();
}

} // namespace

void DimensionManager::init() {
    Dimensions& state = dimensions();
    state.hd = Device::type() == "HD";
    // The stage is all the screen that the game has, whatever the size of the window that shows it.
    state.fullScreen = true;
    Log::i("[DimensionManager]::init - Graphic Type:", Device::type());
    stage().on(Stage::RESIZE, &state, &Dimensions::measure);
    // The stage's event tells only of later changes, so the first size is taken here. This also
    // sends RESIZE to whoever subscribed before init().
    state.measure();
}

int DimensionManager::W() {
    return dimensions().width;
}

int DimensionManager::H() {
    return dimensions().height;
}

Point DimensionManager::screenCenter() {
    return {W() * 0.5, H() * 0.5};
}

std::string_view DimensionManager::orientation() {
    return isPortrait() ? PORTRAIT : LANDSCAPE;
}

bool DimensionManager::isPortrait() {
    return W() <= H();
}

bool DimensionManager::fullScreen() {
    return dimensions().fullScreen;
}

int DimensionManager::W_S() {
    return dimensions().layoutWidth;
}

int DimensionManager::H_S() {
    return dimensions().layoutHeight;
}

void DimensionManager::setW_S(int width) {
    dimensions().layoutWidth = width;
}

void DimensionManager::setH_S(int height) {
    dimensions().layoutHeight = height;
}

double DimensionManager::guiScale() {
    return dimensions().guiScale;
}

Rect DimensionManager::guiRect() {
    return dimensions().guiRect;
}

void DimensionManager::setGuiScale(double scale) {
    dimensions().guiScale = scale;
}

void DimensionManager::setGuiRect(const Rect& rect) {
    dimensions().guiRect = rect;
}

bool DimensionManager::HD() {
    return dimensions().hd;
}

int DimensionManager::scaleFactor() {
    return HD() ? 2 : 1;
}

Dispatcher& DimensionManager::dispatcher() {
    return dimensions();
}

void DimensionManager::startDeviceOrientationChecker() {
    // There is nothing to watch: the engine's screen has one orientation, and following is never switched on.
}

void DimensionManager::enableRotation() {
    Log::add("++++++++++++++ enableRotation ++++++++++++++");
}

void DimensionManager::disableRotation() {
    Log::add("-------------- disableRotation --------------");
}

void DimensionManager::disableRotationStack() {
    const int count = ++dimensions().dialogsUnderConstruction;
    Log::add(" stackWaitConstructComplete  disable ==", count);
    // Only the step from 0 to 1 counts as a change; further dialogs just raise the count. Two
    // disables and two enables give 1, 2, 1, 0, with one log mark at each end.
    if (count == 1)
        disableRotation();
}

void DimensionManager::enableRotationStack() {
    int& count = dimensions().dialogsUnderConstruction;
    Log::add("[DimensionManager]::enableRotationStack - stackWaitConstructComplete =", --count);
    if (count > 0)
        return;
    // An enable without a disable before it brings the count to -1. Without this reset the next
    // disable would reach 0 instead of 1 and skip disableRotation().
    count = 0;
    enableRotation();
}

int DimensionManager::stackWaitConstructComplete() {
    return dimensions().dialogsUnderConstruction;
}

} // namespace game
