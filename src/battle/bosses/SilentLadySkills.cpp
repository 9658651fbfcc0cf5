/*
 * Runs the Silent Lady's four skills from choice to effect. ChooseSkill draws one by weight and
 * Begin shows its warning; UseSkill then counts SkillTime and lets the skill loose when the
 * warning is over. What a skill leaves behind (marks on victims, beams, barriers, zones of
 * silence) lives on entities of its own and is moved on by the later steps of the update.
 * SilentLady::Skill ties it together: while it isn't None no other skill can begin, and TurnBeams
 * reads it to know whether the glow still burns.
 */
#include "battle/bosses/SilentLady.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/CreateEffect.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/VehicleData.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

struct BarrierProjectionData {
    Entity NodeEntity;
};
struct CapturedByLady { // and will die in so many seconds
    using Rare = void;
    // Looked at again when the time is up, since she may have died meanwhile.
    Entity Lady;
    float Seconds;
};
struct RulingBeam {};

constexpr Float3 SilenceAt{0, 2, 0}; // from her
constexpr float SilenceReach = 10, GlowReach = 20;
constexpr float GlowStands = 2, GlowSweeps = 0.5f; // seconds

// To the lower left at first; then it sweeps to the lower right.
Float2 WayOfGlow(float skillTime) {
    // Stays 0 through the warning and the two seconds of standing, then grows to 1 within half a
    // second. A quarter of a second into the sweep it is 0.5, which makes the vector below {0,
    // -1}, straight down.
    const float swept = std::clamp((skillTime - BossWarning - GlowStands) / GlowSweeps, 0.0f, 1.0f);
    return NormalizeSafe(Float2{2 * swept - 1, -1});
}

} // namespace

void SpreadSilence(Entity boss, Float3 at, const SilentZone& zone) {
    Commands().Create(Translation{at}, LocalToWorld{}, zone, BelongsTo{boss});
}

// What she does from behind her statue: one thing at a time, and each is seen a second before.
class SilentLadySkillSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // While bosses talk, cooldowns, warnings, barriers and zones all stand still.
        if (!MapSystem::DataValid || dt <= 0 || AreBossesTalking()) return;
        // Choosing comes before using, so a skill that begins now already counts this step's time
        // towards its warning.
        ChooseSkill(dt);
        UseSkill(dt);
        Take(dt);
        TurnBeams();
        FlyBarriers(dt);
        Silence(dt);
    }

    void ChooseSkill(float dt);
    static SilentLadySkill Pick(SilentLady& lady, Random& random);
    void Begin(Entity lady, SilentLady& data, LadyProtectedStatue& statue, SilentLadySkill skill, Float3 at);
    void UseSkill(float dt);
    static void MarkFarthest(Entity lady, Float3 at);
    void Take(float dt);
    static void ProjectBarrier(Entity lady, const Buffer<ExistenceNode>& nodes, Float3 at, TeamId team, Random& random);
    static void Glow(Entity lady, Float3 at, float seconds, float dt);
    void TurnBeams();
    void FlyBarriers(float dt);
    void Silence(float dt);

    // Filled when a warning is over, not when it begins.
    EcsEvent<SealControls> m_Seals;
    EcsEvent<CreateEffect> m_Effects;
};

void SilentLadySkillSystem::ChooseSkill(float dt) {
    ForEach(
        Without<Dead, SilentLadyRestoreCoverState>,
        [dt, this](Entity lady, SilentLady& data, LadyProtectedStatue& statue, const Translation& at, Random& random) {
            constexpr float whenNoneIsReady = 10;
            // Cooldowns run on every step, also while another skill is in use.
            for (SilentLadySkillData* skill : data.Skills()) skill->CoolDown(dt);
            data.CurrentAtkCount += dt;
            if (data.CurrentAtkCount < data.EnterAtkCount) return;
            data.CurrentAtkCount = 0;
            // The next pause is drawn afresh each time: with X = 3 and Y = 5 it lies between 3 and
            // 6 seconds.
            data.EnterAtkCount = random.Float(data.NormalAtkCount.X, data.NormalAtkCount.Y + 1);
            const SilentLadySkill skill = Pick(data, random);
            if (skill != SilentLadySkill::None) return Begin(lady, data, statue, skill, at.Value);
            // Reached for each None that Pick returns: no skill ready, no weights, or one still in
            // use.
            for (SilentLadySkillData* waiting : data.Skills()) waiting->AddWaitTime(whenNoneIsReady);
        });
}

