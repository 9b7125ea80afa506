#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// A stretch of the first world's map: the player's home, or fifteen levels. It is a Sprite that also derives from
/// this, lies where its own position says, and ends by `dispose`.
class IMapLocation {
public:
    /// Dispatched on its sprite once after load(), never inside it, and also when there was nothing to build. The map
    /// counts these.
    static constexpr const char* LOCATION_READY = "locationReady";

    /// 0 for the home.
    virtual int id() const = 0;
    // The size of its art.
    virtual double originalWidth() const = 0;
    virtual double originalHeight() const = 0;
    // What the catalog says of its place.
    virtual int locationX() const = 0;
    virtual int locationY() const = 0;
    /// Its layout, and its record in the catalog; undefined without one.
    virtual Value configLoc() const = 0;
    virtual Value configData() const = 0;

    virtual void load() = 0;
    /// From 0 to 1. At each change it calls the map's updateLocationsProgress().
    virtual double percent() const = 0;
    /// The map puts it on the screen.
    virtual void show() = 0;

protected:
    ~IMapLocation() = default;
};

} // namespace game
