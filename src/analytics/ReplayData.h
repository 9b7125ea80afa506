#pragma once

namespace game {

/// How often each level was started over in this run; the events of a level tell it.
struct ReplayData {
    static void incReplay(int level);
    static int getReplay(int level);
};

} // namespace game