// By weight; if that one isn't ready, the first that is.
SilentLadySkill SilentLadySkillSystem::Pick(SilentLady& lady, Random& random) {
    const auto skills = lady.Skills();
    if (lady.Skill != SilentLadySkill::None) return SilentLadySkill::None;
    int weights = 0;
    for (const SilentLadySkillData* skill : skills) weights += skill->Weight;
    if (weights <= 0) return SilentLadySkill::None;
    // Walks the weights until the draw falls below zero. With weights 3, 1, 2 and a draw of 3, the
    // first leaves 0 and the second leaves -1, so the second is picked. The draw must be less than
    // the sum, or the walk would leave the array.
    int draw = random.Int(0, weights);
    size_t picked = 0;
    while ((draw -= skills[picked]->Weight) >= 0) ++picked;
    // The fallback goes by order, not by weight, so earlier skills are favoured when the drawn one
    // is cooling down.
    if (!skills[picked]->IsCanUse)
        for (picked = 0; picked < skills.size() && !skills[picked]->IsCanUse;) ++picked;
    // If none is ready, picked equals skills.size(), and the callers' test relies on None having
    // that value.
    return static_cast<SilentLadySkill>(picked);
}

void SilentLadySkillSystem::Begin(Entity lady, SilentLady& data, LadyProtectedStatue& statue, SilentLadySkill skill,
                                  Float3 at) {
    // Indexed by the skill, as Skills() is, so the enum, this list and that array must keep the
    // same order.
    constexpr const char* intents[]{"[Boss.Silence]", "[Boss.Capture]", "[Boss.Barrier]", "[Boss.Glow]"};
    SilentLadySkillData& record = *data.Skills()[static_cast<size_t>(skill)];
    record.IsCanUse = false;
    // Cleared by UseSkill when the skill is over, together with data.Skill and the BossIntent.
    record.IsUsingState = true;
    statue.Restore(record.RestoreDurable);
    data.Skill = skill;
    data.SkillTime = 0;
    Commands().Add(lady, BossIntent{intents[static_cast<size_t>(skill)]});
    // The same spot and reach that UseSkill gives the zone, so the warning shows just what will be
    // silenced.
    if (skill == SilentLadySkill::AreaSilent) MarkDanger(lady, at + SilenceAt, SilenceReach, BossWarning);
    // Victims are chosen now, not when the warning ends, so moving closer to her afterwards saves
    // nobody.
    if (skill == SilentLadySkill::AbilityCapture) MarkFarthest(lady, at);
    if (skill != SilentLadySkill::RulingGlow) return;
    // As long as the whole skill in UseSkill; the two sums must stay equal for the pictures to end
    // with it. The reach is 290 / 64, about 4.53, so GlowRange is scaled by about 4.41 to reach
    // 20.
    constexpr float seconds = BossWarning + GlowStands + GlowSweeps, drawnReach = 290 / 64.0f;
    m_Effects.Add({at, 2, seconds});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_rulingGlow,
                                               .Parent = lady,
                                               .Owner = lady,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::GlowRange,
                                               .Position = at + Float3{0, -GlowReach, 1},
                                               .Scale = Float3{1, 1, 1} * (GlowReach / drawnReach),
                                               .Owner = lady,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

void SilentLadySkillSystem::UseSkill(float dt) {
    // While she restores her cover a begun skill pauses, since SkillTime doesn't move; marks,
    // barriers and zones go on.
    ForEach(Without<Dead, SilentLadyRestoreCoverState>,
            [dt, this](Entity lady, SilentLady& data, const Buffer<ExistenceNode>& nodes, const Translation& at,
                       const TeamId& team, Random& random) {
                using enum SilentLadySkill;
                constexpr float glowSeconds = BossWarning + GlowStands + GlowSweeps;
                if (data.Skill == None) return;
                data.SkillTime += dt;
                // Called from the first step of the warning on, and before the test for the end,
                // so that the last step burns too. Glow itself ignores the time of the warning.
                if (data.Skill == RulingGlow) Glow(lady, at.Value, data.SkillTime, dt);
                if (data.SkillTime < (data.Skill == RulingGlow ? glowSeconds : BossWarning)) return;
                if (data.Skill == AreaSilent) {
                    m_Seals.Add({.Slots = 2, .Seconds = 5});
                    m_Effects.Add({at.Value + SilenceAt, 1, 3});
                    SpreadSilence(lady, at.Value + SilenceAt, {SilenceReach, 3, 0.1f, 5, false});
                }
                // The killing is left to Take, whose marks run for the same BossWarning.
                if (data.Skill == AbilityCapture) m_Seals.Add({.Skills = 1, .Seconds = 7});
                if (data.Skill == BarrierProjection) ProjectBarrier(lady, nodes, at.Value, team, random);
                // Must come before data.Skill is set to None, as it is the index here.
                data.Skills()[static_cast<size_t>(data.Skill)]->IsUsingState = false;
                data.Skill = None;
                Commands().Remove<BossIntent>(lady);
            });
}

// Those farthest from her feel safest.
void SilentLadySkillSystem::MarkFarthest(Entity lady, Float3 at) {
    constexpr int reach = 16;
    int left = 7;
    const int key = QuadrantSystem::GetStandardPosHashMapKey(at);
    // From the outermost ring inwards, so that the farthest are marked first, until seven are.
    for (int ring = reach; ring > 0 && left > 0; --ring)
        QuadrantSystem::VisitRing(QuadrantSystem::EntityNativeMultiHashMap, key, ring, [&](const QuadrantData& near) {
            // Someone found in ring 16 counts only when nearer than 16, measured on the flat.
            if (Distance(near.Pos.Xy(), at.Xy()) >= static_cast<float>(ring)) return true;
            if (near.TeamId != Constant::PlayerZombieTeamId) return true;
            Commands().Add(near.Entity, CapturedByLady{lady, BossWarning});
            MarkVictim(near.Entity, lady, BossWarning);
            // False after the seventh ends the visit, and left then ends the loop over the rings.
            return --left > 0;
        });
}

void SilentLadySkillSystem::Take(float dt) {
    ForEach(Without<Dead>, [dt](Entity victim, CapturedByLady& captured, const Translation& at) {
        if ((captured.Seconds -= dt) > 0) return;
        // Taken off before the lady is looked at, so that a victim spared by her death doesn't
        // keep the mark.
        Commands().Remove<CapturedByLady>(victim);
        if (!Exists(captured.Lady) || Has<Dead>(captured.Lady)) return;
        Commands().Append(victim, DamageEvent{.Attacker = captured.Lady,
                                              .AttackerPos = at.Value,
                                              .Damage = static_cast<float>(Constant::MaxDamage)});
    });
}

// It flies to one of the nodes, throws aside whoever is in its way, and closes around it.
void SilentLadySkillSystem::ProjectBarrier(Entity lady, const Buffer<ExistenceNode>& nodes, Float3 at, TeamId team,
                                           Random& random) {
    Entity chosen;
    // Each node that can be shielded replaces the one before, and a coin decides whether to stop
    // there. With three such nodes and a fair coin the chances are 1/2, 1/4 and 1/4; the last is
    // taken whatever the coin says, so one is found if there is any.
    for (const ExistenceNode& node : nodes) {
        if (!CanShieldNode(node.NodeEntity)) continue;
        chosen = node.NodeEntity;
        if (random.Coin()) break;
    }
    // With no node to shield no barrier flies, but the skill counts as used.
    if (!chosen) return;
    const Entity barrier =
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_barrierProjection,
                                                   .Position = at,
                                                   .Owner = lady,
                                                   .UseCustomLifeTime = true});
    Commands().Add(barrier, BarrierProjectionData{chosen});
    Commands().Add(barrier, team);
    Commands().Add(barrier, SpeedData(15, at));
    Commands().Add(barrier, VehicleData{});
    Commands().Add(barrier, ColliderData{{0, 0.5f}, {2, 1}});
}

