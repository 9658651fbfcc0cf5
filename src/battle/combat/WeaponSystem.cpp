/*
 * Carries weapons in hand or on the back, plays the blows of machetes and spears, and deals their
 * damage. A UseWeapon tag starts a blow, Swing or Thrust advances it through its table of frames,
 * and Hit strikes in the frame where the status is MakeDamage. Guns share the start of an attack,
 * the switching of hands and the dropping, but their aim and shots are handled elsewhere. What a
 * holder has is told by LinkWeaponData, and his AttackData repeats the figures of the weapon in
 * hand.
 */
#include "battle/combat/WeaponSystem.h"

#include "battle/ai/Action.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageSystem.h"
#include "battle/combat/Dead.h"
#include "battle/combat/WeaponData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/UnitData.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {
namespace {

constexpr Float3 BeforeBody{0, 0, -0.01f};

// The place at angle 0; Swing and Thrust add their movement to it.
Float3 RestingPlace(const WeaponData& weapon, const HandleData& handle) {
    return handle.Pos + ReadOnlySpriteData::WeaponHandlePivotArray[weapon.WeaponIndex] + BeforeBody;
}

Float3 FrameAt(const std::vector<Float3>& frames, float progress) {
    // Progress is cut to a whole frame and stays on the last one: in a table of 10, 3.7 shows
    // frame 3 and 12 shows frame 9. The table must not be empty, or size() - 1 would wrap round.
    return frames[std::min(static_cast<size_t>(progress), frames.size() - 1)];
}

// One frame of the table a frame, as there are 30 a second, and more for those who strike faster than once a second.
void Advance(WeaponData& weapon, const AttackData& attack, const std::vector<Float3>& frames, float hitFrame) {
    constexpr float rounding = 0.01f;
    // An interval of 0.5 seconds doubles the pace; one of 2 seconds leaves it at 1, so a slow
    // fighter strikes as fast but waits longer.
    weapon.AttackProgress += DamageSystem::Frames() * std::max(1.0f, 1 / attack.AttackInterval());
    // Progress is a sum of fractions and may end just short of a whole frame. With the rounding,
    // 14.995 counts as 15.
    if (weapon.AttackStatus == WeaponAttackStatus::StartAttack && weapon.AttackProgress + rounding >= hitFrame)
        weapon.AttackStatus = WeaponAttackStatus::MakeDamage;
    if (weapon.AttackProgress + rounding < static_cast<float>(frames.size())) return;
    weapon.AttackProgress = 0;
    weapon.AttackStatus = WeaponAttackStatus::Waiting;
}

void ShowHit(Entity weapon, const WeaponData& data) {
    using enum SpriteSheetParticleValue;
    if (data.Type == WeaponType::Machete) {
        if (Has<Dead>(data.Parent)) return;
        SpriteSheetParticleSystem::CreateParticle(
            {.Id = MacheteWeaponAttack, .Position = {-0.4f, 0.1f, -0.01f}, .Parent = data.Parent});
    } else {
        // The spark sits a little below the top of the spear's picture: 1.5 up for a height of
        // 1.8.
        const float tip = Get<SpriteUv>(weapon).QuadScale.Y - 0.3f;
        SpriteSheetParticleSystem::CreateParticle(
            {.Id = LanceElectric, .Position = {0, tip, -0.01f}, .Parent = weapon});
    }
}

void PassOnBuffs(Entity weapon, const AttackBuffData& buffs, Entity target) {
    // The entity that holds the buffs is shared by all weapons of the kind, so each entry names
    // both the weapon and its target.
    if (!Has<Dead>(target) && !Has<DestroyTag>(target))
        Commands().Append(buffs.BuffEntity, ActingOnEntityBuffer{weapon, target});
}

} // namespace

