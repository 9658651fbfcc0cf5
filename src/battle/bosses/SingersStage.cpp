/*
 * Lets the loudspeakers and cannons of the stage join in while the singer has StageHelps. The
 * authoring component stores them as HeroHelp on her, and CallHelpers copies each one onto its
 * helper as a HeroHelpAttack. Help then draws the sound, hurts whoever is in the beam and sends
 * fire stars, and FlyFireStars moves these after their victims. StageHelpsState marks a call that
 * has been answered, so that each call starts the helpers once.
 */
#include "battle/bosses/SingersStage.h"

#include "battle/bosses/Projectiles.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Conversion.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

namespace Dusktide {

// A loudspeaker. Its sound goes down, to one side.
class FemaleSingerSoundHelp final : public Component {
public:
    // Length of the beam, for the damage as well as the picture.
    float Distance = 5;
    bool IsLeft = false;
    float Atk = 20; // a second
};
REFLECT_DERIVED(FemaleSingerSoundHelp, Component, Distance, IsLeft, Atk)

// A cannon, which throws a short flame and sends stars of fire after those who get into it.
class FemaleSingerFireHelp final : public Component {
public:
    // Need not have length 1, as it is normalized in the conversion.
    Float3 Direction{0, -1, 0};
    int FireStarNumber = 3; // each time
    float Atk = 20;         // of the flame, a second; a star hurts twice as much, once
};
REFLECT_DERIVED(FemaleSingerFireHelp, Component, Direction, FireStarNumber, Atk)

namespace {

struct HeroHelp { // buffer of the singer
    Engine::Entity Entity;
    float Distance;
    Float3 Direction;
    float Atk;
    // Tells the two kinds apart: a speaker draws its beam piece by piece from a raised mouth, a
    // cannon gets one flame for the whole call.
    bool IsSpeaker;
    int FireStarNumber; // that are left
};
struct HeroHelpAttack { // on a helper that joins in
    using Rare = void;
    // A copy, so stars are counted down here and the singer's buffer keeps the full number for the
    // next call.
    HeroHelp Help;
    Entity Singer;
    // Her team when she called; stars spare it and carry it.
    TeamId Team;
    int NowEffectIndex = 0; // of the piece of the beam that is drawn next
    // Counts up from the call and sets the rhythm of the blows.
    float Time = 0;
};
struct StageHelpsState { // they have been called
    using Rare = void;
};

void SendFireStar(Float3 from, const HeroHelpAttack& help, Entity victim) {
    const Entity star = SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::IdolFireStar,
                                                                   .Position = from,
                                                                   .Owner = help.Singer,
                                                                   .UseCustomLifeTime = true});
    // With the default Atk of 20 a star carries 40.
    Commands().Add(star, FireStar{victim, 2 * help.Help.Atk});
    Commands().Add(star, help.Team);
}

} // namespace

void DrawBeam(Float3 at, Float3 way, Float3 scale) {
    const Entity piece = SpriteSheetParticleSystem::CreateParticle(
        {.Id = SpriteSheetParticleValue::IdolUltimate, .Position = at, .Scale = scale});
    Commands().Add(piece, Rotation{Quaternion::FromUpTo(way.Xy())});
}

// On the object that deploys the singer.
class HeroHelpAuthoring final : public Component, public ConvertsToEntity {
public:
    std::vector<Ref<FemaleSingerSoundHelp>> SoundList;
    std::vector<Ref<FemaleSingerFireHelp>> SpurtFireList;
    Ref<Object> MusicStage;

private:
    void Convert(Entity singer, World& world, const Conversion& conversion) override {
        constexpr float flame = 3;
        Buffer<HeroHelp> helpers;
        // A speaker's direction is {-1, -2} or {1, -2} before it is normalized, so the sound falls
        // two units for each one it goes aside. Its 0 stars mean that it never sends any.
        for (const auto& speaker : SoundList)
            if (speaker) // a wrong name has been reported
                helpers.Add({conversion.PrimaryEntity(&speaker->Owner()), speaker->Distance,
                             NormalizeSafe(Float3{speaker->IsLeft ? -1.0f : 1.0f, -2, 0}), speaker->Atk, true, 0});
        // All cannons share one reach of 3; only their direction, Atk and stars come from the
        // scene.
        for (const auto& cannon : SpurtFireList)
            if (cannon)
                helpers.Add({conversion.PrimaryEntity(&cannon->Owner()), flame, NormalizeSafe(cannon->Direction),
                             cannon->Atk, false, cannon->FireStarNumber});
        world.Add(singer, std::move(helpers));
        if (MusicStage) world.Add(singer, Dusktide::MusicStage{conversion.PrimaryEntity(MusicStage.Get())});
    }
};
REFLECT_DERIVED(HeroHelpAuthoring, Component, SoundList, SpurtFireList, MusicStage)

