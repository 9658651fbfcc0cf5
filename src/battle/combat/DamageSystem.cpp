/*
 * Takes the DamageEvents waiting in each victim's buffer and turns them into lost hit points,
 * gains, deaths and broken things. A frame runs in a fixed order: healing and the visible
 * reactions read the buffers first, then armour, shields and invulnerability take hits out of
 * them, and what is left reaches units, doors, weapons and other things. Whoever applies the hits
 * also clears them, so a step that needs to see them must come earlier. Blood and opened buildings
 * are put into event queues, whose Action methods do the work.
 */
#include "battle/combat/DamageSystem.h"

#include "battle/ai/Action.h"
#include "battle/bosses/Boss.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Armor.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/combat/OutOfBattleData.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/AudioData.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/effects/ProxyParticleSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/BuildingData.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/PathSearch.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "playerdata/UserData.h"

namespace Dusktide {
namespace {

float Stat(StatType stat) { return LevelAttempt::Current().GetStatValue(stat); }

// The buffer must not be empty. The hit is copied out before its place is removed.
DamageEvent TakeLast(Buffer<DamageEvent>& hits) {
    const DamageEvent last = hits[hits.Length() - 1];
    hits.RemoveAt(hits.Length() - 1);
    return last;
}

// The outermost layer takes all hits, the last first, until one breaks it. That one is spent too.
void WearArmor(Buffer<ArmorData>& layers, Buffer<DamageEvent>& hits, ZombieArmorData& armor) {
    float& hp = layers[layers.Length() - 1].Hp.CurrentValue;
    while (!hits.Empty()) {
        const float damage = TakeLast(hits).Damage;
        // A layer with 50 left that meets hits of 20 and 30 keeps 30 after the first and breaks at
        // the second, since equal is enough. Damage beyond the layer's strength is lost, but hits
        // not yet taken stay in the buffer and go on to the shield and the unit in this same
        // frame.
        if (hp > damage) {
            hp -= damage;
            continue;
        }
        layers.RemoveAt(layers.Length() - 1);
        armor.IsInLockTime = true;
        return;
    }
}

void WearShield(DefenseShield& shield, Buffer<DamageEvent>& hits) {
    while (!hits.Empty() && !shield.IsProportionZero) {
        const float damage = TakeLast(hits).Damage;
        // Must be decided before the value is reduced. A shield of 10 hit for 15 is used up and
        // the other 5 are lost; only hits still in the buffer go further.
        shield.IsProportionZero = shield.GetShieldValue() <= damage;
        shield.ReduceShieldValue(std::min(damage, shield.GetShieldValue()));
    }
}

// Whoever strikes at somebody invulnerable or is still far from its target had better deal with its attacker.
bool ShouldTurnOnAttacker(const AttackAction& action, Float3 at) {
    constexpr float patience = 5;
    constexpr int far = 25; // 10 a cell, 14 across a corner
    if (Has<LockHp>(action.Target)) return true;
    // Patience counts only for one who is still walking; whoever has begun to strike stays with
    // his target.
    if (action.FocusTime <= patience || action.AttackStatus != AttackStatus::MoveToTarget) return false;
    // Two cells in a straight line cost 20 and are near; three cost 30 and are far. One straight
    // and one diagonal cost 24, which is still near.
    return PathSearch::CalcHCost(MapSystem::PathFindingGrid.GetXY(at), action.Pos) >= far;
}

struct Wounds {
    float Blood = 0; // as much as the player gets out of them: zombies draw more than others
    bool HasMissed = false;
};
Wounds Hurt(float& hp, const Buffer<DamageEvent>& hits, DefenseData defense, Random& random) {
    constexpr float bloodWithoutTeeth = 0.3f;
    Wounds wounds;
    for (const DamageEvent& hit : hits) {
        const bool misses = random.Float() < hit.MissProbability;
        // A negative defence makes hits worse: at -0.5 a hit of 10 deals 15. A miss deals nothing,
        // and so neither heals nor draws blood.
        const float dealt = (misses ? 0 : hit.Damage) * (1 - defense.Value);
        hp -= dealt;
        // The attacker is paid from what was really dealt: a LeechLife of 0.2 on 15 gives 3. Heal
        // has already run in this frame, so a later one hands it out.
        if (const float heal = hit.LeechLife * dealt; heal > 0) Commands().Append(hit.Attacker, RestoreHpEvent{heal});
        // An attacker without UnitData, such as a flying boomerang, hurts but draws no blood. Of
        // 15 dealt, a zombie draws 15 and any other unit 4.5.
        if (const UnitData* attacker = TryGet<UnitData>(hit.Attacker))
            wounds.Blood += attacker->UnitType == UnitType::Zombie ? dealt : dealt * bloodWithoutTeeth;
        wounds.HasMissed |= misses;
    }
    return wounds;
}

void ShowMiss(Float3 at) {
    constexpr Float3 inFront{0, 0, -0.01f};
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::MissTip, .Position = at + inFront});
}

