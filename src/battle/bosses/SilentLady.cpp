#include "battle/bosses/SilentLady.h"

#include "battle/ai/EvaluateSystem.h"
#include "battle/bosses/Boss.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/CreateEffect.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

enum class SilentLadySkill { AreaSilent, AbilityCapture, BarrierProjection, RulingGlow, None };

struct SilentLadySkillData {
    int Weight = 1; // against the others
    float ColdDown = 10;
    float RestoreDurable = 0; // of the statue

    float CurrentWaitTime = 0;
    bool IsCanUse = true, IsUsingState = false;

    void AddWaitTime(float seconds) {
        CurrentWaitTime += seconds;
        if (CurrentWaitTime < ColdDown) return;
        CurrentWaitTime = 0;
        IsCanUse = true;
    }
};
REFLECT(SilentLadySkillData, Weight, ColdDown, RestoreDurable)

// Neither walks nor strikes. Her life is her statue, which heals, and the statue's life are the nodes around her: when
// the weak ones are gone, stronger ones wake. Meanwhile she silences whatever the player commands.
struct SilentLady {
    using Rare = void;
    Float2 NormalAtkCount{6, 9}; // seconds between two skills, from, to
    SilentLadySkillData AreaSilent, AbilityCapture, BarrierProjection, RulingGlow;

    float EnterAtkCount = 0, CurrentAtkCount = 0; // the wait that was drawn, and what has passed of it
    SilentLadySkill Skill = SilentLadySkill::None;
    float SkillTime = 0; // since she began it

    auto Skills() { return std::array{&AreaSilent, &AbilityCapture, &BarrierProjection, &RulingGlow}; }
};
REFLECT(SilentLady, NormalAtkCount, AreaSilent, AbilityCapture, BarrierProjection, RulingGlow)

struct SilentLadyLogicVariable : UnitLogicVariable<SilentLady> {};
REFLECT_DERIVED(SilentLadyLogicVariable, UnitLogicVariableBase, Value)

namespace {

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
struct ThunderBulletMove {
    Entity BossEntity;
};
struct BarrierProjectionData {
    Entity NodeEntity;
};
struct SilentNodeBursts { // in so many seconds
    using Rare = void;
    Entity Lady;
    float Seconds;
};
struct CapturedByLady { // and will die in so many seconds
    using Rare = void;
    Entity Lady;
    float Seconds;
};
struct RulingBeam {
    Entity Lady;
};
struct SilentZone { // hurts the player's zombies around it
    float Reach;
    float RemainTime;
    float Share; // of their hit points, a second
    int Kills;   // so many die at once
    bool Stuns;
    float Warning = 0; // seconds until it begins
};

constexpr Float3 SilenceAt{0, 2, 0}, StagnationAt{0, -1, 0}; // from her
constexpr float SilentWarning = 1;
constexpr float SilenceReach = 10, StagnationReach = 13, GlowReach = 20, BurstReach = 3;
constexpr float GlowStands = 2, GlowSweeps = 0.5f; // seconds

float Maximum() { return static_cast<float>(Constant::MaxDamage); }

void Shatter(Entity boss, Entity node) {
    const Translation* at = TryGet<Translation>(node);
    if (at) Commands().Append(node, DamageEvent{.Attacker = boss, .AttackerPos = at->Value, .Damage = Maximum()});
}

void LetBurst(Entity lady, Entity node) {
    const LocalToWorld* place = TryGet<LocalToWorld>(node);
    if (!place) return;
    MarkDanger(place->Value.Position(), BurstReach, SilentWarning);
    Commands().Add(node, SilentNodeBursts{lady, SilentWarning});
}

void SpreadSilence(Entity boss, TeamId team, Float3 at, const SilentZone& zone) {
    Commands().Create(Translation{at}, LocalToWorld{}, team, zone, BelongsToBoss{boss});
}

// To the lower left at first; then it sweeps to the lower right.
Float2 WayOfGlow(float skillTime) {
    const float swept = std::clamp((skillTime - SilentWarning - GlowStands) / GlowSweeps, 0.0f, 1.0f);
    return NormalizeSafe(Float2{2 * swept - 1, -1});
}

void ScatterStars(Float3 around, Random& random) {
    constexpr int stars = 20;
    for (int i = 0; i < stars; ++i) {
        const float far = 0.6f * static_cast<float>(i), x = random.Float(-far, far), y = random.Float(-far, far);
        const int look =
            static_cast<int>(SpriteSheetParticleValue::ProhibitionLady_energyCoagulation_star1) + random.Int(0, 4);
        SpriteSheetParticleSystem::CreateParticle({.Id = static_cast<SpriteSheetParticleValue>(look),
                                                   .Position = {around.X + x, around.Y + y, -1},
                                                   .UseCustomLifeTime = true,
                                                   .LifeTime = 3});
    }
}

struct NodeJoinsGoal {
    Entity Node;
    Dusktide::NodeGrade Grade;