// Runs after the singer.
class SingersStageSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid || dt <= 0) return;
        CallHelpers();
        Help(dt);
        FlyFireStars(dt);
    }

    void CallHelpers() {
        ForEach(Without<StageHelpsState, Dead>,
                [](Entity singer, const StageHelps& call, const Buffer<HeroHelp>& helpers, const TeamId& team) {
                    // Without this mark the helpers would be given a fresh attack on every step,
                    // with their time and stars reset.
                    Commands().Add(singer, StageHelpsState{});
                    for (const HeroHelp& help : helpers) {
                        Commands().Add(help.Entity, HeroHelpAttack{help, singer, team});
                        // The flame is a child of the cannon and lasts for the whole call, so it
                        // is made once here, unlike the sound.
                        if (help.IsSpeaker) continue;
                        const Entity flame =
                            SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::IdolStageFire,
                                                                       .Position = {0, 0, -10},
                                                                       .Parent = help.Entity,
                                                                       .Owner = singer,
                                                                       .UseCustomLifeTime = true,
                                                                       .LifeTime = call.Seconds});
                        Commands().Add(flame, Rotation{Quaternion::FromUpTo(help.Direction.Xy())});
                    }
                });
        // Clears the mark when StageHelps is gone, so that a later call is answered again.
        ForEach(With<StageHelpsState>, Without<StageHelps>,
                [](Entity singer) { Commands().Remove<StageHelpsState>(singer); });
    }

    // They know no friends either.
    void Help(float dt) {
        ForEach([dt](Entity entity, HeroHelpAttack& attack, const Translation& place) {
            HeroHelp& help = attack.Help;
            // Checked on every step, so helpers fall silent as soon as she dies, even if her call
            // still had time left.
            const bool isOver = !Has<StageHelps>(attack.Singer) || Has<Dead>(attack.Singer);
            if (isOver) return Commands().Remove<HeroHelpAttack>(entity);
            const Float3 at = place.Value;
            // Half a unit to the side the sound goes to and one up. The damage starts from the
            // same point as the picture.
            const Float2 mouth = help.IsSpeaker ? Float2{help.Direction.X < 0 ? -0.5f : 0.5f, 1} : Float2();
            if (help.IsSpeaker) Sound(attack, at + Float3{mouth.X, mouth.Y, -10});
            // Time moves on inside the call, so it already includes this step; between blows the
            // result is 0 and nobody is visited.
            const float damage = help.Atk * SecondsOfBlow(attack.Time += dt, dt);
            if (damage <= 0) return;
            VisitBeam(at.Xy() + mouth, help.Direction.Xy(), help.Distance, [&](const QuadrantData& near) {
                // One star for each visit while any are left. A lone enemy who stays in the flame
                // can draw several, since nothing remembers who has had one.
                if (help.FireStarNumber > 0 && near.TeamId != attack.Team.Value) {
                    --help.FireStarNumber;
                    SendFireStar(at, attack, near.Entity);
                }
                // Outside the test, so her own team is hurt as well.
                Commands().Append(near.Entity, DamageEvent{.Attacker = entity, .AttackerPos = at, .Damage = damage});
            });
        });
    }
    static void Sound(HeroHelpAttack& attack, Float3 mouth) {
        // One piece a step, running from the mouth outwards. With a Distance of 5, steps 0 to 4
        // draw a piece, and the sixth draws none and goes back to 0.
        const auto piece = static_cast<float>(attack.NowEffectIndex);
        if (piece < attack.Help.Distance)
            DrawBeam(mouth + attack.Help.Direction * piece, attack.Help.Direction, {1, 0.5f, 1});
        attack.NowEffectIndex = piece < attack.Help.Distance ? attack.NowEffectIndex + 1 : 0;
    }

    void FlyFireStars(float dt) {
        ForEach([dt](Entity entity, const FireStar& star, Translation& at) {
            constexpr float speed = 2;
            const LocalToWorld* victim = TryGet<LocalToWorld>(star.AttackEntity);
            // A star has no time limit here, but it is dropped when its victim is dead or gone. It
            // doesn't depend on the call, so stars in flight outlast it.
            if (!victim || Has<Dead>(star.AttackEntity)) return DestroyCommands().Destroy(entity);
            FlyTo(at.Value, victim->Value.Position(), speed * dt);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SingersStageSystem)
