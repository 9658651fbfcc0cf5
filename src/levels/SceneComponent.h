#pragma once

#include <string>
#include <vector>

namespace Dusktide {

// What depends on the place and the chapter that the player is in.
class SceneComponent {
public:
    static inline std::vector<std::string> ShowBattleSceneAdList; // offers of battles that have been taken

    static void OnEnterMap();                // the player sees it now, and may come into the next chapter
    static bool GetCurrentChapterIsFinish(); // all its main stories have been told
};

} // namespace Dusktide