// It burns where it stands. When it sweeps it kills the first whom it meets.
void SilentLadySkillSystem::Glow(Entity lady, Float3 at, float seconds, float dt) {
    constexpr float drawnLength = 5, quickly = 1 / 30.0f;
    const float burns = seconds - BossWarning;
    if (burns <= 0) return;
    const Float2 way = WayOfGlow(seconds);
    // Time grows by dt a step, so burns is no greater than dt only on the first step after the
    // warning, and just one beam is made.
    if (burns <= dt) {
        const Entity beam = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::GlowBeam,
                                                                       .Position = at + Float3{0, 0, -10},
                                                                       .Scale = {1, GlowReach / drawnLength, 1},
                                                                       .Owner = lady,
                                                                       .UseCustomLifeTime = true,
                                                                       .LifeTime = GlowStands + GlowSweeps});
        Commands().Add(beam, RulingBeam{});
        Commands().Add(beam, Rotation{Quaternion::FromUpTo(way)});
    }
    const bool sweeps = burns > GlowStands;
    // Blows come every quarter of a second while it stands, and far quicker in the sweep, so that
    // the turning beam doesn't skip over anyone.
    const float blow = SecondsOfBlow(burns, dt, sweeps ? quickly : 0.25f);
    // A standing blow worth 0.25 seconds does 12.5 damage.
    const float damage = sweeps ? static_cast<float>(Constant::MaxDamage) : 50 * blow;
    // Starting as true when no blow is due skips the search altogether.
    bool hasMet = blow <= 0;
    for (float far = 1; far <= GlowReach && !hasMet; ++far)
        for (const QuadrantData& near :
             QuadrantSystem::EntityNativeMultiHashMap[QuadrantSystem::GetStandardPosHashMapKey(at.Xy() + way * far)]) {
            if (near.TeamId != Constant::PlayerZombieTeamId) continue;
            Commands().Append(near.Entity, DamageEvent{.Attacker = lady, .AttackerPos = at, .Damage = damage});
            // Stays false while the beam stands, so that it burns along its whole length. In the
            // sweep it ends the walk outwards, but only after the current cell, so all zombies in
            // that cell are hit.
            hasMet |= sweeps;
        }
}

