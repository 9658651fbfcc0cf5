/*
 * Runs the clock of an endless level and sends its waves through DeployUnitArea. OnUpdate counts
 * down the opening wait, then alternates between a limit for the wave on the field and a pause
 * before the next. When the pause is over, Invoke sends the wave and Count records it. Each pass
 * through the list raises the rank, from which EnemyStrengthen derives the stats of the enemies.
 */
#include "levels/scene/EndLessUnitSpawnObject.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "levels/hud/ChallengeHud.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"

namespace Dusktide {
namespace {

constexpr const char* FirstWaveInKey = "[EndLessUnitSpawnObject.ec6d7a8f94e6bf2dc15ed10eb1546f0e]";
constexpr const char* MoreInKey = "[EndLessUnitSpawnObject.9846cdc4f135c4e42c3f7335bdcca3fa]";
constexpr const char* NextWaveInKey = "[EndLessUnitSpawnObject.1709fab2f46aadd18d662fe260f3ef43]";

constexpr float Pause = 10, Limit = 90; // seconds
constexpr int WavesBetweenChecks = 10;

} // namespace

void EndLessUnitSpawnObject::OnUpdate() {
    if (!LevelAttempt::Current().IsLevelStart || (CustomBehavior && !CustomBehavior->Entity)) return;
    const float dt = TimeSystem::DeltaTime();
    // Once below zero this wait never runs again. m_CurrentTime starts at 0, so the first wave
    // follows without a further pause.
    if (WaitForGameStartTime >= 0) {
        WaitForGameStartTime -= dt;
        return ShowTime(FirstWaveInKey, WaitForGameStartTime);
    }
    // A cleared field ends the limit at once, and only then does the pause run. A field cleared
    // after 20 s brings the next wave at about 30 s, one that is never cleared at about 100 s.
    if (m_LimitTime > 0) m_LimitTime = LevelAttempt::Current().EnemyCount > 0 ? m_LimitTime - dt : 0;
    if (m_LimitTime > 0) return ShowTime(MoreInKey, m_LimitTime);
    m_CurrentTime -= dt;
    ShowTime(NextWaveInKey, m_CurrentTime);
    if (m_CurrentTime > 0) return;
    m_CurrentTime = Pause;
    m_LimitTime = Limit;
    if (MaxWareCount <= 0) return;
    --MaxWareCount;
    Invoke();
    Count();
}

void EndLessUnitSpawnObject::Invoke() {
    if (UnitCombinationWares.empty()) return;
    // With three waves in the list, the fourth call starts again at the first one, with rank 1.
    if (m_WareIndex == UnitCombinationWares.size()) {
        m_WareIndex = 0;
        ++m_WareRank;
    }
    // Has to come before the growth is built, which reads back the HumanCountAdd that is set here.
    EnemyStrengthen(m_WareRank);
    const WaveGrowth growth{LevelAttempt::Current().GetStatValue(StatType::HumanCountAdd),
                            static_cast<float>(m_WareRank)};
    DeployUnitArea::Execute(Owner().WorldPosition(), {2, 2}, UnitCombinationWares[m_WareIndex++].UnitDeploy,
                            {CustomBehavior.Get(), UnitLogicType}, growth);
}

void EndLessUnitSpawnObject::Count() {
    auto& figures = LevelAttempt::Current().LevelAnalyzeEndLessData;
    ++m_NowWareCount;
    if (CanControlLevel) figures.EndWave = m_NowWareCount;
    auto& comics = UserData::Instance().UserWorld.QvComics.ChallengeLevelDic;
    const auto comic = comics.find(LevelID);
    if (comic == comics.end()) return;
    comic->second.CurrentProgress = m_NowWareCount;
    // Progress is noted at every wave, but a result is offered only at waves 10, 20 and so on, and
    // saved only if it is taken.
    if (m_NowWareCount % WavesBetweenChecks != 0 || !comic->second.TakeResult(m_NowWareCount)) return;
    figures.IsBreakHighestRecord = true;
    PlayerSave::SaveGame(); // it was long, and may not end well
}

void EndLessUnitSpawnObject::ShowTime(const char* label, float seconds) const {
    if (CanControlLevel && ChallengeHud::Current) ChallengeHud::Current->ShowWave(m_NowWareCount, label, seconds);
}

// In steps of five ranks.
void EndLessUnitSpawnObject::EnemyStrengthen(int rank) {
    constexpr int attack[] = {0, 5, 5, 5, 7}, health[] = {0, 0, 5, 5, 7};
    const int five = rank / 5, step = rank % 5;
    auto& stats = LevelAttempt::Current().StatValueDic;
    stats[StatType::HumanAttackStrengthen] = static_cast<float>(7 * five + attack[step]);
    stats[StatType::HumanHpStrengthen] = static_cast<float>(7 * five + health[step]);
    stats[StatType::HumanSpeedStrengthen] = five > 0 || step >= 3 ? 1.0f : 0.0f;
    stats[StatType::HumanCountAdd] = static_cast<float>(rank) * 0.5f * std::pow(3.0f, static_cast<float>(five));
}

} // namespace Dusktide