    static std::string GetGoalId(NodeGrade grade) {
        if (grade == NodeGrade::S) return "3808dfa4-b944-4955-8b66-af79894609ef";
        if (grade == NodeGrade::A) return "7ad8359d-a775-4f14-8a9e-d1c90feb872d";
        return "38462e85-16dd-45a1-b0d3-0a443b4ed909";
    }
    void Action() const { JoinsGoal.Raise(GetGoalId(Grade), Node); }
};

} // namespace

class SilentLadyUnitSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid) return;
        CountBrokenNodes();
        if (dt <= 0) return;
        Enter();
        if (AreBossesTalking()) return;
        ChangePhase();
        BurstNodes(dt);
        ChooseSkill(dt);
        UseSkill(dt);
        Take(dt);
        TurnBeams();
        FlyBarriers(dt);
        Silence(dt);
        LoseNodes();
        End(dt);
    }

    void CountBrokenNodes();
    void Enter();
    void ChangePhase();
    void StagnateEnergy(Entity lady, LadyProtectedStatue& statue, Float3 at, TeamId team, Random& random);
    void BurstNodes(float dt);
    void ChooseSkill(float dt);
    static SilentLadySkill Pick(SilentLady& lady, Random& random);
    void Begin(Entity lady, SilentLady& data, LadyProtectedStatue& statue, SilentLadySkill skill, Float3 at,
               TeamId team);
    void UseSkill(float dt);
    static void MarkFarthest(Entity lady, Float3 at, TeamId team);
    void Take(float dt);
    static void ProjectBarrier(Entity lady, const Buffer<ExistenceNode>& nodes, Float3 at, TeamId team, Random& random);
    static void Glow(Entity lady, Float3 at, float seconds, float dt);
    void TurnBeams();
    void FlyBarriers(float dt);
    void Silence(float dt);
    void LoseNodes();
    void End(float dt);

    void Wake(const ExistenceNode& node) {
        if (!Exists(node.NodeEntity)) return;
        WakeNode(node);
        m_Goals.Add({node.NodeEntity, node.NodeGrade});
    }

    EcsEvent<BossRoarsEvent> m_Roars;
    EcsEvent<SealControls> m_Seals;
    EcsEvent<NodeJoinsGoal> m_Goals;
    EcsEvent<CreateEffect> m_Effects;
};

// They are seen for exactly one frame after they broke.
void SilentLadyUnitSystem::CountBrokenNodes() {
    ForEach(With<DestroyTag>, [](Entity entity, const ExistenceNodeTag& node) {
        Commands().Append(node.ParentEntity, ReduceSilentStatueDurable{node.ReduceDurable});
        Commands().Remove<ExistenceNodeTag>(entity);
    });
}