bool WeaponSystem::IsInHand(Entity weapon, const WeaponData& data) {
    const LinkWeaponData* link = TryGet<LinkWeaponData>(data.Parent);
    // A stunned holder has nothing in hand by this test, which halts his blows in Swing and Thrust
    // and his aim in GunSystem without losing their progress.
    return link && link->WeaponEntity == weapon && !Has<Dizziness>(data.Parent);
}

// Hands are switched first, so that all later steps see the new weapon. BeginAttacks precedes
// Swing and Thrust, and Hit follows them, so a machete's blow starts and lands in one frame.
void WeaponSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    SwitchHands();
    Carry();
    BeginAttacks();
    Swing();
    Thrust();
    Hit();
    Drop();
}

void WeaponSystem::SwitchHands() {
    ForEach(With<SwitchWeapon>, Without<Dead>, [](Entity holder, LinkWeaponData& link, AttackData& attack) {
        const WeaponData* next = TryGet<WeaponData>(link.SecondaryWeaponEntity);
        // The tag stays on until then, so the wish is not lost.
        if (!next || !Has<WeaponData>(link.WeaponEntity)) return; // as soon as there are two
        std::swap(link.WeaponEntity, link.SecondaryWeaponEntity);
        // The pointer was taken before the swap and so belongs to the weapon that is now in hand.
        attack.WeaponAtk = next->WeaponAtk;
        attack.WeaponAttackDistance = next->WeaponAttackDistance;
        attack.WeaponAttackInterval = next->WeaponAttackInterval;
        Commands().Remove<SwitchWeapon>(holder);
    });
}

void WeaponSystem::Carry() {
    ForEach([](Entity weapon, const WeaponData& data, Translation& at, Rotation& rotation) {
        const LinkWeaponData* link = TryGet<LinkWeaponData>(data.Parent);
        const BoneData* bones = TryGet<BoneData>(data.Parent);
        if (!link || link->SecondaryWeaponEntity != weapon || !bones || Has<Dead>(data.Parent)) return;
        // Behind the body, as a greater Z lies further back; the weapon in hand has a slightly
        // negative one.
        at.Value = bones->BackPos + Float3{0, 0, 0.1f};
        rotation.Value = Quaternion::RotateZ(-Pi / 4);
    });
    // It vanishes with whoever holds it.
    ForEach([](Entity weapon, const WeaponData& data, const SpriteColor& color) {
        const SpriteColor* holder = TryGet<SpriteColor>(data.Parent);
        // Compared first, so that the colour is edited only when the opacity differs.
        if (holder && holder->Value.W != color.Value.W) Edit<SpriteColor>(weapon)->Value.W = holder->Value.W;
    });
}

void WeaponSystem::BeginAttacks() {
    ForEach(With<UseWeapon>, Without<Dead>, [](Entity weapon, WeaponData& data) {
        data.AttackStatus = WeaponAttackStatus::StartAttack;
        data.AttackProgress = 0; // the end of the blow before would swallow this one
        // One tag is one blow.
        Commands().Remove<UseWeapon>(weapon);
    });
}

// Round the grip. The blow lands at once.
void WeaponSystem::Swing() {
    const std::vector<Float3>& turns = ReadOnlySpriteData::MacheteAttackRotationArray;
    ForEach(With<MacheteData>, Without<DestroyTag>,
            [&](Entity entity, WeaponData& weapon, Translation& at, Rotation& rotation, const HandleData& handle) {
                if (!IsInHand(entity, weapon)) return;
                // The angle at rest, kept while no blow is under way.
                float angle = Pi / 4;
                const AttackData* attack = TryGet<AttackData>(weapon.Parent);
                if (attack && weapon.AttackStatus != WeaponAttackStatus::Waiting) {
                    angle = FrameAt(turns, weapon.AttackProgress).Z;
                    // The blow is due at frame 0, so the first step already sets MakeDamage. The
                    // angle was read before it, so the first frame is shown too.
                    Advance(weapon, *attack, turns, 0);
                }
                const float radius = std::abs(ReadOnlySpriteData::WeaponHandlePivotArray[weapon.WeaponIndex].Y);
                // The grip stays where it is while the blade turns. With a radius of 0.5, the
                // resting angle of Pi / 4 shifts it by about {0.35, 0.15}.
                at.Value = RestingPlace(weapon, handle) + Float3{std::sin(angle), 1 - std::cos(angle)} * radius;
                rotation.Value = Quaternion::RotateZ(angle);
            });
}