void Earn(CurrencyType type, float amount) { UserDataModifySystem::GetCurrencyTypeParallelWriter(type).Add(amount); }

void CallHelp(Entity human, UnitData& unit, Float3 at) {
    constexpr int hitsBetweenCalls = 30;
    // Goes down once per frame in which the human was hit, however many hits that frame brought.
    // After a call the next 30 such frames are silent and the 31st calls again.
    if (unit.CoolTimeForCallHelp > 0) {
        --unit.CoolTimeForCallHelp;
        return;
    }
    unit.CoolTimeForCallHelp = hitsBetweenCalls;
    DamageSystem::CallForHelpMultiHashMap.Add(QuadrantSystem::GetQuadrantPosHashMapKey(at), {human, at});
    if (!Has<Hero>(human)) BubbleSystem::CreateBubble({human, Emoji::help, 3}); // who would never say it aloud
}

struct DeathGains {
    float Brain, Energy, Recycling;
};
void Die(Entity entity, UnitData& unit, const DeathGains& gains) {
    Commands().Add(entity, Dead{});
    Commands().Create(AudioData{}, FallDown{});
    unit.SwitchAnim(UnitAnimType::Dead);
    // Whoever is not human gives back a share of its cost: 40 at a recycling of 0.25 is 10. Humans
    // bring fixed amounts of brain and energy instead.
    if (unit.UnitType != UnitType::Human) return Earn(CurrencyType::Energy, unit.EnergyCost * gains.Recycling);
    Earn(CurrencyType::Brain, gains.Brain);
    Earn(CurrencyType::Energy, gains.Energy);
}

// What nobody is left to defend breaks under fifty blows, so that a battle ends soon after it is decided.
bool IsHurt(Value& hp, Buffer<DamageEvent>& hits) {
    // Something already at zero reports no hurt, so the callers don't break it a second time.
    if (hits.Empty() || hp.CurrentValue <= 0) return false;
    // With no enemies left, a door of 200 hit points loses at least 4 per hit. Before that the
    // lower bound is 0, so a negative damage can't heal.
    const float least = LevelAttempt::Current().EnemyCount > 0 ? 0 : hp.OriginalValue / 50;
    for (const DamageEvent& hit : hits) hp.CurrentValue -= std::max(hit.Damage, least);
    hits.Clear();
    return true;
}

} // namespace

void DamageSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    // Calls are gathered while units are hurt and stay readable until this point of the next run.
    CallForHelpMultiHashMap.Clear();
    Heal(dt);
    ShowHits();
    AbsorbHits(dt);
    HurtUnits();
    HurtThings();
}

void DamageSystem::Strike(Entity target, DamageEvent blow) {
    // Replaces whatever chance to miss the caller had put into the blow.
    if (const Blinding* blinding = TryGet<Blinding>(blow.Attacker)) blow.MissProbability = blinding->MissProbability;
    Commands().Append(target, blow);
}

