/*
 * Runs a boss that switches between its normal attack and three skills, and the bullet rain that
 * one of them sets going. OnUpdate first equips newcomers, then steps the state machine, then lets
 * the rains fall. A skill goes from Wait, where it is prepared, through Running to Finish, which
 * leads back to NormalAttack; there AttacksAsUsual is handed MakeUpItsMind to choose the next one.
 * A rain is an entity with its own lifetime, so it outlasts the skill that made it.
 */
#include "battle/bosses/Boss.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/combat/WeaponData.h"
#include "battle/combat/WeaponSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/Landmine.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// MakeUpItsMind casts a number from 0 to 3 to this type, so a new entry needs a wider draw there.
enum class MetalTorrentBehavior { NormalAttack, TrackerBullet, ThrowClaymore, BulletRain };
ENUM_NAMES(MetalTorrentBehavior, NormalAttack, TrackerBullet, ThrowClaymore, BulletRain)

// A walking arsenal. Every few seconds it turns to another weapon: rockets that seek, mines, or a rain of bullets.
struct MetalTorrent {
    MetalTorrentBehavior Behavior{};
    Dusktide::LogicStatus LogicStatus{};
    float StatusTime = 0; // since it chose what to do

    MetalTorrentBehavior Next{}; // what it has made up its mind to do
    float Warning = 0;           // seconds since then
    // Set back to 0 during NormalAttack, so each mine skill starts counting afresh.
    int UseSkillCount = 0;       // volleys of mines so far
};
REFLECT(MetalTorrent, Behavior, LogicStatus, StatusTime)

struct MetalTorrentLogicVariable : UnitLogicVariable<MetalTorrent> {};
REFLECT_DERIVED(MetalTorrentLogicVariable, UnitLogicVariableBase, Value)

namespace {

// Used for the warning, the marked ground and the hits alike, so that what players see agrees with
// where bullets strike.
constexpr float RainReach = 5;
constexpr float MinesReach = 2; // in a crowd they go off where they were thrown

// The buffer of these also marks a torrent as equipped: TakeSecondWeapon looks for those without
// it.
struct MetalTorrentClaymoreBuffer { // mines that may still lie about
    Entity Value;
};
struct MetalTorrentGunRain {
    float Radius;
    int BulletPerFrame;
    float Frames = 0.5f; // that are due; see DamageSystem::Frames()
};

// The mine flies up to 5 sideways and comes down up to 3 above or below the thrower's height.
// Thrown from a Y of 10 with a draw of -2, its ground lies at 8.
Entity TossClaymore(Entity thrower, TeamId team, Float3 at, Random& random) {
    const Entity mine = SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::Claymore, .Position = at, .Owner = thrower});
    Commands().Add(mine, Landmine{thrower, true, 1});
    Commands().Add(mine, team);
    Commands().Add(mine, AttackData{.BasicAtk = Constant::MaxDamage});
    const float aside = random.Float(-5, 5), up = random.Float(5, 10), ground = random.Float(-3, 3);
    Commands().Add(mine, Parabolic{{aside, up, 0}});
    Commands().Add(mine, GroundY{at.Y + ground});
    return mine;
}

// The strength is fixed when the rain begins. The rain is an entity of its own, and BelongsTo
// leads back to the torrent so that its bullets can spare it.
void LetBulletsRain(Entity creator, Float3 at, int atk) {
    constexpr float seconds = 4;
    Commands().Create(MetalTorrentGunRain{RainReach, 2}, Translation{at}, AttackData{.BasicAtk = atk},
                      SetDestroy{seconds}, BelongsTo{creator});
    MarkDanger(creator, at, RainReach, seconds);
}

// All bullets of a frame fall into one cell, and hit whoever is there.
void RainOnOneCell(const MetalTorrentGunRain& rain, Entity creator, const DamageEvent& hit, Random& random) {
    const Float3 at = hit.AttackerPos;
    // Cells are drawn from a square around the rain, but hits need the circle. Somebody 4 across
    // and 4 up is about 5.7 away, outside a radius of 5, and isn't hit though bullets may fall
    // there.
    const int widest = static_cast<int>(std::ceil(rain.Radius));
    const int dx = random.Int(-widest, widest), dy = random.Int(-widest, widest);
    // Rounding down matters left of and below zero: -0.5 belongs to cell -1, where a bare cast
    // would give 0.
    const Float2 cell{std::floor(at.X) + static_cast<float>(dx), std::floor(at.Y) + static_cast<float>(dy)};
    const int key = QuadrantSystem::GetStandardPosHashMapKey(cell);
    // Each bullet hits by itself, so with two a frame somebody in the cell gets the damage twice.
    // The exact spot within the cell is just for the picture.
    for (int i = 0; i < rain.BulletPerFrame; ++i) {
        const Float3 where{cell.X + random.Float(), cell.Y + random.Float(), at.Z};
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::GunRain, .Position = where});
        for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[key])
            if (near.Entity != creator && Distance(near.Pos.Xy(), at.Xy()) < rain.Radius)
                Commands().Append(near.Entity, hit);
    }
}

} // namespace

class MetalTorrentUnitSystem final : public System {
public:
    struct EquipWeaponEvent {
        int WeaponId;
        Engine::Entity Entity;
        Float3 Pos;
        int TotalBullet;
        bool IsSecondary;
        void Action() const { WeaponSystem::CreateWeapon(Entity, WeaponId, Pos, TotalBullet, IsSecondary); }
    };

private:
    void OnUpdate() override;
    void TakeSecondWeapon();
    static MetalTorrentBehavior MakeUpItsMind(Entity torrent, Random& random);
    void TurnToWeapons(float dt);
    void Rain();

