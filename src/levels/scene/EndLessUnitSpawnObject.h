#pragma once

#include "levels/scene/Spawners.h"

namespace Dusktide {

// Sends wave after wave into a level that nobody wins. The next one comes when the field is clear, or when the last has
// taken too long. Each time its list begins anew, they are more and stronger.
class EndLessUnitSpawnObject final : public Component {
public:
    std::vector<UnitCombinationWare> UnitCombinationWares;
    float WaitForGameStartTime = 5; // seconds
    int MaxWareCount = 1000;
    Ref<Dusktide::CustomBehavior> CustomBehavior;
    Dusktide::UnitLogicType UnitLogicType = Dusktide::UnitLogicType::None;
    int LevelID = 0;             // of the comic whose best result it raises
    bool CanControlLevel = true; // its waves are those on the screen and in the result

    void Invoke(); // sends one now
    static void EnemyStrengthen(int rank);

protected:
    void OnUpdate() override;

private:
    void Count();
    void ShowTime(const char* label, float seconds) const;

    float m_CurrentTime = 0; // until the next wave
    float m_LimitTime = 0;   // for the one on the field
    int m_NowWareCount = 0;
    size_t m_WareIndex = 0;
    int m_WareRank = 0;
};
REFLECT_DERIVED(EndLessUnitSpawnObject, Component, UnitCombinationWares, WaitForGameStartTime, MaxWareCount,
                CustomBehavior, UnitLogicType, LevelID, CanControlLevel)

} // namespace Dusktide
