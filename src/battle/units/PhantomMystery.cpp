/*
 * Runs a boss who attacks as usual until he picks what to do next. Perform takes each act through
 * the statuses Wait, Running and Finish and then returns to NormalAttack. Other steps work beside
 * it on shared components: PlantRoses fills the buffer of roses from which ComeBack picks a place,
 * and CloneThemselves queues copies that are spawned later and enter his buffer of clones. A
 * whirlwind is an entity of its own, served by Whirl, and needs nothing more from him once it is
 * there.
 */
#include "battle/bosses/Boss.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/BlackHole.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/sprites/SpriteData.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// MakeUpHisMind casts a drawn number from 0 to 2 to this type, so the values must stay without
// gaps, and a new one needs the bound there raised.
enum class PhantomMysteryBehavior { NormalAttack, SelfExplode, WhirlwindOfRoses };
ENUM_NAMES(PhantomMysteryBehavior, NormalAttack, SelfExplode, WhirlwindOfRoses)

// A magician. His blows leave roses, and he vanishes only to come back at one of them. He whirls roses about, and the
// more he is hurt the more of him there are.
struct PhantomMystery {
    PhantomMysteryBehavior Behavior{};
    Dusktide::LogicStatus LogicStatus{};
    float StatusTime = 0; // since he chose what to do

    PhantomMysteryBehavior Next{}; // what he has made up his mind to do
    float Warning = 0;             // seconds since then
    // The mark below which his hit points must fall for the next roll. It only moves down, so
    // healing doesn't let him roll twice for the same loss.
    float NextCloneWhenHp = 0;
};
REFLECT(PhantomMystery, Behavior, LogicStatus, StatusTime)

struct PhantomMysteryLogicVariable : UnitLogicVariable<PhantomMystery> {};
REFLECT_DERIVED(PhantomMysteryLogicVariable, UnitLogicVariableBase, Value)

namespace {

// ActSeconds is used for both acts: the wind, its flower effect and the danger mark last that
// long, and the time he stays away is measured by it.
constexpr float ActSeconds = 5, WindReach = 3;
constexpr float CloneStep = 0.05f; // of his hit points
constexpr int MostRoses = 7;       // in all his life
constexpr Float3 InFront{0, 0, -0.01f};

// Buffers of his, the oldest first.
struct PhantomMysteryRose {
    Entity Value;
};
struct PhantomMysteryClone {
    Entity Value;
};

// Added while Stealth is on, but its time doesn't run until Stealth has ended.
struct PhantomMysteryVanished {
    float Time; // since he began to come back
};
struct WhirlwindOfRoses {
    // Starts at zero, so the first blow falls the first time Whirl sees the wind and not one
    // interval later.
    float NextAttackTime;
};

Entity Show(SpriteSheetParticleValue effect, Float3 at) {
    return SpriteSheetParticleSystem::CreateParticle({.Id = effect, .Position = at});
}

// Somewhere beside a point, but in its cell: never behind a wall.
Float3 Beside(Float3 at, Random& random) {
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const float x = random.Float(), y = random.Float();
    // The random shift may lead into the next cell; passing the cell of the original point brings
    // the result back.
    return grid.MakePosInCell(at + Float3{x, y, 0}, grid.GetXY(at));
}

void WhirlRoses(Entity magician, Float3 at) {
    MarkDanger({}, at, WindReach, ActSeconds); // the wind outlives him
    // Carries an AttackData of its own, so nothing that changes his attack later changes the wind.
    const Entity wind = Commands().Create(
        WhirlwindOfRoses{}, BlackHole{magician, WindReach, 2}, Buffer<BlackHoleDragResultEntity>(), Translation{at},
        Rotation{}, LocalToWorld{}, AttackData{.BasicAtk = 50, .BasicAttackInterval = 1}, SetDestroy{ActSeconds});
    // Needs a lifetime of its own choosing to end together with the wind, which SetDestroy removes
    // after the same time.
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MagicNobleFlowerWind,
                                               .Position = {0, -0.4f, 1},
                                               .Parent = wind,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = ActSeconds});
}

// Wounds are worked off step by step, one in each frame.
bool RollsForClones(PhantomMystery& magician, const Value& hp, Random& random) {
    // Takes one step of 5 percent at a time. With 1000 hit points the marks are 950, 900, 850 and
    // so on, so a blow that leaves 840 brings three rolls in three frames, and then the mark waits
    // at 800.
    if (hp.CurrentValue >= magician.NextCloneWhenHp) return false;
    magician.NextCloneWhenHp -= CloneStep * hp.OriginalValue;
    // The chance is 35 percent for each step, and 50 percent once he is below 60 percent of his
    // hit points.
    return random.Float() < (hp.CurrentValue < 0.6f * hp.OriginalValue ? 0.5f : 0.35f);
}

} // namespace