void DamageSystem::Heal(float dt) {
    constexpr float rest = 5; // seconds without a fight until wounds begin to close
    const float regeneration = Stat(StatType::RestoreHealthAfterOutBattle);
    ForEach(With<ZombieData>, Without<Dead>,
            [=](Entity zombie, OutOfBattleData& data, const Buffer<DamageEvent>& hits, const AttackAction* action) {
                const bool isBusy = !hits.Empty() || (action && action->AttackStatus == AttackStatus::AttackTarget);
                const bool wasOut = data.IsOut;
                data.Time = isBusy ? 0 : data.Time + dt;
                data.IsOut = data.Time > rest;
                // The component is added and removed only when the state changes. It keeps the
                // regeneration of that moment, in hit points per second, which the next loop
                // multiplies by the frame's time.
                if (data.IsOut && !wasOut) Commands().Add(zombie, RestoreHpData{regeneration});
                if (!data.IsOut && wasOut) Commands().Remove<RestoreHpData>(zombie);
            });
    ForEach(Without<Dead>, [dt](HPData& hp, const RestoreHpData& restore) { hp.Restore(restore.RestoreValue * dt); });
    ForEach(Without<Dead>, [](HPData& hp, Buffer<RestoreHpEvent>& gifts) {
        for (const RestoreHpEvent& gift : gifts) hp.Restore(gift.Value);
        hp.Restore(0); // what blood sharing has given beyond its own measure is lost
        gifts.Clear();
    });
}

// Also of hits that do no harm.
void DamageSystem::ShowHits() {
    ForEach(Without<Dead>, [](SpriteColor& color, const Buffer<DamageEvent>& hits) {
        if (!hits.Empty()) color.WhiteProgress = 0.8f;
    });
    ForEach(Without<Dead>,
            [](Entity entity, Buffer<ForceBuffer>& forces, const Translation& at, const Buffer<DamageEvent>& hits) {
                if (hits.Empty()) return;
                // Only the first hit pushes, and only if no other force is at work. The direction
                // leads away from the attacker.
                if (forces.Empty()) forces.Add({hits[0].RepulseForce, NormalizeSafe(at.Value - hits[0].AttackerPos)});
                Commands().Add(entity, Shake{0.2f, 1});
            });
}

void DamageSystem::AbsorbHits(float dt) {
    // Comes before the layers are worn, so a lock that begins in this frame starts to count in the
    // next one.
    ForEach(With<ArmorHpSetState>, Without<Dead>, [dt](ZombieArmorData& armor) {
        if (!armor.IsInLockTime) return;
        armor.CurrentLockHpWaitTime += dt;
        if (armor.CurrentLockHpWaitTime < armor.LockHpInterval) return;
        armor.CurrentLockHpWaitTime = 0;
        armor.IsInLockTime = false;
    });
    ForEach(With<ArmorHpSetState>, Without<Dead>,
            [](Buffer<DamageEvent>& hits, ZombieArmorData& armor, Buffer<ArmorData>& layers, DefenseData& defense) {
                // While the lock after a broken layer lasts, all new hits are dropped, so a quick
                // series of blows can't strip several layers at once.
                if (armor.IsInLockTime) return hits.Clear();
                constexpr float naked = -0.5f;
                // Set before the layers are worn: in the frame in which the last one breaks the
                // defence is still 0, and the half more damage for the naked comes later.
                defense.Value = layers.Empty() ? naked : 0;
                if (!layers.Empty()) WearArmor(layers, hits, armor);
            });
    ForEach([](Buffer<DamageEvent>& hits, DefenseShield& shield) {
        if (shield.OriginalHpValue > 0) WearShield(shield, hits);
    });
    // Last on purpose: armour and shields wear down even on someone invulnerable, and only what
    // got past them is thrown away.
    ForEach(With<LockHp>, Without<BuffCreator>, [](Buffer<DamageEvent>& hits) { hits.Clear(); });
}