// The blow lands in the middle.
void WeaponSystem::Thrust() {
    const std::vector<Float3>& moves = ReadOnlySpriteData::SpearAttackPositionArray;
    const std::vector<Float3>& turns = ReadOnlySpriteData::SpearAttackRotationArray;
    ForEach(With<SpearData>, Without<DestroyTag>,
            [&](Entity entity, WeaponData& weapon, Translation& at, Rotation& rotation, const HandleData& handle) {
                if (!IsInHand(entity, weapon)) return;
                Float3 move, turn;
                const AttackData* attack = TryGet<AttackData>(weapon.Parent);
                if (attack && weapon.AttackStatus != WeaponAttackStatus::Waiting) {
                    move = FrameAt(moves, weapon.AttackProgress);
                    turn = FrameAt(turns, weapon.AttackProgress);
                    // The table of turns sets the length of the blow: with 20 frames it lands at
                    // frame 10. Should the moves be fewer, FrameAt holds their last one.
                    Advance(weapon, *attack, turns, static_cast<float>(turns.size()) / 2);
                }
                at.Value = RestingPlace(weapon, handle) + move;
                rotation.Value = Quaternion::Euler(turn);
            });
}

void WeaponSystem::Hit() {
    ForEach(WithAny<MacheteData, SpearData>, Without<DestroyTag>,
            [](Entity entity, WeaponData& weapon, const LocalToWorld& world, const AttackBuffData* buffs) {
                if (weapon.AttackStatus != WeaponAttackStatus::MakeDamage) return;
                // Set before anything else, so that a blow lands once. It is also spent, and
                // shown, when the holder has no target any more.
                weapon.AttackStatus = WeaponAttackStatus::Attacked;
                ShowHit(entity, weapon);
                const AttackAction* action = TryGet<AttackAction>(weapon.Parent);
                const AttackData* attack = TryGet<AttackData>(weapon.Parent);
                if (!action || !attack) return;
                // The target is the one he has now, not the one he had when the blow began. The
                // position handed over is that of the weapon.
                DamageSystem::Strike(action->Target, {.Attacker = weapon.Parent,
                                                      .AttackerPos = world.Value.Position(),
                                                      .Damage = static_cast<float>(attack->Atk()),
                                                      .LeechLife = attack->LeechLife,
                                                      .RepulseForce = attack->AttackRepulseForce});
                if (buffs) PassOnBuffs(entity, *buffs, action->Target);
            });
}

// The dead drop everything, the living only what they have in hand.
void WeaponSystem::Drop() {
    ForEach(WithAny<DropWeapon, Dead>, [](Entity holder, const LinkWeaponData& link, AttackData& attack) {
        // Without a weapon its share of the attack is gone as well.
        attack.WeaponAtk = 0;
        attack.WeaponAttackDistance = attack.WeaponAttackInterval = 0;
        Commands().Remove<LinkWeaponData>(holder);
        Commands().Add(link.WeaponEntity, DestroyTag{});
    });
    // A loop of its own, as the one above passes over holders without a weapon, who would keep the
    // tag.
    ForEach(With<DropWeapon>, [](Entity holder) { Commands().Remove<DropWeapon>(holder); });
    ForEach(Without<DestroyTag>, [](Entity weapon, const WeaponData& data) {
        // This catches what the first loop does not reach: the weapon on a dead holder's back, and
        // those whose holder no longer exists.
        if (!Has<Translation>(data.Parent) || Has<Dead>(data.Parent)) Commands().Add(weapon, DestroyTag{});
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::WeaponSystem)