class PhantomMysteryUnitSystem final : public System {
public:
    // Holds everything by value, as he was when he asked for the copy. It is carried out later,
    // because spawning can't wait for Commands: the new entity is changed right away.
    struct PhantomMysteryCloneSelf {
        Entity Creator;
        int Team;
        Float3 Pos;
        HPData Hp;
        AttackData Attack;
        DefenseData Defense;

        void Action() const {
            constexpr int copy = 55;
            Engine::World& world = World::Current();
            const Entity clone = UnitFactory::SpawnUnitEntity(Team, copy, Pos);
            // The values replace those the unit was spawned with. Hit points come over as they
            // are, so a clone starts with the wounds he had.
            world.Set(clone, Hp);
            world.Set(clone, Attack);
            world.Set(clone, Defense);
            // Added at the end, which keeps the oldest clone first, as CloneThemselves expects.
            world.Append(Creator, PhantomMysteryClone{clone});
        }
    };

private:
    void OnUpdate() override;
    void TakeTheStage();
    static PhantomMysteryBehavior MakeUpHisMind(Entity magician, Random& random);
    void Perform(float dt);
    void PlantRoses();
    void CloneThemselves();
    void Whirl(float dt);
    void ComeBack(float dt);

    EcsEvent<PhantomMysteryCloneSelf> m_CloneSelf;
};

void PhantomMysteryUnitSystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    // The test for time matters to ComeBack as well: it takes a time of exactly zero for the first
    // moment, and in a paused frame it would show the appearance again and again.
    if (dt <= 0 || !MapSystem::DataValid) return;
    TakeTheStage();
    // Talking only holds up his choices and acts. Roses, clones, winds already blowing and his
    // return go on.
    if (!AreBossesTalking()) Perform(dt);
    PlantRoses();
    CloneThemselves();
    Whirl(dt);
    ComeBack(dt);
}

void PhantomMysteryUnitSystem::TakeTheStage() {
    // CustomStealthEndLogic is also the mark that this has been done, and ComeBack asks for it.
    // Nothing is set up until he has LinkWeaponData.
    ForEach(With<LinkWeaponData>, Without<CustomStealthEndLogic>,
            [](Entity entity, PhantomMystery& magician, const HPData& hp) {
                // Starts one step below full, so the first 5 percent he loses bring the first
                // roll. Left at zero, it would keep him from ever rolling.
                magician.NextCloneWhenHp = (1 - CloneStep) * hp.Hp.OriginalValue;
                Commands().Add(entity, Hero{.FallsInLightning = false});
                Commands().Add(entity, CustomStealthEndLogic{});
                Commands().Add(entity, Buffer<PhantomMysteryRose>());
                Commands().Add(entity, Buffer<PhantomMysteryClone>());
            });
}

PhantomMysteryBehavior PhantomMysteryUnitSystem::MakeUpHisMind(Entity magician, Random& random) {
    const auto next = static_cast<PhantomMysteryBehavior>(random.Int(0, 3));
    // Only the whirlwind is announced, with the same reach that WhirlRoses uses, so the warning
    // fits the danger.
    if (next == PhantomMysteryBehavior::WhirlwindOfRoses) Announce(magician, "[Boss.Whirl]", WindReach, BossWarning);
    return next;
}

void PhantomMysteryUnitSystem::Perform(float dt) {
    ForEach(Without<Dead>, [dt](Entity entity, PhantomMystery& magician, const Translation& at, Random& random) {
        using enum PhantomMysteryBehavior;
        const PhantomMysteryBehavior behavior = magician.Behavior;
        LogicStatus& status = magician.LogicStatus;
        magician.StatusTime += dt;
        if (behavior == NormalAttack) {
            AttacksAsUsual(magician, dt, [&] { return MakeUpHisMind(entity, random); });
        } else if (status == LogicStatus::Finish) {
            magician.Behavior = NormalAttack;
        } else if (status == LogicStatus::Wait) {
            // Both acts pass through here once. The whirlwind rises in the next frame, while the
            // other act starts right here, so its effect and Stealth are not repeated.
            status = LogicStatus::Running;
            if (behavior != SelfExplode) return;
            Show(SpriteSheetParticleValue::MagicNobleBooming, at.Value + InFront);
            // The end of this Stealth is what ComeBack waits for; nothing in Perform brings him
            // back.
            Commands().Add(entity, Stealth{entity, 0.5f});
        } else if (behavior == WhirlwindOfRoses) {
            // Finished as soon as the wind exists, so he attacks again while it still blows.
            status = LogicStatus::Finish;
            Commands().Remove<BossIntent>(entity);
            WhirlRoses(entity, at.Value);
        } else if (magician.StatusTime >= ActSeconds - BossWarning) {
            status = LogicStatus::Finish; // in time to show what follows
        }
    });
}

