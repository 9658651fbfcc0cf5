#pragma once

#include "battle/ai/Action.h"
#include "battle/map/NativeGrid.h"
#include "battle/map/QuadrantData.h"
#include "engine/ecs/System.h"

#include <limits>

namespace Dusktide {

// The best enemy that a search has come across.
struct FindTargetDataStruct {
    Entity CloserEntity;
    float ClosetDistance = std::numeric_limits<float>::max(); // squared where the nearest is searched for
    Float3 CloserEntityPos;
    bool CloserUpdateTargetPos = true;
    float AtkScore = 0;
    bool IsReachable = false; // asked for weighted targets only
};

// Scores what each unit could do next: whom it would attack, and how much it wants to.
class EvaluateSystem final : public System {
public:
    // Different sides fight, but nobody fights what is neutral.
    static bool IsAgainst(int aTeamId, int bTeamId);
    // For those who pick their victims: an enemy, not his door, who lives and can be hurt. A blast asks IsAgainst
    // alone.
    static bool CanHit(int teamId, Entity other);
    static float GetTargetFinalScore(float distance, float weight);

    // Each looks through one coarse cell and improves the result, so cells can be searched one after the other.
    static void FindTargetForWeight(int hashMapKey, Float3 selfPos, int teamId, FindTargetDataStruct& best);
    static void FindTarget(int hashMapKey, Float3 selfPos, int teamId, FindTargetDataStruct& best); // that it can see

private:
    void OnUpdate() override;
    void EvaluateHumans();
    void EvaluateZombies();

    int m_Frame = 0;
};

} // namespace Dusktide
