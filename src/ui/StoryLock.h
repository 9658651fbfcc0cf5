#pragma once

#include "engine/core/Signal.h"

namespace Dusktide {

// Keeps the player's hands off for as long as it lives, while the story leads. Usually a local object of the routine
// that leads, so that nothing is left locked however that ends. Where several live, the newest one decides.
//
//     const StoryLock lock;                  // everything
//     const StoryLock lock(StoryLock::Hud);  // the field can still be touched
class StoryLock {
public:
    enum Part : unsigned {
        Hud = 1,       // the main screen
        Touch = 2,     // field and map: no summoning, panning or zooming
        Buildings = 4, // of the home base
        Everything = 7
    };

    explicit StoryLock(unsigned parts = Everything);
    ~StoryLock();
    StoryLock(const StoryLock&) = delete;
    StoryLock& operator=(const StoryLock&) = delete;

    void Set(Part part, bool isLocked);
    static bool Holds(Part part);

    static inline Engine::Signal<> OnChanged;

private:
    unsigned m_Parts;
};

} // namespace Dusktide
