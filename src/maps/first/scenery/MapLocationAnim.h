#pragma once

#include "engine/base/Object.h"
#include "maps/first/scenery/MapPoints.h"

#include <vector>

namespace game {

class BaseMapAnim;
struct MapScene;

/// The cracks, webs and briars along the levels that are still ahead in the player's location. They lie beneath friends
/// and buttons.
///
/// An anchor's name gives kind, variant and level: "CrackTwo_lvl35", or "Tentacles_2_mine1" for the level of a mine.
class MapLocationAnim : public Object {
public:
    MapLocationAnim(const MapScene& scene, int location);
    ~MapLocationAnim() override;
    void dispose() override;

    /// Clears what belongs to the levels below that one.
    void hideAnimationPart(int level, bool atOnce = false);

protected:
    void made() override;

private:
    enum class Kind { Crack, Web, Tentacles }; ///< in the order in which they are built

    struct Site {
        Kind kind;
        std::string variant;
        int level;
        Point place;
    };

    void addSite(const MapPoints::Anchor& anchor);
    void build(const Site& site);

    const MapScene& _scene;
    std::vector<Site> _sites;
    std::vector<Ref<BaseMapAnim>> _decorations;
};

} // namespace game