void DamageSystem::HurtUnits() {
    const float bloodDrawn = Stat(StatType::DrawBloodIncrease);
    const DeathGains gains{Stat(StatType::DrawBrainIncrease), Stat(StatType::CollectEnergyByKill),
                           Stat(StatType::EnergyRecycle)};
    ForEach(Without<Dead>,
            [=, this](Entity entity, UnitData& unit, HPData& hp, Buffer<DamageEvent>& hits, const DefenseData& defense,
                      const Translation& at, const AttackAction* action, AttackEvaluate* evaluate, Random& random) {
                if (hits.Empty()) return;
                const float hpBefore = hp.Hp.CurrentValue;
                const Wounds wounds = Hurt(hp.Hp.CurrentValue, hits, defense, random);
                if (wounds.HasMissed) ShowMiss(at.Value);
                // The latest hit decides whom to turn on. Read it before the buffer is cleared
                // below.
                const Entity attacker = hits[hits.Length() - 1].Attacker;
                const bool canBeFought = Has<UnitData>(attacker); // a cloud of poison can't
                if (action && evaluate && canBeFought && ShouldTurnOnAttacker(*action, at.Value))
                    evaluate->Target = attacker;
                hits.Clear();

                // Nobody gives more blood than the hit points he had: 30 drawn from someone with
                // 10 left counts as 10.
                const float blood = std::max(0.0f, std::min(hpBefore, wounds.Blood));
                const bool splashes = random.Percent(80);
                if (splashes || blood / hpBefore >= 0.5f) m_SpawnBloods.Add({at.Value, random.Int(3, 6)});
                if (unit.UnitType == UnitType::Human) {
                    Earn(CurrencyType::Blood, blood * bloodDrawn);
                    unit.Offensive += 0.5f;
                    CallHelp(entity, unit, at.Value);
                }
                // Dead is added only here, after the gains for the wounds, so the last blow still
                // yields blood. From then on Without<Dead> keeps the unit out of this loop and it
                // can't pay twice.
                if (hp.Hp.CurrentValue > 0) return;
                Die(entity, unit, gains);
                m_SpawnBloods.Add({at.Value, 6});
            });
}

// Doors, weapons and things neither dodge nor resist.
void DamageSystem::HurtThings() {
    ForEach(Without<Dead>, [this](Entity entity, HPData& hp, Buffer<DamageEvent>& hits, const DoorData& door) {
        if (!IsHurt(hp.Hp, hits)) return;
        if (hp.Hp.CurrentValue > 0) return Commands().Add(entity, Shake{0.2f, 1});
        Commands().Add(entity, DestroyTag{});
        Commands().Add(entity, OnBreakDoor{});
        // The building is opened by the queued event, not here in the middle of the loop.
        m_OnOpenBuildingEvents.Add({door.BelongBuilding, entity});
    });
    ForEach(Without<Dead>, [](Entity entity, HPData& hp, Buffer<DamageEvent>& hits, const WeaponData& weapon) {
        if (!IsHurt(hp.Hp, hits) || hp.Hp.CurrentValue > 0) return;
        // The holder is told to drop it, while Dead on the weapon itself keeps it from being
        // broken again.
        Commands().Add(weapon.Parent, DropWeapon{});
        Commands().Add(entity, Dead{});
    });
    // Leaves out the kinds handled above, which have their own ways to end, and what is already
    // marked for removal.
    ForEach(Without<DoorData, UnitData, WeaponData, Dead, DestroyTag>,
            [](Entity entity, HPData& hp, Buffer<DamageEvent>& hits) {
                if (IsHurt(hp.Hp, hits) && hp.Hp.CurrentValue <= 0) Commands().Add(entity, DestroyTag{});
            });
}

void DamageSystem::SpawnBlood::Action() const {
    Engine::World::Current().FindSystem<ProxyParticleSystem>()->Spawn(WorldPos.Xy(), Count);
}

// The door is still there in this frame.
void DamageSystem::OnOpenBuildingEvent::Action() const {
    UserData::Instance().AnalyzeData.EventKey("DestroyDoor", 1);
    // The cells are freed even if the building itself no longer exists; only the steps after the
    // check below need it.
    if (const auto* cells = TryGet<Buffer<ReleasePosBuffer>>(Door))
        for (const ReleasePosBuffer& cell : *cells) QuadrantSystem::UnlockGrid(cell.Pos.X, cell.Pos.Y);
    BuildingData* building = Edit<BuildingData>(Building);
    if (!building) return;
    building->IsOpen = true;
    QuadrantSystem::ResetMapBuilding();
}

} // namespace Dusktide

SYSTEM(Dusktide::DamageSystem)
