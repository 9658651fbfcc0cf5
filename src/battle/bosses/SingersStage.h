#pragma once

#include "battle/bosses/Boss.h"
#include "battle/map/QuadrantSystem.h"

namespace Dusktide {

// What the Female Singer has around her. Scenes give it to her with a HeroHelpAuthoring.
struct MusicStage {
    using Rare = void;
    Entity Stage;
};
struct StageHelps { // on her while loudspeakers and cannons join in
    using Rare = void;
    float Seconds; // in all
};

// A piece of a beam of sound. Its picture points up.
void DrawBeam(Float3 at, Float3 way, Float3 scale);

// Whoever is in the cells below a beam; twice, where two of its points share a cell.
template <class Visit> void VisitBeam(Float2 from, Float2 way, float length, const Visit& visit) {
    for (float at = 1; at < length + 1; ++at)
        for (const QuadrantData& near :
             QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetStandardPosHashMapKey(from + way * at)])
            visit(near);
}

} // namespace Dusktide
