/*
 * Runs a boss who shoots as usual and now and then charges, throws oil or lights it. Prepare
 * readies him even during the talk, and Begin opens the fight with a charge. Act takes LogicStatus
 * from Wait through Running to Finish and picks what follows; EndCharge reports the end of a
 * charge the same way. A charge leads on to throwing oil. LandOil turns the bombs into patches
 * listed in the boss's OilEntityBuffer, and FireOil lights that list. Low health brings the angry
 * stage, which breaks off what he is doing for another charge.
 */
#include "battle/ai/BehaviorEvaluate.h"
#include "battle/bosses/Charge.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/FireTerrain.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathFollow.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/ComponentAuthoring.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

enum class KnightThugStage { GeneralStage, AngryStage };
ENUM_NAMES(KnightThugStage, GeneralStage, AngryStage)
enum class KnightThugBehavior { NormalAttack, BrutalCharge, ThrowOil, FireOil };
// MakeUpHisMind casts a number from 0 to 3 to this enum, so a new value needs a new bound there.
ENUM_NAMES(KnightThugBehavior, NormalAttack, BrutalCharge, ThrowOil, FireOil)

// Takes toll with a shotgun. Now and then he charges across his arena and tramples whoever stands in the way, spills
// oil around him, or sets it on fire.
struct KnightThug {
    using Rare = void;
    KnightThugStage Stage{};
    KnightThugBehavior Behavior{};
    // At Wait, Act still has to prepare the behaviour. Whoever has prepared a charge already must
    // set Running, or Act would prepare it again.
    Dusktide::LogicStatus LogicStatus{};
    float FireAtk = 0;    // of all fires he lights, a second
    float StatusTime = 0; // since his last ordinary attacks ended

    KnightThugBehavior Next{}; // what he has made up his mind to do
    float Warning = 0;         // seconds since then
};
REFLECT(KnightThug, Stage, Behavior, LogicStatus, FireAtk, StatusTime)

struct KnightThugLogicVariable : UnitLogicVariable<KnightThug> {};
REFLECT_DERIVED(KnightThugLogicVariable, UnitLogicVariableBase, Value)

class KnightThugAuthoring final : public ComponentAuthoring<KnightThug> {};
REFLECT_DERIVED(KnightThugAuthoring, Component, Stage, Behavior, LogicStatus, FireAtk, StatusTime)

namespace {

constexpr float FirstWarning = 3;

struct KnightThugState { // he is ready
    using Rare = void;
};
struct KnightThugFights { // the talking is over
    using Rare = void;
};
struct OilEntityBuffer { // patches that he can still light
    // A patch that is gone stays listed until he next lights his oil, so readers check that it
    // still exists.
    Entity Value;
};
struct KnightThugAngry { // he has turned, and has yet to load faster
    using Rare = void;
};
struct KnightThugOilBomb {
    using Rare = void;
};

// Never to where he stands: he has announced it.
void PrepareBrutalCharge(Entity boss, Float3 at, float warning, Random& random) {
    constexpr float there = 2;
    // There must be at least two, or he would have no other point to go to.
    constexpr int points = std::size(BrutalChargePoints);
    int point = random.Int(0, points);
    // A shift of 1 to points - 1, taken modulo points, cannot land on the drawn one again. Of five
    // points, 3 shifted by 4 gives 7 % 5 = 2.
    if (Distance(BrutalChargePoints[point].Xy(), at.Xy()) < there) point = (point + random.Int(1, points)) % points;
    PrepareCharge(boss, at, {.Point = BrutalChargePoints[point], .Warning = warning});
}

void ThrowOilBomb(Entity boss, Float3 at, Random& random) {
    const Entity bomb = SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::OilBomb, .Position = at, .Owner = boss});
    // The ground is set for each bomb, up to 3 above or below his own height, so they do not all
    // come down in one row.
    const float aside = random.Float(-5, 5), up = random.Float(2, 5), ground = random.Float(-3, 3);
    // LandOil tells his bombs from other things that hit by this mark.
    Commands().Add(bomb, KnightThugOilBomb{});
    Commands().Add(bomb, Parabolic{{aside, up, 0}});
    Commands().Add(bomb, GroundY{at.Y + ground});
}

