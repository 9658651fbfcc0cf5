#include "battle/bosses/SilentLady.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

struct SilentLadyLogicVariable : UnitLogicVariable<SilentLady> {};
REFLECT_DERIVED(SilentLadyLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct ThunderBulletMove {
    Entity BossEntity;
};
struct SilentNodeBursts { // in so many seconds
    using Rare = void;
    Entity Lady;
    float Seconds;
};

constexpr Float3 StagnationAt{0, -1, 0}; // from her
constexpr float StagnationReach = 13, BurstReach = 3;
constexpr const char* LadyFalls = "SilentLadyFalls"; // the counter by which her level stops its clock

float Maximum() { return static_cast<float>(Constant::MaxDamage); }

void Shatter(Entity boss, Entity node) {
    const Translation* at = TryGet<Translation>(node);
    if (!at) return;
    Commands().Remove<LockHp>(node); // it may be behind a barrier
    Commands().Append(node, DamageEvent{.Attacker = boss, .AttackerPos = at->Value, .Damage = Maximum()});
}

void LetBurst(Entity lady, Entity node) {
    const LocalToWorld* place = TryGet<LocalToWorld>(node);
    if (!place) return;
    MarkDanger(lady, place->Value.Position(), BurstReach, BossWarning);
    Commands().Add(node, SilentNodeBursts{lady, BossWarning});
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

// Before the night can end: nobody loses while she falls.
float SecondsUntilThunder() {
    constexpr float usual = 7, soonest = 0.1f, flight = 1;
    const LevelAttempt& attempt = LevelAttempt::Current();
    if (!attempt.Level || !attempt.Level->CopperStage) return usual;
    const float left = attempt.Level->CopperStage->Time - attempt.LevelAnalyzeData.LevelTime;
    return std::clamp(left - flight, soonest, usual);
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
        HealStatue(dt);
        LoseNodes();
        End(dt);
    }

    void CountBrokenNodes();
    void Enter();
    void ChangePhase();
    void StagnateEnergy(Entity lady, LadyProtectedStatue& statue, Float3 at, Random& random);
    void BurstNodes(float dt);
    void HealStatue(float dt);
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
                constexpr float turnsAt = 0.5f, entersWith = 0.8f;
                data.EnterAtkCount = random.Float(data.NormalAtkCount.X, data.NormalAtkCount.Y + 1);
                hp.Hp.CurrentValue = entersWith * hp.Hp.OriginalValue;
                Commands().Add(lady, LadyProtectedStatue{});
                Commands().Add(lady, Buffer<ReduceSilentStatueDurable>());
                Commands().Add(lady, BossTurn{.HpShare = turnsAt, .EntersWith = entersWith});
                Commands().Add(lady, Hero{.FallsInLightning = false});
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
                   Random& random) {
                const float durable = statue.StatueDurable;
                // What breaks is gone at once: the goal of the next grade has begun, and would find no targets.
                const auto isLeft = [&](auto isOfGrade) {
                    return std::any_of(nodes.begin(), nodes.end(), [&](const ExistenceNode& node) {
                        const Entity entity = node.NodeEntity;
                        return isOfGrade(node.NodeGrade) && Exists(entity) && !Has<DestroyTag>(entity);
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
                    StagnateEnergy(lady, statue, at.Value, random);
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
                Commands().Add(lady, SilentLadyRestoreCoverState{SecondsUntilThunder()});
                Commands().Remove<BossIntent>(lady);
                DestroyCommands().Destroy(cover.CoverEntity);
            });
}

// The player's energy stops, and so do slots and skills.
void SilentLadyUnitSystem::StagnateEnergy(Entity lady, LadyProtectedStatue& statue, Float3 at, Random& random) {
    constexpr float seconds = 3;
    statue.IsFirstDurableTwentyFive = false;
    statue.StatueMaxDurable = 48;
    statue.Stagnation = seconds;
    m_Roars.Add({.Turns = true});
    m_Seals.Add({.Slots = 6, .Skills = 2, .Seconds = seconds, .StopsEnergy = true});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_energyStagnation,
                                               .Position = {0, 0, -1},
                                               .Parent = lady,
                                               .Owner = lady,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    ScatterStars(at + StagnationAt, random);
    MarkDanger(lady, at + StagnationAt, StagnationReach, BossWarning + seconds);
    SpreadSilence(lady, at + StagnationAt, {StagnationReach, seconds, 0.25f, 0, true, BossWarning});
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

void SilentLadyUnitSystem::HealStatue(float dt) {
    ForEach(Without<Dead, SilentLadyRestoreCoverState>, [dt](LadyProtectedStatue& statue) {
        constexpr float quickly = 10;
        statue.Restore(dt);
        if (statue.Stagnation > 0) statue.StatueDurable += quickly * dt; // beyond its limit, for the moment
        statue.Stagnation -= dt;
    });
}

// Only these change her hit points.
void SilentLadyUnitSystem::LoseNodes() {
    ForEach(With<SilentLady>, Without<Dead>,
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
    if (World().Count(With<SilentLadyRestoreCoverState>)) LevelAttempt::Current().CustomGoalValues[LadyFalls] = 1;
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