void SilentLadyUnitSystem::Enter() {
    ForEach(Without<LadyProtectedStatue, Dead>,
            [this](Entity lady, SilentLady& data, HPData& hp, const Buffer<ExistenceNode>& nodes, Random& random) {
                constexpr float turnsAt = 0.5f;
                data.EnterAtkCount = random.Float(data.NormalAtkCount.X, data.NormalAtkCount.Y);
                hp.Hp.CurrentValue = 0.8f * hp.Hp.OriginalValue;
                Commands().Add(lady, LadyProtectedStatue{});
                Commands().Add(lady, Buffer<ReduceSilentStatueDurable>());
                Commands().Add(lady, BossTurn{turnsAt});
                Commands().Add(lady, Hero{});
                Commands().Add(lady, Dizziness{-1, lady});
                Commands().Add(lady, AntiFlying{lady});
                const LevelAttempt& attempt = LevelAttempt::Current();
                for (const ExistenceNode& node : nodes) {
                    Commands().Add(node.NodeEntity, ExistenceNodeTag{lady, node.ReduceDurable});
                    Commands().Add(node.NodeEntity, AntiFlying{lady});
                    if (const HPData* own = TryGet<HPData>(node.NodeEntity))
                        Commands().Add(node.NodeEntity, HPData{Value(own->Hp.OriginalValue * attempt.TurnEnemyHpUp *
                                                                     attempt.TurnLevelChapterAddition)});
                    if (node.NodeGrade == NodeGrade::B || node.NodeGrade == NodeGrade::C) Wake(node);
                }
                m_Roars.Add({});
            });
}

void SilentLadyUnitSystem::ChangePhase() {
    ForEach(With<SilentLady>, Without<Dead, SilentLadyRestoreCoverState>,
            [this](Entity lady, LadyProtectedStatue& statue, BossTurn& turn, const Buffer<ExistenceNode>& nodes,
                   const Buffer<SceneMaterials>& materials, const CoverData& cover, const Translation& at,
                   const TeamId& team, Random& random) {
                const float durable = statue.StatueDurable;
                const auto isLeft = [&](auto isOfGrade) {
                    return std::any_of(nodes.begin(), nodes.end(), [&](const ExistenceNode& node) {
                        return isOfGrade(node.NodeGrade) && Exists(node.NodeEntity);
                    });
                };
                const bool areWeakLeft = isLeft([](NodeGrade grade) { return grade >= NodeGrade::B; });
                const bool areStrongLeft = isLeft([](NodeGrade grade) { return grade == NodeGrade::A; });
                const bool areStrongestLeft = isLeft([](NodeGrade grade) { return grade == NodeGrade::S; });

                const SceneUvType look = durable > 44   ? SceneUvType::Prefect
                                         : durable > 25 ? SceneUvType::Unstable
                                                        : SceneUvType::Critical;
                if (look != statue.SceneUvType)
                    for (const SceneMaterials& material : materials)
                        Commands().Add(material.MatEntity, ChangeUv{look, 0.5f});
                statue.SceneUvType = look;

                if (statue.IsFirstDurableTwentyFive && (durable <= 25 || !areWeakLeft)) {
                    turn.HasBegun = true;
                    StagnateEnergy(lady, statue, at.Value, team, random);
                    for (const ExistenceNode& node : nodes)
                        if (node.NodeGrade == NodeGrade::A)
                            Wake(node);
                        else if (node.NodeGrade != NodeGrade::S)
                            Shatter(lady, node.NodeEntity);
                }
                if (statue.IsFirstDurableFifteen && (durable <= 15 || !areStrongLeft)) {
                    statue.IsFirstDurableFifteen = false;
                    statue.StatueMaxDurable = 12;
                    for (const ExistenceNode& node : nodes)
                        if (node.NodeGrade == NodeGrade::S)
                            Wake(node);
                        else if (node.NodeGrade == NodeGrade::A)
                            LetBurst(lady, node.NodeEntity);
                }
                if (durable > 0 && areStrongestLeft) return;
                constexpr float untilTheThunder = 7;
                Commands().Add(lady, SilentLadyRestoreCoverState{untilTheThunder});
                Commands().Remove<BossIntent>(lady);
                DestroyCommands().Destroy(cover.CoverEntity);
            });
}