void PhantomMysteryUnitSystem::PlantRoses() {
    ForEach(With<PhantomMystery>, [](Buffer<PhantomMysteryRose>& roses, const AttackAction& action, Random& random) {
        const LocalToWorld* target = TryGet<LocalToWorld>(action.Target);
        // A rose needs a blow struck at a target that still exists. No rose leaves the buffer, so
        // its length is the count for his whole life.
        if (!action.IsAttack || roses.Length() >= MostRoses || !target) return;
        const Float3 at = Beside(target->Value.Position(), random) + Float3{0, 0, 1};
        roses.Add({Show(SpriteSheetParticleValue::MagicNobleFlowerSign, at)});
    });
}

void PhantomMysteryUnitSystem::CloneThemselves() {
    // Applies to attack and defense, not to hit points. The attack is cut to a whole number: 24
    // becomes 14.4 and then 14.
    constexpr float strength = 0.6f;
    constexpr int clonesAtOnce = 2, crowd = 3;
    ForEach(Without<Dead>, [&](Entity entity, PhantomMystery& magician, Buffer<PhantomMysteryClone>& clones,
                               const TeamId& team, const HPData& hp, const AttackData& attack,
                               const DefenseData& defense, const Translation& at, Random& random) {
        if (!RollsForClones(magician, hp.Hp, random)) return;
        // Counts the entries of the buffer, fallen clones included. As copies come in twos it
        // grows from 0 to 2 to 4, and from then on the two oldest make way for two new ones.
        if (clones.Length() > crowd)
            for (int i = 0; i < clonesAtOnce; ++i) {
                DestroyCommands().Destroy(clones[0].Value);
                // Moves the rest up, so the next round finds the second oldest at index 0 again.
                clones.RemoveAt(0);
            }
        // A copy, so that his own attack keeps its strength.
        AttackData weaker = attack;
        weaker.BasicAtk = static_cast<int>(static_cast<float>(attack.BasicAtk) * strength);
        weaker.WeaponAtk = static_cast<int>(static_cast<float>(attack.WeaponAtk) * strength);
        weaker.AttackIntervalFixValue = {}; // what slows him now would slow them for ever
        weaker.LastTarget = {};
        for (int i = 0; i < clonesAtOnce; ++i)
            m_CloneSelf.Add({entity, team.Value, Beside(at.Value, random), hp, weaker, {defense.Value * strength}});
    });
}

// The wind tells friends from foes no better than any other.
void PhantomMysteryUnitSystem::Whirl(float dt) {
    ForEach([dt](Entity entity, WhirlwindOfRoses& wind, const AttackData& attack, const Translation& at,
                 const Buffer<BlackHoleDragResultEntity>& pulled) {
        wind.NextAttackTime -= dt;
        if (wind.NextAttackTime >= 0) return;
        // Set anew and not added to, so time beyond the interval is lost and a long frame brings
        // one blow, not several.
        wind.NextAttackTime = attack.AttackInterval();
        // The attacker named in each blow is the wind and not the magician.
        for (const BlackHoleDragResultEntity& victim : pulled)
            Commands().Append(
                victim.Value,
                DamageEvent{.Attacker = entity, .AttackerPos = at.Value, .Damage = static_cast<float>(attack.Atk())});
    });
}

void PhantomMysteryUnitSystem::ComeBack(float dt) {
    // Coming back takes two passes: this one notes that he is hidden, the next one acts when
    // Stealth has gone but the note is still there.
    ForEach(With<PhantomMystery, CustomStealthEndLogic, Stealth>, Without<PhantomMysteryVanished>,
            [](Entity entity) { Commands().Add(entity, PhantomMysteryVanished{}); });
    ForEach(With<PhantomMystery>, Without<Stealth>,
            [dt](Entity entity, PhantomMysteryVanished& vanished, SpriteColor& color, Translation& at,
                 const Buffer<PhantomMysteryRose>& roses, Random& random) {
                constexpr float seconds = 0.5f;
                if (vanished.Time == 0) Show(SpriteSheetParticleValue::MagicNobleAppear, at.Value + InFront);
                vanished.Time += dt;
                if (vanished.Time <= seconds) return;
                // He becomes fully visible only after the half second, when the effect has had
                // time to show.
                color.Value.W = 1;
                Commands().Remove<PhantomMysteryVanished>(entity);
                // A dead magician stays where he fell, and without roses he comes back where he
                // vanished.
                if (roses.Empty() || Has<Dead>(entity)) return;
                // The rose stays in the buffer and may be drawn again. If its entity no longer
                // exists he doesn't move, and no other is tried.
                const LocalToWorld* rose = TryGet<LocalToWorld>(roses[random.Int(0, roses.Length())].Value);
                if (rose) at.Value = rose->Value.Position();
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::PhantomMysteryUnitSystem)
