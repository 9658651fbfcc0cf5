#pragma once

namespace Dusktide {

// What depends on the place and the chapter that the player is in.
class SceneComponent {
public:
    static void OnEnterMap();                // the player sees it now, and may come into the next chapter
    static bool GetCurrentChapterIsFinish(); // all its main stories have been told
    static bool AreOffersOpen();             // films are offered; before that the player has enough to learn
};

} // namespace Dusktide