void SpillOil(Entity boss, Float3 at) {
    constexpr float seconds = 45;
    // Its fire is only seen while there is oil in it, so it lasts as long as the patch.
    const Entity oil = TerrainSystem<OilTerrain>::CreateTerrain(
        at, 1, {.SlowDownRatio = 0.5f, .OilVolume = seconds, .NextFireTime = 0});
    // Hangs on the patch, so the position is an offset from it.
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::OilTerrain,
                                               .Position = {0, 0, 5},
                                               .Parent = oil,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    Commands().Add(oil, SetDestroy{seconds});
    Commands().Add(oil, BelongsTo{boss});
    // The list by which MakeUpHisMind counts the patches and Act finds them to light them.
    Commands().Append(boss, OilEntityBuffer{oil});
}

// Lays one piece of the burning trail. The terrain and its picture get the same 3 seconds, so
// neither outlasts the other.
void LeaveFire(Entity boss, Float3 at, float atk) {
    constexpr float seconds = 3;
    const Entity fire = TerrainSystem<FireTerrain>::CreateTerrain(at, 0.5f, {atk});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::FlamePath,
                                               .Position = at + Float3{0, 0, 0.5f},
                                               .Owner = boss,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    Commands().Add(fire, SetDestroy{seconds});
    Commands().Add(fire, BelongsTo{boss});
}

} // namespace

class KnightThugUnitSystem final : public System {
    void OnUpdate() override;
    void Prepare();
    void Begin();
    void Turn();
    void EndCharge(float dt);
    void LeaveTrail();
    void Act(float dt);
    static KnightThugBehavior MakeUpHisMind(Entity boss, const KnightThug& thug, const Buffer<OilEntityBuffer>& oil,
                                            Float3 at, Random& random);
    void LandOil();

    EcsEvent<BossRoarsEvent> m_Roars;
};

void KnightThugUnitSystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    if (!MapSystem::DataValid || dt <= 0) return;
    // Stands before the check for talking, so he is ready when the first frame of the fight comes.
    Prepare();
    if (AreBossesTalking()) return;
    Begin();
    Turn();
    EndCharge(dt);
    LeaveTrail();
    Act(dt);
    LandOil();
}

void KnightThugUnitSystem::Prepare() {
    ForEach(With<KnightThug, ObeyEvaluate>, Without<KnightThugState>, [](Entity boss) {
        constexpr float angryFrom = 0.2f;
        Commands().Add(boss, KnightThugState{});
        // Act matches only a boss who has this buffer, even if it is empty.
        Commands().Add(boss, Buffer<OilEntityBuffer>());
        Commands().Add(boss, Hero{});
        Commands().Add(boss, AntiOnFire{boss}); // whoever waited would see him burn in his own fires
        Commands().Add(boss, BossTurn{angryFrom});
    });
}

// His first act is a charge. Whoever has never met him gets time to see what that means.
void KnightThugUnitSystem::Begin() {
    ForEach(With<KnightThugState>, Without<KnightThugFights>,
            [this](Entity boss, KnightThug& thug, const Translation& at, Random& random) {
                Commands().Add(boss, KnightThugFights{});
                thug.Behavior = KnightThugBehavior::BrutalCharge;
                // Not Wait, because the charge is prepared right here with its longer warning. Act
                // would otherwise prepare a second one with BossWarning.
                thug.LogicStatus = LogicStatus::Running;
                PrepareBrutalCharge(boss, at.Value, FirstWarning, random);
                m_Roars.Add({});
            });
}

