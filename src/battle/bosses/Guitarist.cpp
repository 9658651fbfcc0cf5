/*
 * Moves a boss through two stages of behaviour, a step each frame, with timers and components as
 * the memory between frames. Play runs the clock and picks the next trick. It hands over a run by
 * adding GuitaristMusicCharge, which Aim turns into a charge, Run watches, and EndRun counts down
 * and reports back as LogicStatus::Finish. A whirl works alike: Play adds GuitaristWindCut, and
 * Cut deals damage and pull until Play takes it away. DrawSword switches to the second stage at
 * low health, whatever he is doing. Roars and his new look go out as events.
 */
#include "battle/bosses/Charge.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/ConfigComponent.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

enum class GuitaristStage { NormalBloodStage, LowBloodStage };
ENUM_NAMES(GuitaristStage, NormalBloodStage, LowBloodStage)
enum class GuitaristBehavior { NormalAttack, MusicCharge, HoldingSwordAttack, HoldingSwordCharge, WhirlWindCut };
// Play draws a number from 2 to 4 and casts it to this enum, so the last three must keep their
// places.
ENUM_NAMES(GuitaristBehavior, NormalAttack, MusicCharge, HoldingSwordAttack, HoldingSwordCharge, WhirlWindCut)

// Runs at whomever he is fighting, over everybody between. When he bleeds, the guitar becomes a sword: he is faster,
// runs several times in a row, or whirls and draws in whoever stands near, friends too.
struct Guitarist {
    using Rare = void;
    GuitaristStage Stage{};
    GuitaristBehavior Behavior{};
    // Wait until a trick has started, Running while it lasts, Finish once EndRun has counted the
    // last run. Tricks are entered through Begin, which resets it.
    Dusktide::LogicStatus LogicStatus{};
    float StatusTime = 0; // since this behaviour began, or his last run ended
};
REFLECT(Guitarist, Stage, Behavior, LogicStatus, StatusTime)

struct GuitaristLogicVariable : UnitLogicVariable<Guitarist> {};
REFLECT_DERIVED(GuitaristLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct GuitaristState { // he is on stage
    using Rare = void;
};
struct GuitaristMusicCharge {
    using Rare = void;
    float Distance;    // of a run
    int NumberOfTimes; // that are left
    float Warning;     // before the next one
};
struct GuitaristWindCut {
    using Rare = void;
    float Radius, Value; // how far, and how strongly it pulls
};

// A whirl lasts as long, so the wind particles and the pull end together.
constexpr float GuitaristPause = 5; // seconds between two tricks
// Seconds of warning before the first run of a series, and before each further one.
constexpr float RunWarning = 1, NextRunWarning = 0.5f;
constexpr float WhirlReach = 2;

struct DrawsSword { // it was a guitar
    Entity Guitarist;
    void Action() const {
        const auto* look = ConfigComponent::Get<SpriteSheetDatabase>()->FindAnimator("guitarist_sword");
        // He may be gone by the time the event is carried out.
        if (Exists(Guitarist))
            SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(World::Current(), Guitarist, look);
    }
};

// Walls end a run: he must be able to come as the lane shows it.
Float3 EndOfRun(Float3 at, Float3 target, float distance) {
    // The target gives only the direction: he runs the full distance, even past it. The end then
    // moves back half a unit at a time. With 8 asked and a wall at 6.2 it tries 8, 7.5, 7 and 6.5
    // and settles on 6.
    constexpr float step = 0.5f;
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const Float2 way = NormalizeSafe(target.Xy() - at.Xy());
    const auto ahead = [&](float far) { return at + Float3{way.X, way.Y, 0} * far; };
    const auto canRun = [&](Float3 to) {
        // Both tests are needed, as a walkable cell can lie behind a wall.
        return grid.GetGridObject(grid.GetXY(to)).IsWalkable && QuadrantSystem::CanSeeSomeOne(grid, at, to);
    };
    while (distance > 0 && !canRun(ahead(distance))) distance -= step;
    // The steps can pass below zero. Then, or when nothing ahead is free, the end is the place
    // where he stands.
    return ahead(std::max(distance, 0.0f));
}

// Starts the visible wind and adds the component that Cut works from. The particles hang on him,
// so their positions are offsets: a large one in the middle and a smaller one on either side.
void BeginToWhirl(Entity guitarist) {
    const auto blow = [=](float aside, Float3 scale) {
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::CatHatWind,
                                                   .Position = {aside, 0, -10},
                                                   .Scale = scale,
                                                   .Parent = guitarist,
                                                   .Owner = guitarist,
                                                   .UseCustomLifeTime = true,
                                                   .LifeTime = GuitaristPause});
    };
    blow(0, {1.5f, 1.5f, 1});
    blow(0.7f, {1, 1, 1});
    blow(-0.7f, {1, 1, 1});
    Commands().Add(guitarist, GuitaristWindCut{WhirlReach, 2});
}

} // namespace

class GuitaristUnitSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // While the battle stands still or bosses talk, nothing moves on, StatusTime included.
        if (!MapSystem::DataValid || dt <= 0 || AreBossesTalking()) return;
        Enter();
        DrawSword();
        Aim();
        Run(dt);
        EndRun();
        Cut(dt);
        Play(dt);
    }

    void Enter() {
        // GuitaristState keeps him from matching twice; without it he would roar again each frame.
        ForEach(With<Guitarist>, Without<GuitaristState>, [this](Entity boss) {
            constexpr float swordFrom = 0.35f;
            Commands().Add(boss, GuitaristState{});
            Commands().Add(boss, Hero{});
            // DrawSword asks for BossTurn, so he cannot turn before it has been added.
            Commands().Add(boss, BossTurn{swordFrom});
            m_Roars.Add({});
        });
    }

    // A run that has begun goes on.
    void DrawSword() {
        ForEach(Without<Dead, DestroyTag>, [this](Entity boss, Guitarist& guitarist, SpeedData& speed,
                                                  DefenseData& defense, const HPData& hp, BossTurn& turn) {
            if (!Turns(turn, hp)) return;
            // LogicStatus and StatusTime are left out and fall back to their defaults, so a full
            // pause comes first. GuitaristMusicCharge stays on him: a run under way still ends
            // through EndRun, whose Finish means nothing to HoldingSwordAttack and is wiped by
            // Begin.
            guitarist = {GuitaristStage::LowBloodStage, GuitaristBehavior::HoldingSwordAttack};
            // Taken from the original value, so the result is 1.5 times that, whatever the current
            // value was.
            speed.BasicValue.CurrentValue = 1.5f * speed.BasicValue.OriginalValue;
            defense.Value += 0.15f;
            m_Swords.Add({boss});
            m_Roars.Add({.Turns = true});
        });
    }

    // Each run goes where his victim is then.
    void Aim() {
        // Matches only between runs, when neither a charge nor an obeyed action is left on him.
        ForEach(Without<BossCharge, ObeyAction, ObeyActionState, Dead>,
                [](Entity boss, Guitarist& guitarist, GuitaristMusicCharge& music, const AttackAction& attack,
                   const Translation& at) {
                    constexpr FixValue threeTimes{2, 0};
                    constexpr float longest = 3;
                    const LocalToWorld* target = TryGet<LocalToWorld>(attack.Target);
                    // The run is not lost: the count stays untouched and he tries again in the
                    // next frame.
                    if (!target) return;
                    guitarist.StatusTime = 0;
                    PrepareCharge(boss, at.Value,
                                  {EndOfRun(at.Value, target->Value.Position(), music.Distance), music.Warning,
                                   threeTimes, longest});
                    // The first run keeps the 1 second that Play gave it; later ones in the series
                    // get 0.5.
                    music.Warning = NextRunWarning;
                });
    }

    void Run(float dt) {
        ForEach(With<Guitarist, ObeyAction>, Without<Dead>,
                [dt](BossCharge& charge, ObeyEvaluate& obey, const LocalToWorld& place) {
                    // Until the charge is enabled he leaves no shadow and its time does not run.
                    if (!charge.Enable) return;
                    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::CatHatShadow,
                                                               .Position = place.Value.Position() + Float3{0, 0, 10}});
                    // Only the score drops here. EndRun stops the charge itself, once ObeyAction
                    // is gone and ObeyActionState is left.
                    if ((charge.RemainTime -= dt) <= 0) obey.Score = 0;
                });
    }

    void EndRun() {
        ForEach(With<ObeyActionState>, Without<ObeyAction, Dead>,
                [](Entity boss, Guitarist& guitarist, GuitaristMusicCharge& music, const BossCharge& charge,
                   ObeyEvaluate& obey) {
                    if (!charge.Enable) return;
                    StopCharge(boss, obey);
                    // With 3 runs the count goes to 2 and then 1, and Aim starts another each
                    // time; at 0 the series is over. A single run is over at once.
                    if (--music.NumberOfTimes > 0) return;
                    Commands().Remove<GuitaristMusicCharge>(boss);
                    // Charge waits for this. The cleared clock makes the next pause count from the
                    // end of the last run.
                    guitarist.LogicStatus = LogicStatus::Finish;
                    guitarist.StatusTime = 0;
                });
    }

    void Cut(float dt) {
        ForEach(Without<Dead>, [dt](Entity boss, const Guitarist& guitarist, const GuitaristWindCut& wind,
                                    const AttackData& attack, const Translation& at) {
            // Whirl set StatusTime to zero when the wind began, so the blows are timed from there.
            // When this is zero, only the pull works.
            const float damage = static_cast<float>(attack.Atk()) * SecondsOfBlow(guitarist.StatusTime, dt);
            QuadrantSystem::VisitNear(at.Value, wind.Radius, [&](const QuadrantData& near) {
                if (near.Entity == boss) return;
                if (damage > 0)
                    Commands().Append(near.Entity,
                                      DamageEvent{.Attacker = boss, .AttackerPos = at.Value, .Damage = damage});
                // The pull grows with the distance and fades to nothing at his feet. With Value 2,
                // Radius 2 and dt 0.02 it is 0.04 at the edge and 0.02 halfway.
                const float pull = dt * wind.Value * Distance(near.Pos.Xy(), at.Value.Xy()) / wind.Radius;
                Commands().Append(near.Entity, ForceBuffer{pull, NormalizeSafe(at.Value - near.Pos)});
            });
        });
    }

    void Play(float dt) {
        ForEach(Without<Dead>, [dt](Entity boss, Guitarist& guitarist, UnitData& unit, Random& random) {
            guitarist.StatusTime += dt;
            switch (guitarist.Behavior) {
            case GuitaristBehavior::NormalAttack:
                // He leaves after 4 seconds, as the 1 second of warning before the run fills up
                // the pause of 5.
                if (guitarist.StatusTime > GuitaristPause - RunWarning)
                    Begin(guitarist, GuitaristBehavior::MusicCharge);
                return;
            case GuitaristBehavior::MusicCharge:
                return Charge(boss, guitarist, unit, {8, 1, RunWarning}, GuitaristBehavior::NormalAttack);
            case GuitaristBehavior::HoldingSwordAttack:
                // The upper bound is left out, so 2, 3 or 4 comes up: another pause with the
                // sword, a series of runs, or the whirl.
                if (guitarist.StatusTime > GuitaristPause)
                    Begin(guitarist, static_cast<GuitaristBehavior>(random.Int(2, 5)));
                return;
            case GuitaristBehavior::HoldingSwordCharge:
                // Two to five runs. The number is rolled anew each frame, but Charge uses it only
                // in the frame in which it starts the series.
                return Charge(boss, guitarist, unit, {5, random.Int(2, 6), RunWarning},
                              GuitaristBehavior::HoldingSwordAttack);
            case GuitaristBehavior::WhirlWindCut:
                return Whirl(boss, guitarist);
            }
        });
    }
    // Everything but the stage goes back to its default. A Finish left over from the last charge
    // would otherwise end the next one before it began.
    static void Begin(Guitarist& guitarist, GuitaristBehavior behavior) { guitarist = {guitarist.Stage, behavior}; }

    // He plays while he runs.
    static void Charge(Entity boss, Guitarist& guitarist, UnitData& unit, const GuitaristMusicCharge& music,
                       GuitaristBehavior next) {
        // Only Behavior changes here: the clock that EndRun cleared runs on as the pause.
        if (guitarist.LogicStatus == LogicStatus::Finish) {
            guitarist.Behavior = next;
            return;
        }
        if (guitarist.LogicStatus == LogicStatus::Wait) Commands().Add(boss, music);
        guitarist.LogicStatus = LogicStatus::Running;
        if (Has<BossCharge>(boss) && unit.UnitAnimType == UnitAnimType::Move) unit.SwitchAnim(UnitAnimType::Idle, true);
    }

    static void Whirl(Entity boss, Guitarist& guitarist) {
        if (guitarist.LogicStatus == LogicStatus::Wait) {
            // The time asked for is 6 seconds, 1 before the whirl and 5 of it.
            if (!Has<BossIntent>(boss)) return Announce(boss, "[Boss.Whirl]", WhirlReach, RunWarning + GuitaristPause);
            if (guitarist.StatusTime <= RunWarning) return;
            guitarist.LogicStatus = LogicStatus::Running;
            // Cut times its blows by this and the end below is measured by it, so the second of
            // warning must not count.
            guitarist.StatusTime = 0;
            return BeginToWhirl(boss);
        }
        if (guitarist.StatusTime <= GuitaristPause) return;
        Commands().Remove<GuitaristWindCut>(boss);
        // Otherwise the next whirl would find the old BossIntent and skip its announcement.
        Commands().Remove<BossIntent>(boss);
        Begin(guitarist, GuitaristBehavior::HoldingSwordAttack);
    }

    EcsEvent<BossRoarsEvent> m_Roars;
    EcsEvent<DrawsSword> m_Swords;
};

} // namespace Dusktide

SYSTEM(Dusktide::GuitaristUnitSystem)