// The player's energy stops, and so do slots and skills.
void SilentLadyUnitSystem::StagnateEnergy(Entity lady, LadyProtectedStatue& statue, Float3 at, TeamId team,
                                          Random& random) {
    constexpr float seconds = 3;
    statue.IsFirstDurableTwentyFive = false;
    statue.StatueMaxDurable = 48;
    statue.Stagnation = seconds;
    m_Roars.Add({.Turns = true});
    m_Seals.Add({.Slots = 6, .Skills = 2, .Seconds = seconds, .StopsEnergy = true});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_energyStagnation,
                                               .Position = {0, 0, -1},
                                               .Parent = lady,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    ScatterStars(at + StagnationAt, random);
    MarkDanger(at + StagnationAt, StagnationReach, SilentWarning + seconds);
    SpreadSilence(lady, team, at + StagnationAt, {StagnationReach, seconds, 0.25f, 0, true, SilentWarning});
}

// They take along a part of whoever still stands around them.
void SilentLadyUnitSystem::BurstNodes(float dt) {
    ForEach([dt](Entity node, SilentNodeBursts& burst, const LocalToWorld& place) {
        constexpr float share = 0.25f;
        if ((burst.Seconds -= dt) > 0) return;
        Commands().Remove<SilentNodeBursts>(node);
        QuadrantSystem::VisitNear(place.Value.Position(), BurstReach, [&](const QuadrantData& near) {
            const HPData* hp = TryGet<HPData>(near.Entity);
            if (hp && near.TeamId == Constant::PlayerZombieTeamId)
                Commands().Append(
                    near.Entity,
                    DamageEvent{.Attacker = node, .AttackerPos = near.Pos, .Damage = share * hp->Hp.OriginalValue});
        });
        Shatter(burst.Lady, node);
    });
}

void SilentLadyUnitSystem::ChooseSkill(float dt) {
    ForEach(Without<Dead, SilentLadyRestoreCoverState>,
            [dt, this](Entity lady, SilentLady& data, LadyProtectedStatue& statue, const Translation& at,
                       const TeamId& team, Random& random) {
                constexpr float quickly = 10, whenNoneIsReady = 10;
                statue.Restore(dt);
                if (statue.Stagnation > 0) statue.StatueDurable += quickly * dt; // beyond its limit, for the moment
                statue.Stagnation -= dt;
                for (SilentLadySkillData* skill : data.Skills())
                    if (!skill->IsCanUse && !skill->IsUsingState) skill->AddWaitTime(dt);
                data.CurrentAtkCount += dt;
                if (data.CurrentAtkCount < data.EnterAtkCount) return;
                data.CurrentAtkCount = 0;
                data.EnterAtkCount = random.Float(data.NormalAtkCount.X, data.NormalAtkCount.Y);
                const SilentLadySkill skill = Pick(data, random);
                if (skill != SilentLadySkill::None) return Begin(lady, data, statue, skill, at.Value, team);
                for (SilentLadySkillData* waiting : data.Skills()) waiting->AddWaitTime(whenNoneIsReady);
            });
}

// By weight; if that one isn't ready, the first that is.
SilentLadySkill SilentLadyUnitSystem::Pick(SilentLady& lady, Random& random) {
    const auto skills = lady.Skills();
    if (lady.Skill != SilentLadySkill::None) return SilentLadySkill::None;
    int weights = 0;
    for (const SilentLadySkillData* skill : skills) weights += skill->Weight;
    if (weights <= 0) return SilentLadySkill::None;
    int draw = random.Int(0, weights);
    size_t picked = 0;
    while ((draw -= skills[picked]->Weight) >= 0) ++picked;
    if (!skills[picked]->IsCanUse)
        for (picked = 0; picked < skills.size() && !skills[picked]->IsCanUse;) ++picked;
    return static_cast<SilentLadySkill>(picked);
}