void SilentLadySkillSystem::TurnBeams() {
    ForEach(With<RulingBeam>, [](const BelongsTo& whose, Rotation& rotation) {
        const auto* lady = TryGet<SilentLady>(whose.Owner);
        // Once the skill is over the beam keeps its last direction until it goes.
        if (!lady || lady->Skill != SilentLadySkill::RulingGlow) return;
        // The same function and time as in Glow, so the picture lies where the damage is done.
        const Float2 way = WayOfGlow(lady->SkillTime);
        rotation.Value = Quaternion::FromUpTo(way);
    });
}

void SilentLadySkillSystem::FlyBarriers(float dt) {
    ForEach([dt](Entity barrier, const BarrierProjectionData& data, const SpeedData& speed, Translation& at) {
        const LocalToWorld* node = TryGet<LocalToWorld>(data.NodeEntity);
        if (!node) return DestroyCommands().Destroy(barrier);
        if (!FlyTo(at.Value, node->Value.Position(), speed.Value() * dt)) return;
        // Asked again on arrival, because another barrier may have closed the node during the
        // flight.
        if (CanShieldNode(data.NodeEntity)) ShieldNode(data.NodeEntity);
        DestroyCommands().Destroy(barrier);
    });
}

void SilentLadySkillSystem::Silence(float dt) {
    ForEach([dt](Entity entity, SilentZone& zone, const Translation& at) {
        constexpr FixValue slower{0.25f, 0};
        // The zone's own time starts only when its warning has run out.
        if ((zone.Warning -= dt) > 0) return;
        zone.RemainTime -= dt;
        if (zone.RemainTime <= 0) return DestroyCommands().Destroy(entity);
        const float seconds = SecondsOfBlow(zone.RemainTime, dt);
        if (seconds <= 0) return;
        QuadrantSystem::VisitNear(at.Value, zone.Reach, [&](const QuadrantData& near) {
            // Damage is a share of the victim's full HP, so whoever has no HPData is passed over.
            const HPData* hp = TryGet<HPData>(near.Entity);
            if (!hp || near.TeamId != Constant::PlayerZombieTeamId) return;
            // Kills is kept on the zone from blow to blow: the first zombies visited die until it
            // is used up, and the rest are only hurt.
            const bool kills = zone.Kills > 0;
            if (kills) --zone.Kills;
            // A share of 0.1 takes 10 from a zombie of 200 HP in a blow worth half a second.
            const float damage =
                kills ? static_cast<float>(Constant::MaxDamage) : seconds * zone.Share * hp->Hp.OriginalValue;
            Commands().Append(near.Entity, DamageEvent{.Attacker = entity, .AttackerPos = near.Pos, .Damage = damage});
            if (zone.Stuns && !Has<Dizziness>(near.Entity)) Stun(near.Entity, entity, 3);
            // The test keeps later blows from adding the slowdown again while it lasts. Those just
            // killed aren't slowed.
            if (!zone.Stuns && !kills && !Has<SlowDown>(near.Entity))
                Commands().Add(near.Entity, SlowDown{entity, 5, slower});
        });
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::SilentLadySkillSystem)
