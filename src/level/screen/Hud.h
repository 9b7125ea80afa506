#pragma once

#include "core/Prelude.h"
#include "core/util/Printable.h"

#include <string>

namespace game {

/// What the HUD of a level shows. An ordinary level stays in the first mode, without the domino panel.
enum HudMode { MODE_DOMINO, MODE_BOSS, MODE_BOSS_BONUS, MODE_WINNER_BONUS };

/// The paths of the level screen's panels.
namespace Hud {

inline const std::string TOP = "ElementsGame.ProgressElements";
inline const std::string BAR = TOP + ".ProgressBar";
inline const std::string GOALS = TOP + ".PanelIngred";
inline const std::string DOMINO = TOP + ".PanelDomino";
inline const std::string LIMIT = TOP + ".PanelTimeMoves";
inline const std::string BOSS = "ElementsGame.PanelBoss";
inline const std::string TRAY = "ElementsGame.Elements";
inline const std::string APPLY = "ElementsGame.PanelApplyBooster";
inline const std::string SETTINGS = "ElementsSettings";

} // namespace Hud
} // namespace game
