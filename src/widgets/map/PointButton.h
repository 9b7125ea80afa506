#pragma once

#include "core/Prelude.h"
#include "engine/display/Button.h"
#include "widgets/map/PointTextures.h"

#include <string>

namespace game {

class AssetStores;

/// What a level's button is both on a map and in a mine: a picture that tells its kind and whether it is open, the
/// shine of the player's current level, and the sparks of one that has just opened.
class PointButton : public eng::Button, public PointTextures {
public:
    ~PointButton() override;
    void dispose() override;

    // Its picture.
    const std::string& typeLevel() const { return _typeLevel; }
    void updateTextures();
    /// Looks locked until the next refresh: the avatar is still on its way.
    void setOffState();

    // Drawing the eye.
    void removeLevelPulseContainer();
    /// Sparks, for a second; a call within that adds none.
    void blink();

protected:
    /// The registry holds the pictures and the pack "AnimPoint", and stays its screen's.
    explicit PointButton(AssetStores* assets);

    virtual bool looksOpen() const = 0;
    /// One burst of a blink.
    virtual void burst() = 0;

    AssetStores* assets() const;
    Ref<Texture> texture(std::string_view name) const;
    /// Fades it in behind everything else, in place of the one before. None without its art.
    DisplayObject* addShine(Blend blend);

    std::string _typeLevel;

private:
    Weak<AssetStores> _assets;
    Ref<DisplayObject> _shine;
    int _blinkEnd = 0; ///< the timer
};

} // namespace game