void KnightThugUnitSystem::Turn() {
    ForEach(Without<Dead>, [this](Entity boss, KnightThug& thug, const HPData& hp, BossTurn& turn) {
        // The stage is asked first, so Turns is not called again once he is angry.
        if (thug.Stage != KnightThugStage::GeneralStage || !Turns(turn, hp)) return;
        thug.Stage = KnightThugStage::AngryStage;
        // The rest is left to the loop below, which tries again each frame until his weapon has
        // its GunData.
        Commands().Add(boss, KnightThugAngry{});
        m_Roars.Add({.Turns = true});
    });
    ForEach(With<KnightThugAngry>, Without<Dead>,
            [](Entity boss, KnightThug& thug, ObeyEvaluate& obey, const LinkWeaponData& weapons) {
                const GunData* gun = TryGet<GunData>(weapons.WeaponEntity);
                if (!gun) return;
                // TryGet gives a view that is only read here, so a copy is changed and set in its
                // place.
                GunData faster = *gun;
                faster.ReloadTime = 1.5f;
                Commands().Set(weapons.WeaponEntity, faster);
                Commands().Remove<KnightThugAngry>(boss);
                // A run in progress is dropped first. With Wait, Act then prepares a new one from
                // where he stands.
                StopCharge(boss, obey);
                thug.Behavior = KnightThugBehavior::BrutalCharge;
                thug.LogicStatus = LogicStatus::Wait;
                thug.Warning = 0;
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::BossRage,
                                                           .Position = {0, -0.6f, -0.1f},
                                                           .Scale = {1.6f, 1.6f, 1},
                                                           .Parent = boss});
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Fire3,
                                                           .Position = {0.75f, 1.7f, -0.01f},
                                                           .Parent = boss,
                                                           .Owner = boss,
                                                           .UseCustomLifeTime = true});
            });
}

void KnightThugUnitSystem::EndCharge(float dt) {
    // Both ways in which a charge can end come through here, so Act learns of either by Finish.
    const auto finish = [](Entity boss, KnightThug& thug, ObeyEvaluate& obey) {
        thug.LogicStatus = LogicStatus::Finish;
        StopCharge(boss, obey);
    };
    // The action is over but its state is still there, so the run has ended before its time was
    // up.
    ForEach(With<ObeyActionState>, Without<ObeyAction, Dead>,
            [=](Entity boss, KnightThug& thug, const BossCharge& charge, ObeyEvaluate& obey) {
                if (charge.Enable) finish(boss, thug, obey);
            });
    ForEach(With<BehaviorEvaluate>, Without<Dead>,
            [=](Entity boss, KnightThug& thug, BossCharge& charge, ObeyEvaluate& obey) {
                // The time runs only while the charge is enabled, so the warning is not taken off
                // it.
                if (charge.Enable && (charge.RemainTime -= dt) < 0) finish(boss, thug, obey);
            });
}

void KnightThugUnitSystem::LeaveTrail() {
    ForEach(With<ObeyAction>, Without<Dead>,
            [](Entity boss, const KnightThug& thug, BossCharge& charge, const Translation& at) {
                if (!charge.Enable) return;
                constexpr float betweenFires = 0.5f;
                // Measured by the way he has come and not by time, so a slow run does not crowd
                // the trail. After a fire at 0, he passes 0.3 without one, lights one at 0.6, and
                // the next comes from 1.1 on.
                if (Distance(at.Value.Xy(), charge.LastTrail.Xy()) < betweenFires) return;
                charge.LastTrail = at.Value;
                LeaveFire(boss, at.Value, thug.FireAtk);
            });
}

