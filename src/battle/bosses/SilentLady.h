#pragma once

#include "battle/bosses/Boss.h"
#include "battle/bosses/Organs.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/units/UnitData.h"

#include <array>

namespace Dusktide {

enum class SilentLadySkill { AreaSilent, AbilityCapture, BarrierProjection, RulingGlow, None };

struct SilentLadySkillData : BossSkillData {
    SilentLadySkillData() { IsCanUse = true; }
    int Weight = 1;           // against the others
    float RestoreDurable = 0; // of the statue
};
REFLECT_DERIVED(SilentLadySkillData, BossSkillData, Weight, RestoreDurable)

// Neither walks nor strikes. Her life is her statue, which heals, and the statue's life are the nodes around her: when
// the weak ones are gone, stronger ones wake. Meanwhile she silences whatever the player commands.
struct SilentLady {
    using Rare = void;
    Float2 NormalAtkCount{6, 9}; // seconds between two skills, from, and up to one more than this
    SilentLadySkillData AreaSilent, AbilityCapture, BarrierProjection, RulingGlow;

    float EnterAtkCount = 0, CurrentAtkCount = 0; // the wait that was drawn, and what has passed of it
    SilentLadySkill Skill = SilentLadySkill::None;
    float SkillTime = 0; // since she began it

    auto Skills() { return std::array{&AreaSilent, &AbilityCapture, &BarrierProjection, &RulingGlow}; }
};
REFLECT(SilentLady, NormalAtkCount, AreaSilent, AbilityCapture, BarrierProjection, RulingGlow)

struct LadyProtectedStatue {
    using Rare = void;
    float StatueDurable = 55, StatueMaxDurable = 100;
    Dusktide::SceneUvType SceneUvType = Dusktide::SceneUvType::Prefect;
    bool IsFirstDurableTwentyFive = true, IsFirstDurableFifteen = true; // still to come
    float Stagnation = 0;                                               // seconds for which it heals quickly

    void Restore(float durable) { StatueDurable = std::min(StatueMaxDurable, StatueDurable + durable); }
};
struct SilentLadyRestoreCoverState { // the end has begun
    using Rare = void;
    float WaitTime;
};

// Buffers of the boss; a SilentSceneAuthoring fills them. Nodes keep the Silent Lady's statue whole. They sleep, and
// nobody can hurt them, until it is their grade's turn.
struct ExistenceNode {
    Entity NodeEntity;
    Dusktide::NodeGrade NodeGrade;
    float ReduceDurable; // of the statue's hundred, when it breaks
};
struct SceneMaterials { // what changes its looks with the statue
    Entity MatEntity;
};
struct CoverData { // the veil over her, until the end
    using Rare = void;
    Entity CoverEntity;
};

// Hurts the player's zombies around it.
struct SilentZone {
    float Reach;
    float RemainTime;
    float Share; // of their hit points, a second
    int Kills;   // so many die at once
    bool Stuns;
    float Warning = 0; // seconds until it begins
};
void SpreadSilence(Entity boss, Float3 at, const SilentZone& zone);

// Now it shoots, can be broken, and counts for the goal of its grade.
void WakeNode(const ExistenceNode& node);

// Keeps an awake node safe and silent for a while. One at a time.
bool CanShieldNode(Entity node);
void ShieldNode(Entity node);

} // namespace Dusktide