    EcsEvent<EquipWeaponEvent> m_EquipWeapon;
};

void MetalTorrentUnitSystem::OnUpdate() {
    TakeSecondWeapon();
    // While bosses talk the torrent's clock and skills stand still, but a rain already begun keeps
    // falling.
    if (!AreBossesTalking()) TurnToWeapons(TimeSystem::DeltaTime());
    Rain();
}

void MetalTorrentUnitSystem::TakeSecondWeapon() {
    ForEach(
        With<MetalTorrent>, Without<Buffer<MetalTorrentClaymoreBuffer>>, [this](Entity entity, const BoneData& bones) {
            // Equipped as the secondary weapon, which is the one that TrackerBullet fires later.
            constexpr int seekers = 49;
            // TurnToWeapons needs this buffer to find the torrent at all, and its presence keeps a
            // second weapon from being handed out.
            Commands().Add(entity, Buffer<MetalTorrentClaymoreBuffer>());
            Commands().Add(entity, Hero{});
            m_EquipWeapon.Add({seekers, entity, bones.RightHandPos + Float3{0, 0, 1}, WeaponSystem::Unlimited, true});
        });
}

MetalTorrentBehavior MetalTorrentUnitSystem::MakeUpItsMind(Entity torrent, Random& random) {
    using enum MetalTorrentBehavior;
    // NormalAttack is among the four, so sometimes it goes on as before and nothing is announced.
    const auto next = static_cast<MetalTorrentBehavior>(random.Int(0, 4));
    if (next == BulletRain) Announce(torrent, "[Boss.BulletRain]", RainReach, BossWarning);
    if (next == ThrowClaymore) Announce(torrent, "[Boss.Mines]", MinesReach, BossWarning);
    if (next != TrackerBullet) return next;
    Commands().Add(torrent, BossIntent{"[Boss.Rockets]"});
    const auto* action = TryGet<AttackAction>(torrent);
    // Without a living target entity the rockets are still chosen; there is just nobody to mark.
    if (action && Exists(action->Target)) MarkVictim(action->Target, torrent, BossWarning);
    return next;
}

void MetalTorrentUnitSystem::TurnToWeapons(float dt) {
    ForEach(Without<Dead>,
            [dt](Entity entity, MetalTorrent& torrent, Buffer<MetalTorrentClaymoreBuffer>& mines, const TeamId& team,
                 const AttackData& attack, const LinkWeaponData& weapons, const Translation& at, Random& random) {
                using enum MetalTorrentBehavior;
                constexpr int mostMines = 11, minesAVolley = 3, lastVolley = 3;
                // A copy, so the branches below judge by what the torrent was doing when the
                // update began. The status is a reference and changes the torrent itself.
                const MetalTorrentBehavior behavior = torrent.Behavior;
                LogicStatus& status = torrent.LogicStatus;
                torrent.StatusTime += dt;
                if (behavior == NormalAttack) {
                    torrent.UseSkillCount = 0;
                    AttacksAsUsual(torrent, dt, [&] { return MakeUpItsMind(entity, random); });
                } else if (status == LogicStatus::Finish) {
                    torrent.Behavior = NormalAttack;
                    Commands().Remove<BossIntent>(entity);
                } else if (status == LogicStatus::Wait) {
                    status = LogicStatus::Running;
                    // Multiplying first keeps whole numbers from losing the factor, as 3 / 4 alone
                    // would be 0. A WeaponAtk of 30 gives 22.
                    if (behavior == BulletRain) LetBulletsRain(entity, at.Value, attack.WeaponAtk * 3 / 4);
                    if (behavior != ThrowClaymore) return;
                    // Entries without a Landmine no longer count. Going backwards keeps RemoveAt
                    // from shifting an entry past the loop.
                    for (int i = mines.Length() - 1; i >= 0; --i)
                        if (!Has<Landmine>(mines[i].Value)) mines.RemoveAt(i);
                    // With 12 or more mines still lying about the skill ends before a throw; with
                    // 11 it goes ahead.
                    if (mines.Length() > mostMines) status = LogicStatus::Finish;
                } else if (behavior == ThrowClaymore) {
                    for (int i = 0; i < minesAVolley; ++i) mines.Add({TossClaymore(entity, team, at.Value, random)});
                    // The count is raised before it is compared, so 1, 2 and 3 go on and 4 ends
                    // it: four volleys, one an update, twelve mines in all.
                    if (++torrent.UseSkillCount > lastVolley) status = LogicStatus::Finish;
                } else {
                    // The rain has been created during Wait, so here it just ends the skill;
                    // rockets are fired in this one update.
                    status = LogicStatus::Finish;
                    if (behavior == TrackerBullet && weapons.SecondaryWeaponEntity)
                        Commands().Add(weapons.SecondaryWeaponEntity, UseWeapon{});
                }
            });
}

void MetalTorrentUnitSystem::Rain() {
    const float frames = DamageSystem::Frames();
    ForEach([frames](Entity entity, MetalTorrentGunRain& rain, const BelongsTo& whose, const AttackData& attack,
                     const Translation& at, Random& random) {
        // The attacker named here is the rain, not the torrent, which is why the creator is passed
        // along separately.
        const DamageEvent hit{.Attacker = entity, .AttackerPos = at.Value, .Damage = static_cast<float>(attack.Atk())};
        // Carries fractions over. From 0.5, updates worth 0.4 frames give 0.9 and no bullets, then
        // 1.3 and one round, with 0.3 left. A long update makes up several rounds.
        for (rain.Frames += frames; rain.Frames >= 1; --rain.Frames) RainOnOneCell(rain, whose.Owner, hit, random);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::MetalTorrentUnitSystem)