void SilentLadyUnitSystem::Begin(Entity lady, SilentLady& data, LadyProtectedStatue& statue, SilentLadySkill skill,
                                 Float3 at, TeamId team) {
    constexpr const char* intents[]{"[Boss.Silence]", "[Boss.Capture]", "[Boss.Barrier]", "[Boss.Glow]"};
    SilentLadySkillData& record = *data.Skills()[static_cast<size_t>(skill)];
    record.IsCanUse = false;
    record.IsUsingState = true;
    statue.Restore(record.RestoreDurable);
    data.Skill = skill;
    data.SkillTime = 0;
    Commands().Add(lady, BossIntent{intents[static_cast<size_t>(skill)]});
    if (skill == SilentLadySkill::AreaSilent) MarkDanger(at + SilenceAt, SilenceReach, SilentWarning);
    if (skill == SilentLadySkill::AbilityCapture) MarkFarthest(lady, at, team);
    if (skill != SilentLadySkill::RulingGlow) return;
    constexpr float seconds = SilentWarning + GlowStands + GlowSweeps, drawnReach = 290 / 64.0f;
    m_Effects.Add({at, 2, seconds});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_rulingGlow,
                                               .Parent = lady,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    const Entity range = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::GlowRange,
                                                                    .Position = at + Float3{0, -GlowReach, 1},
                                                                    .Scale = Float3{1, 1, 1} * (GlowReach / drawnReach),
                                                                    .UseCustomLifeTime = true,
                                                                    .LifeTime = seconds});
    Commands().Add(range, BelongsToBoss{lady});
}

void SilentLadyUnitSystem::UseSkill(float dt) {
    ForEach(Without<Dead, SilentLadyRestoreCoverState>,
            [dt, this](Entity lady, SilentLady& data, const Buffer<ExistenceNode>& nodes, const Translation& at,
                       const TeamId& team, Random& random) {
                using enum SilentLadySkill;
                constexpr float glowSeconds = SilentWarning + GlowStands + GlowSweeps;
                if (data.Skill == None) return;
                data.SkillTime += dt;
                if (data.Skill == RulingGlow) Glow(lady, at.Value, data.SkillTime, dt);
                if (data.SkillTime < (data.Skill == RulingGlow ? glowSeconds : SilentWarning)) return;
                if (data.Skill == AreaSilent) {
                    m_Seals.Add({.Slots = 2, .Seconds = 5});
                    m_Effects.Add({at.Value + SilenceAt, 1, 3});
                    SpreadSilence(lady, team, at.Value + SilenceAt, {SilenceReach, 3, 0.1f, 5, false});
                }
                if (data.Skill == AbilityCapture) m_Seals.Add({.Skills = 1, .Seconds = 7});
                if (data.Skill == BarrierProjection) ProjectBarrier(lady, nodes, at.Value, team, random);
                data.Skills()[static_cast<size_t>(data.Skill)]->IsUsingState = false;
                data.Skill = None;
                Commands().Remove<BossIntent>(lady);
            });
}

// Those farthest from her feel safest.
void SilentLadyUnitSystem::MarkFarthest(Entity lady, Float3 at, TeamId team) {
    constexpr int reach = 16;
    int left = 7;
    const int key = QuadrantSystem::GetStandardPosHashMapKey(at);
    for (int ring = reach; ring > 0 && left > 0; --ring)
        QuadrantSystem::VisitRing(QuadrantSystem::EntityNativeMultiHashMap, key, ring, [&](const QuadrantData& near) {
            if (Distance(near.Pos.Xy(), at.Xy()) >= static_cast<float>(ring)) return true;
            if (!EvaluateSystem::IsAgainst(team.Value, near.TeamId)) return true;
            Commands().Add(near.Entity, CapturedByLady{lady, SilentWarning});
            MarkVictim(near.Entity, lady, SilentWarning);
            return --left > 0;
        });
}

