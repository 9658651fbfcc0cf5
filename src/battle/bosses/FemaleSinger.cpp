/*
 * Runs a boss as a show in numbers, timed by one clock, StatusTime. Perform advances it and leads
 * her from plain fighting through Choose, a warning and Begin to the running number, then back.
 * Begin hands the number over as a component on the singer or as a flying microphone, and Dance,
 * Sing, Shine and FlyMicrophones act on what they find. Perform comes before them, so that Sing
 * and Shine time their blows by this frame's clock. Apart from that, her health is tied to a stage
 * entity whose hits are passed on to her.
 */
#include "battle/bosses/Projectiles.h"
#include "battle/bosses/SingersStage.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Goes one way here: Turn sets the second stage, and nothing sets the first again, even if the
// audience heals her.
enum class FemaleSingerStage { NormalBloodStage, LowBloodStage };
ENUM_NAMES(FemaleSingerStage, NormalBloodStage, LowBloodStage)
enum class FemaleSingerBehavior { NormalAttack, StartDancing, CircularSoundWave, MicBoomerang, FinalesFunkeln };
// Choose casts a random number to this type, so the order matters: 1 dances, 2 sings, 3 throws the
// microphone.
ENUM_NAMES(FemaleSingerBehavior, NormalAttack, StartDancing, CircularSoundWave, MicBoomerang, FinalesFunkeln)

// Gives a show: a dance that stuns, a song that pushes away, a microphone that comes back, and after five of these the
// finale. Her stage is part of her. When she bleeds, her helpers on it join in, and now and then the audience heals
// her.
struct FemaleSinger {
    using Rare = void;
    FemaleSingerStage Stage{};
    FemaleSingerBehavior Behavior{};
    // Written with its namespace because the field takes the name of its type.
    Dusktide::LogicStatus LogicStatus{};
    float StatusTime = 0;     // in this step of it
    // A number adds 10 and the finale is due at 50, so it follows five others. The finale itself
    // adds nothing, and choosing it sets this back to 0.
    float ShowValue = 0;      // brings the finale
    // Counts the finale too, and also goes up before she bleeds: with six or more by then, the
    // audience helps at once.
    int SkillReleaseTime = 0; // numbers since the audience has last helped
};
REFLECT(FemaleSinger, Stage, Behavior, LogicStatus, StatusTime, ShowValue, SkillReleaseTime)

struct FemaleSingerLogicVariable : UnitLogicVariable<FemaleSinger> {};
REFLECT_DERIVED(FemaleSingerLogicVariable, UnitLogicVariableBase, Value)

namespace {

struct FemaleSingerState { // the show has begun
    using Rare = void;
};
struct FemaleSingerDancing {
    using Rare = void;
};
struct FemaleSingerSoundWave {
    using Rare = void;
    int NowEffectIndex = 0; // of the ring that is drawn next
    float NextRing = 0;     // seconds until then
};
struct FemaleSingerFinalesFunkeln {
    using Rare = void;
    int NowEffectIndex = 0; // of the piece of the beam that is drawn next
};
struct MicBoomerangMove { // on its way out
    float TargetTime;     // seconds until it turns
    Float3 Direction;
};

constexpr float ShowWarning = 1;
constexpr float DanceReach = 8, SongReach = 6, FinaleReach = 10;

struct ShowNumber {
    const char* Intent;
    // 0 means that no ground is marked; Choose then marks the victim instead.
    float Reach; // of what is marked on the ground before
    float Seconds;
};
ShowNumber NumberOf(FemaleSingerBehavior behavior) {
    switch (behavior) {
    case FemaleSingerBehavior::StartDancing:
        return {"[Boss.Dance]", DanceReach, 4};
    case FemaleSingerBehavior::CircularSoundWave:
        return {"[Boss.Song]", SongReach, 4};
    case FemaleSingerBehavior::FinalesFunkeln:
        return {"[Boss.Finale]", 0, 5};
    default:
        return {"[Boss.Microphone]", 0, 4};
    }
}

void ThrowMicrophone(Entity singer, Float3 at, TeamId team, const AttackAction* attack) {
    const LocalToWorld* target = attack ? TryGet<LocalToWorld>(attack->Target) : nullptr;
    // The number has been counted by now and runs its four seconds all the same, just without a
    // microphone.
    if (!target) return;
    const Entity mike = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::IdolMike,
                                                                   .Position = at,
                                                                   .Scale = {2, 2, 2},
                                                                   .Owner = singer,
                                                                   .UseCustomLifeTime = true});
    Commands().Add(mike, team);
    Commands().Add(mike, MicBoomerang{singer, 5, false});
    // The direction is fixed at the throw, so a target that walks away can be missed. At the speed
    // of 5 in FlyMicrophones, 1.5 seconds take it 7.5 units out.
    Commands().Add(mike, MicBoomerangMove{1.5f, NormalizeSafe(target->Value.Position() - at)});
}

} // namespace

class FemaleSingerSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid || dt <= 0 || AreBossesTalking()) return;
        Enter();
        Turn();
        FeelStage();
        ThankAudience();
        Perform(dt);
        Dance();
        Sing(dt);
        FlyMicrophones(dt);
        Shine(dt);
    }

    void Enter() {
        // Perform asks for this marker, so the clock of the show doesn't run before she has
        // entered.
        ForEach(With<FemaleSinger>, Without<FemaleSingerState>, [this](Entity singer) {
            constexpr float helpedFrom = 0.35f;
            Commands().Add(singer, FemaleSingerState{});
            Commands().Add(singer, Hero{});
            Commands().Add(singer, BossTurn{helpedFrom});
            m_Roars.Add({});
        });
    }

    void Turn() {
        ForEach(Without<Dead, DestroyTag>, [this](FemaleSinger& show, const HPData& hp, BossTurn& turn) {
            if (!Turns(turn, hp)) return;
            show.Stage = FemaleSingerStage::LowBloodStage;
            m_Roars.Add({.Turns = true});
        });
    }

    // Whoever strikes it strikes her, and she falls with it.
    void FeelStage() {
        ForEach(With<FemaleSinger>, Without<Dead, DestroyTag>, [](Entity singer, const MusicStage& stage) {
            const HPData* hp = TryGet<HPData>(stage.Stage);
            // A stage with health is down at 0 or less, one without health data stands as long as
            // it exists, and one that is gone has fallen.
            if (hp ? hp->Hp.CurrentValue <= 0 : !Exists(stage.Stage))
                return Commands().Append(singer, DamageEvent{.Damage = static_cast<float>(Constant::MaxDamage)});
            const auto* hits = TryGet<Buffer<DamageEvent>>(stage.Stage);
            if (!hits) return;
            // Taken by value, so the stage's own hits stay as they were. The copy neither pushes
            // her nor misses, since it was aimed at the stage.
            for (DamageEvent hit : *hits) {
                hit.RepulseForce = hit.MissProbability = 0;
                Commands().Append(singer, hit);
            }
        });
    }

    void ThankAudience() {
        ForEach(Without<Dead>, [](FemaleSinger& show, HPData& hp) {
            constexpr int numbers = 6;
            constexpr float share = 0.05f;
            if (show.Stage != FemaleSingerStage::LowBloodStage || show.SkillReleaseTime < numbers) return;
            show.SkillReleaseTime = 0;
            // Reckoned from her whole health, not from what is left: 50 for a whole of 1000.
            hp.Restore(share * hp.Hp.OriginalValue);
        });
    }

    void Perform(float dt) {
        ForEach(With<FemaleSingerState>, Without<Dead>,
                [dt](Entity singer, FemaleSinger& show, const Translation& at, const TeamId& team,
                     const AttackAction* attack, Random& random) {
                    constexpr float betweenNumbers = 5;
                    // A round is 4 seconds of fighting, 1 of warning and 4 of the number, or 5 for
                    // the finale: 9 or 10 seconds together.
                    show.StatusTime += dt;
                    if (show.Behavior == FemaleSingerBehavior::NormalAttack) {
                        // The warning is part of the five seconds between numbers, so she chooses
                        // after four.
                        if (show.StatusTime > betweenNumbers - ShowWarning) Choose(singer, show, attack, random);
                        return;
                    }
                    const bool isWaiting = show.LogicStatus == LogicStatus::Wait;
                    if (show.StatusTime <= (isWaiting ? ShowWarning : NumberOf(show.Behavior).Seconds)) return;
                    show.StatusTime = 0;
                    if (isWaiting) return Begin(singer, show, at.Value, team, attack);
                    show.Behavior = FemaleSingerBehavior::NormalAttack;
                    // Takes off what a number may have put on, without asking which one it was. A
                    // new number with its own component needs a line here, or it would go on while
                    // she fights.
                    Commands().Remove<FemaleSingerDancing>(singer);
                    Commands().Remove<FemaleSingerSoundWave>(singer);
                    Commands().Remove<FemaleSingerFinalesFunkeln>(singer);
                    Commands().Remove<StageHelps>(singer);
                    Commands().Remove<BossIntent>(singer);
                });
    }
    static void Choose(Entity singer, FemaleSinger& show, const AttackAction* attack, Random& random) {
        constexpr float forTheFinale = 50;
        const bool isFinale = show.ShowValue >= forTheFinale;
        show.Behavior =
            isFinale ? FemaleSingerBehavior::FinalesFunkeln : static_cast<FemaleSingerBehavior>(random.Int(1, 4));
        if (isFinale) show.ShowValue = 0;
        show.LogicStatus = LogicStatus::Wait;
        show.StatusTime = 0;
        const ShowNumber number = NumberOf(show.Behavior);
        // The announcement covers the warning and the number itself: 1 + 4 = 5 seconds for the
        // dance and the song.
        if (number.Reach > 0) return Announce(singer, number.Intent, number.Reach, ShowWarning + number.Seconds);
        Commands().Add(singer, BossIntent{number.Intent});
        if (attack && Has<Translation>(attack->Target)) MarkVictim(attack->Target, singer, ShowWarning);
    }
    static void Begin(Entity singer, FemaleSinger& show, Float3 at, TeamId team, const AttackAction* attack) {
        using enum FemaleSingerBehavior;
        show.LogicStatus = LogicStatus::Running;
        ++show.SkillReleaseTime;
        if (show.Behavior != FinalesFunkeln) show.ShowValue += 10;
        const float seconds = NumberOf(show.Behavior).Seconds;
        if (show.Stage == FemaleSingerStage::LowBloodStage) Commands().Add(singer, StageHelps{seconds});
        // Leaves before the dizziness below, so she can walk and fight while the microphone flies.
        if (show.Behavior == MicBoomerang) return ThrowMicrophone(singer, at, team, attack);
        Commands().Add(singer, Dizziness{seconds, singer}); // she neither walks nor fights meanwhile
        if (show.Behavior == CircularSoundWave) return Commands().Add(singer, FemaleSingerSoundWave{});
        if (show.Behavior == FinalesFunkeln) return Commands().Add(singer, FemaleSingerFinalesFunkeln{});
        Commands().Add(singer, FemaleSingerDancing{});
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::IdolDancing,
                                                   .Position = {0, 0.5f, -10},
                                                   .Parent = singer,
                                                   .Owner = singer,
                                                   .UseCustomLifeTime = true,
                                                   .LifeTime = seconds});
    }

    // Nobody can help looking, friend or foe.
    void Dance() {
        ForEach(With<FemaleSingerDancing>, Without<Dead>, [](Entity singer, const Translation& at) {
            constexpr float seconds = 4;
            QuadrantSystem::VisitNear(at.Value, DanceReach, [singer](const QuadrantData& near) {
                // Asked in each frame of the dance, so someone who comes near late is still
                // stunned for the full four seconds. Those already dizzy are passed over, or their
                // stun would be given anew each frame.
                if (near.Entity != singer && !Has<Dizziness>(near.Entity)) Stun(near.Entity, singer, seconds);
            });
        });
    }

    void Sing(float dt) {
        ForEach(Without<Dead>, [dt](Entity singer, const FemaleSinger& show, FemaleSingerSoundWave& song,
                                    const Translation& at, const TeamId& team) {
            constexpr float push = 2;
            const float damage = 25 * SecondsOfBlow(show.StatusTime, dt);
            DrawRing(song, at.Value, dt);
            QuadrantSystem::VisitNear(at.Value, SongReach, [&](const QuadrantData& near) {
                if (near.TeamId == team.Value) return;
                // The damage can be 0 in a frame; the push below goes on regardless.
                if (damage > 0)
                    Commands().Append(near.Entity,
                                      DamageEvent{.Attacker = singer, .AttackerPos = at.Value, .Damage = damage});
                // Strongest beside her and 0 at the edge: at 1.5 units it is 1 - 1.5 / 6 = 0.75,
                // which makes a push of 1.5 a second.
                const float fading = 1 - Distance(near.Pos.Xy(), at.Value.Xy()) / SongReach;
                Commands().Append(near.Entity, ForceBuffer{dt * push * fading, NormalizeSafe(near.Pos - at.Value)});
            });
        });
    }
    static void DrawRing(FemaleSingerSoundWave& song, Float3 at, float dt) {
        constexpr float betweenRings = 0.05f, drawnRadius = 2.4f;
        constexpr Float3 fromMiddle{0, -1.8f, 2};
        song.NextRing -= dt;
        if (song.NextRing > 0) return;
        // Set anew, not added to, so a long frame draws one ring and doesn't catch up on others.
        song.NextRing = betweenRings;
        // With a drawn radius of 2.4 at size 1, the index is the radius in units: 6 / 2.4 = 2.5
        // times the size fills SongReach. Index 0 gives size 0 and draws nothing.
        const float size = static_cast<float>(song.NowEffectIndex) / drawnRadius;
        // Runs from 0 to 6 and starts over, seven steps of 0.05 seconds, so a wave takes about
        // 0.35 seconds.
        song.NowEffectIndex = song.NowEffectIndex < SongReach ? song.NowEffectIndex + 1 : 0;
        if (size > 0)
            SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::IdolCircularSoundWave,
                                                       .Position = at + fromMiddle * size,
                                                       .Scale = Float3{1, 1, 1} * size});
    }

    // Out in a straight line, then back into her hand. CollisionSystem does the rest.
    void FlyMicrophones(float dt) {
        constexpr float speed = 5;
        ForEach([dt](Entity mike, MicBoomerangMove& flight, MicBoomerang& boomerang, Translation& at) {
            flight.TargetTime -= dt;
            // Z is left out, so the microphone keeps the depth it was made with.
            at.Value += Float3{flight.Direction.X, flight.Direction.Y, 0} * (speed * dt);
            if (flight.TargetTime > 0) return;
            boomerang.CanRecovery = true;
            Commands().Remove<MicBoomerangMove>(mike);
        });
        // Her place is read anew each frame, so it follows her if she walks. If she no longer
        // exists, it stays where it is.
        ForEach(Without<MicBoomerangMove>, [dt](const MicBoomerang& boomerang, Translation& at) {
            const LocalToWorld* singer = TryGet<LocalToWorld>(boomerang.TrackTarget);
            if (singer) FlyTo(at.Value, singer->Value.Position(), speed * dt);
        });
    }

    // A beam at whomever she fights.
    void Shine(float dt) {
        ForEach(Without<Dead>, [dt](Entity singer, const FemaleSinger& show, FemaleSingerFinalesFunkeln& finale,
                                    const AttackAction& attack, const TeamId& team, const Translation& at) {
            const LocalToWorld* target = TryGet<LocalToWorld>(attack.Target);
            // Without a target there is neither beam nor damage in this frame, while the time of
            // the finale runs on in Perform.
            if (!target) return;
            const Float3 way = NormalizeSafe(target->Value.Position() - at.Value);
            // One piece a frame, each a unit farther out: eleven pieces from 0 to 10, then a frame
            // without one at 11, and again from 0.
            if (finale.NowEffectIndex <= FinaleReach)
                DrawBeam(at.Value + way * static_cast<float>(finale.NowEffectIndex), way, {2 / 3.0f, 2 / 3.0f, 1});
            finale.NowEffectIndex = finale.NowEffectIndex <= FinaleReach ? finale.NowEffectIndex + 1 : 0;
            const float damage = 50 * SecondsOfBlow(show.StatusTime, dt);
            if (damage <= 0) return;
            // Struck along its whole length at once, whichever piece is being drawn, so others in
            // line with her target are hit too.
            VisitBeam(at.Value.Xy(), way.Xy(), FinaleReach, [&](const QuadrantData& hit) {
                if (hit.TeamId != team.Value)
                    Commands().Append(hit.Entity,
                                      DamageEvent{.Attacker = singer, .AttackerPos = at.Value, .Damage = damage});
            });
        });
    }

    EcsEvent<BossRoarsEvent> m_Roars;
};

} // namespace Dusktide

SYSTEM(Dusktide::FemaleSingerSystem)