void KnightThugUnitSystem::Act(float dt) {
    ForEach(Without<Dead>, [dt](Entity boss, UnitData& unit, KnightThug& thug, Buffer<OilEntityBuffer>& oil,
                                const Translation& at, Random& random) {
        using enum KnightThugBehavior;
        thug.StatusTime += dt;
        if (thug.Behavior == NormalAttack) {
            const auto decide = [&] { return MakeUpHisMind(boss, thug, oil, at.Value, random); };
            // Behavior was NormalAttack above, so BrutalCharge here means that he has just been
            // switched over, after MakeUpHisMind had prepared the run.
            if (!AttacksAsUsual(thug, dt, decide) && thug.Behavior == BrutalCharge)
                thug.LogicStatus = LogicStatus::Running; // it is prepared already
            return;
        }
        if (thug.LogicStatus == LogicStatus::Finish) {
            Commands().Remove<BossIntent>(boss);
            // A charge goes on into oil; oil and fire lead back to shooting. The new behaviour
            // begins in the next frame, from Wait.
            thug.Behavior = thug.Behavior == BrutalCharge ? ThrowOil : NormalAttack;
            thug.LogicStatus = LogicStatus::Wait;
            return;
        }
        // Kept before the status is overwritten: what has to happen once happens in the frame
        // where this is true.
        const bool begins = thug.LogicStatus == LogicStatus::Wait;
        thug.LogicStatus = LogicStatus::Running;
        if (thug.Behavior == BrutalCharge) {
            if (begins) PrepareBrutalCharge(boss, at.Value, BossWarning, random);
            const auto* charge = TryGet<BossCharge>(boss);
            // The special animation waits until the charge is enabled, and replaces only Move.
            if (charge && charge->Enable && unit.UnitAnimType == UnitAnimType::Move)
                unit.SwitchAnim(UnitAnimType::CustomSkill0, true);
        } else if (thug.Behavior == ThrowOil) {
            constexpr int bombs = 6;
            constexpr float seconds = 5;
            for (int i = 0; begins && i < bombs; ++i) ThrowOilBomb(boss, at.Value, random);
            // StatusTime is not set back between a charge and the oil. If it stood at 3 when he
            // threw, he goes on 2 seconds later; if it was past 5, in the next frame.
            if (!begins && thug.StatusTime > seconds) thug.LogicStatus = LogicStatus::Finish;
        } else if (begins) {
            // The patches that still exist get FireTerrain beside their oil and so burn where they
            // lie.
            for (const OilEntityBuffer patch : oil)
                if (Exists(patch.Value)) Commands().Add(patch.Value, FireTerrain{thug.FireAtk});
            // Lit patches no longer count when he next makes up his mind, and cannot be lit twice.
            oil.Clear();
        } else {
            // The second frame of FireOil: lighting is done in one, so there is nothing to wait
            // for.
            thug.LogicStatus = LogicStatus::Finish;
        }
    });
}

KnightThugBehavior KnightThugUnitSystem::MakeUpHisMind(Entity boss, const KnightThug& thug,
                                                       const Buffer<OilEntityBuffer>& oil, Float3 at, Random& random) {
    using enum KnightThugBehavior;
    constexpr int mostPatches = 10;
    const auto isThere = [](OilEntityBuffer patch) { return Exists(patch.Value); };
    // More than ten patches leave him no choice: at 11 he lights them, at 10 he does not have to.
    // If he is angry he throws oil until then; otherwise any of the four can come up, ordinary
    // attacks included.
    KnightThugBehavior next = FireOil;
    if (std::count_if(oil.begin(), oil.end(), isThere) <= mostPatches)
        next = thug.Stage == KnightThugStage::AngryStage ? ThrowOil : static_cast<KnightThugBehavior>(random.Int(0, 4));

    // The charge is prepared as soon as it is chosen, with its warning, which is why Act only sets
    // Running afterwards.
    if (next == BrutalCharge) PrepareBrutalCharge(boss, at, BossWarning, random);
    if (next == ThrowOil) Commands().Add(boss, BossIntent{"[Boss.Oil]"});
    if (next != FireOil) return next;
    Commands().Add(boss, BossIntent{"[Boss.Fire]"});
    // The marks have size 1, like the patches that SpillOil makes. With no patch left the draw can
    // still be FireOil, and then nothing is marked or lit.
    for (const OilEntityBuffer patch : oil)
        if (const auto* place = TryGet<Translation>(patch.Value)) MarkDanger(boss, place->Value, 1, BossWarning);
    return next;
}

void KnightThugUnitSystem::LandOil() {
    ForEach(With<OnHit, KnightThugOilBomb>, [](Entity bomb, const BelongsTo& whose, const Translation& at) {
        // The bomb goes in any case, but oil needs an owner whose buffer can take the patch.
        DestroyCommands().Destroy(bomb);
        if (Exists(whose.Owner)) SpillOil(whose.Owner, at.Value);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::KnightThugUnitSystem)