void SilentLadyUnitSystem::Take(float dt) {
    ForEach(Without<Dead>, [dt](Entity victim, CapturedByLady& captured, const Translation& at) {
        if ((captured.Seconds -= dt) > 0) return;
        Commands().Remove<CapturedByLady>(victim);
        if (!Exists(captured.Lady) || Has<Dead>(captured.Lady)) return;
        Commands().Append(victim, DamageEvent{.Attacker = captured.Lady, .AttackerPos = at.Value, .Damage = Maximum()});
    });
}

// It flies to one of the nodes, throws aside whoever is in its way, and closes around it.
void SilentLadyUnitSystem::ProjectBarrier(Entity lady, const Buffer<ExistenceNode>& nodes, Float3 at, TeamId team,
                                          Random& random) {
    Entity chosen;
    for (const ExistenceNode& node : nodes) {
        if (!CanShieldNode(node.NodeEntity)) continue;
        chosen = node.NodeEntity;
        if (random.Coin()) break;
    }
    if (!chosen) return;
    const Entity barrier = SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::ProhibitionLady_barrierProjection, .Position = at, .UseCustomLifeTime = true});
    Commands().Add(barrier, BarrierProjectionData{chosen});
    Commands().Add(barrier, team);
    Commands().Add(barrier, SpeedData(15, at));
    Commands().Add(barrier, VehicleData{});
    Commands().Add(barrier, ColliderData{{0, 0.5f}, {2, 1}});
    Commands().Add(barrier, BelongsToBoss{lady});
}

// It burns where it stands. When it sweeps it kills the first whom it meets.
void SilentLadyUnitSystem::Glow(Entity lady, Float3 at, float seconds, float dt) {
    constexpr float drawnLength = 5, quickly = 1 / 30.0f;
    const float burns = seconds - SilentWarning;
    if (burns <= 0) return;
    const Float2 way = WayOfGlow(seconds);
    if (burns <= dt) {
        const Entity beam = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::GlowBeam,
                                                                       .Position = at + Float3{0, 0, -10},
                                                                       .Scale = {1, GlowReach / drawnLength, 1},
                                                                       .UseCustomLifeTime = true,
                                                                       .LifeTime = GlowStands + GlowSweeps});
        Commands().Add(beam, RulingBeam{lady});
        Commands().Add(beam, BelongsToBoss{lady});
        Commands().Add(beam, Rotation{Quaternion::RotateZ(std::atan2(-way.X, way.Y))});
    }
    const bool sweeps = burns > GlowStands;
    const float blow = SecondsOfBlow(burns, dt, sweeps ? quickly : 0.25f);
    bool hasMet = blow <= 0;
    for (float far = 1; far <= GlowReach && !hasMet; ++far)
        for (const QuadrantData& near :
             QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetStandardPosHashMapKey(at.Xy() + way * far)]) {
            if (near.TeamId != Constant::PlayerZombieTeamId) continue;
            Commands().Append(
                near.Entity,
                DamageEvent{.Attacker = lady, .AttackerPos = at, .Damage = sweeps ? Maximum() : 50 * blow});
            hasMet |= sweeps;
        }
}

void SilentLadyUnitSystem::TurnBeams() {
    ForEach([](const RulingBeam& beam, Rotation& rotation) {
        const auto* lady = TryGet<SilentLady>(beam.Lady);
        if (!lady || lady->Skill != SilentLadySkill::RulingGlow) return;
        const Float2 way = WayOfGlow(lady->SkillTime);
        rotation.Value = Quaternion::RotateZ(std::atan2(-way.X, way.Y));
    });
}

void SilentLadyUnitSystem::FlyBarriers(float dt) {
    ForEach([dt](Entity barrier, const BarrierProjectionData& data, const SpeedData& speed, Translation& at) {
        const LocalToWorld* node = TryGet<LocalToWorld>(data.NodeEntity);
        if (!node) return DestroyCommands().Destroy(barrier);
        if (!FlyTo(at.Value, node->Value.Position(), speed.Value() * dt)) return;
        if (CanShieldNode(data.NodeEntity)) ShieldNode(data.NodeEntity);
        DestroyCommands().Destroy(barrier);
    });
}

void SilentLadyUnitSystem::Silence(float dt) {
    ForEach([dt](Entity entity, SilentZone& zone, const Translation& at) {
        constexpr FixValue slower{0.25f, 0};
        if ((zone.Warning -= dt) > 0) return;
        zone.RemainTime -= dt;
        if (zone.RemainTime <= 0) return DestroyCommands().Destroy(entity);
        const float seconds = SecondsOfBlow(zone.RemainTime, dt);
        if (seconds <= 0) return;
        QuadrantSystem::VisitNear(at.Value, zone.Reach, [&](const QuadrantData& near) {
            const HPData* hp = TryGet<HPData>(near.Entity);
            if (!hp || near.TeamId != Constant::PlayerZombieTeamId) return;
            const bool kills = zone.Kills > 0;
            if (kills) --zone.Kills;
            const float damage = kills ? Maximum() : seconds * zone.Share * hp->Hp.OriginalValue;
            Commands().Append(near.Entity, DamageEvent{.Attacker = entity, .AttackerPos = near.Pos, .Damage = damage});
            if (zone.Stuns && !Has<Dizziness>(near.Entity)) Stun(near.Entity, entity, 3);
            if (!zone.Stuns && !kills && !Has<SlowDown>(near.Entity))
                Commands().Add(near.Entity, SlowDown{entity, 5, slower});
        });
    });
}

// Only these change her hit points.
void SilentLadyUnitSystem::LoseNodes() {
    ForEach(With<SilentLady>, Without<Dead, SilentLadyRestoreCoverState>,
            [](LadyProtectedStatue& statue, Buffer<ReduceSilentStatueDurable>& lost, HPData& hp) {
                if (lost.Empty()) return;
                constexpr float untilTheEnd = 0.02f;
                float lostShare = 0;
                for (const ReduceSilentStatueDurable& node : lost) lostShare += node.ReduceDurable / 100;
                statue.StatueDurable -= 100 * lostShare;
                lost.Clear();
                const float left =
                    std::min(hp.Hp.CurrentValue / hp.Hp.OriginalValue - lostShare, // however it has healed
                             statue.StatueDurable / 100 + 0.25f);
                hp.Hp.CurrentValue = hp.Hp.OriginalValue * std::max(left, untilTheEnd);
            });
}

void SilentLadyUnitSystem::End(float dt) {
    ForEach(Without<Dead>, [dt](Entity lady, SilentLadyRestoreCoverState& end, const Translation& at) {
        const bool isFirst = end.WaitTime > 0;
        end.WaitTime -= dt;
        if (!isFirst || end.WaitTime > 0) return;
        const Entity bullet =
            SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Weapon_thunderBullet,
                                                       .Position = at.Value + StagnationAt,
                                                       .UseCustomLifeTime = true});
        Commands().Add(bullet, ThunderBulletMove{lady});
        Commands().Remove<LockHp>(lady);
    });
    ForEach([dt](Entity entity, const ThunderBulletMove& bullet, Translation& at) {
        constexpr float speed = 3;
        const Translation* lady = TryGet<Translation>(bullet.BossEntity);
        if (lady && !FlyTo(at.Value, lady->Value, speed * dt)) return;
        Commands().Append(bullet.BossEntity,
                          DamageEvent{.Attacker = entity, .AttackerPos = at.Value, .Damage = Maximum()});
        DestroyCommands().Destroy(entity);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::SilentLadyUnitSystem)
