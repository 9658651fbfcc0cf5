/*
 * Strikes a bolt at the tap and leaves a storm that goes on without the skill. ReleaseThunder
 * deals the bolt's damage at once and creates an entity with ThunderAreaData; ThunderAreaSystem
 * then counts its time, flashes at intervals and destroys it. StormPicture is the visible side: it
 * holds the storm's entity and goes when that is gone. Neither the bolt nor the flashes test the
 * team, so the player's zombies are hurt as well.
 */
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Format.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "skills/SkillLogic.h"

namespace Dusktide {

struct ThunderAreaPara final : CharacterSkillPara {
    int Radius = 0;
    float ThunderDamage = 0; // of the bolt
    float AreaLifeTime = 0, AreaAtk = 0, AreaAtkInterval = 1;
    float AtkBurstProbability = 0, AreaBurstAtk = 0; // now and then a flash is stronger
    int MaxBurstNumber = 0;                          // the last of these ends the storm

    std::vector<std::string> GetPara() const override {
        return {Format("{0:F1}", ThunderDamage),      std::to_string(Radius),
                Format("{0:F1}", AreaLifeTime),       Format("{0:F1}", AreaAtk),
                Format("{0:F}", AtkBurstProbability), Format("{0:F1}", AreaBurstAtk),
                std::to_string(MaxBurstNumber)};
    }
};
REFLECT_DERIVED(ThunderAreaPara, CharacterSkillPara, Radius, ThunderDamage, AreaLifeTime, AreaAtk, AreaAtkInterval,
                AtkBurstProbability, AreaBurstAtk, MaxBurstNumber)

namespace {

// A copy of the numbers, which the storm uses up by itself once the skill has been released.
struct ThunderAreaData {
    float Radius;
    float ContinueTime;
    float BurstProbability, AreaDamage, AreaBurstDamage;
    int BurstNumber; // that are left
    float AtkInterval, CurrentAtkTime;
};

} // namespace

// Bolt, then clouds, as long as the storm strikes.
class StormPicture final : public Component {
public:
    Ref<Object> Bolt, Clouds;
    Entity Storm;

    void Show(Entity storm, float radius) {
        constexpr float drawnRadius = 2.5f;
        Storm = storm;
        // The drawing fits a radius of 2.5, so 5 doubles it. The factor goes onto the present
        // scale, and a second call would enlarge it again.
        Clouds->LocalScale = Clouds->LocalScale * (radius / drawnRadius);
    }

private:
    void OnStart() override {
        Start([this]() -> Routine {
            // The bolt has 0.9 seconds to itself before the clouds take over.
            co_await Seconds(0.9f);
            Bolt->SetActive(false);
            Clouds->SetActive(true);
        });
    }
    void OnUpdate() override {
        // The picture asks for the storm each frame, so it also goes if the storm ended while the
        // template was loading.
        if (!Exists(Storm)) Owner().Destroy();
    }
};
REFLECT_DERIVED(StormPicture, Component, Bolt, Clouds)

// A bolt strikes where the player taps, and a storm stays there. Neither knows friends.
class ThunderAreaSkill final : public SkillLogic<ThunderAreaPara> {
    float Radius() const override { return static_cast<float>(Para().Radius); }

    void OnPointerClick(Float2 at) override {
        // The storm is released while the lambda is being made, so damage doesn't wait for the
        // template. The template must have a StormPicture on its top object.
        LeaveEffect(at, [storm = ReleaseThunder(at), radius = Radius()](Object& effect) {
            effect.Get<StormPicture>()->Show(storm, radius);
        });
        OnSkillUse();
        Strike(at).OnComplete([this] { Dispose(); });
    }

    Entity ReleaseThunder(Float2 center) const {
        const ThunderAreaPara& para = Para();
        World& world = World::Current();
        world.ForEachInOrder(With<UnitData, AttackData, HPData, TeamId>, Without<Dead>,
                             [&](const Translation& at, Buffer<DamageEvent>& hits) {
                                 // The bolt reaches one world unit around the tap, whatever the
                                 // Radius of the storm.
                                 if (DistanceSq(at.Value.Xy(), center) < 1) hits.Add({.Damage = para.ThunderDamage});
                             });
        // The values are matched to the fields by position, so their order must follow
        // ThunderAreaData. The extra 0.2 seconds leave room for the last flash: at 60 frames a
        // second an interval of 1 may take 61 frames, so five flashes need about 5.1 seconds,
        // which a lifetime of 5 alone would not hold.
        return world.Create(Translation{{center.X, center.Y, 0}},
                            ThunderAreaData{Radius(), para.AreaLifeTime + 0.2f, para.AtkBurstProbability, para.AreaAtk,
                                            para.AreaBurstAtk, para.MaxBurstNumber, para.AreaAtkInterval, 0});
    }
};
REFLECT_DERIVED(ThunderAreaSkill, SkillLogicBase)

class ThunderAreaSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        ForEach([dt](Entity entity, ThunderAreaData& storm, const Translation& at, Random& random) {
            storm.ContinueTime -= dt;
            // Time or bursts may run out first. The last burst brings the number to 0, and the
            // next update then ends the storm; a MaxBurstNumber of 0 ends it on its first update.
            if (storm.ContinueTime <= 0 || storm.BurstNumber < 1) DestroyCommands().Destroy(entity);
            storm.CurrentAtkTime += dt;
            if (storm.CurrentAtkTime <= storm.AtkInterval) return;
            // The time beyond the interval is dropped and not carried over, so flashes come
            // slightly later than the interval says, and there is never more than one per update.
            storm.CurrentAtkTime = 0;
            // One roll decides for the whole flash, so everybody it reaches takes the same damage.
            const bool isBurst = random.Float() <= storm.BurstProbability;
            if (isBurst) --storm.BurstNumber;
            const float damage = isBurst ? storm.AreaBurstDamage : storm.AreaDamage;
            QuadrantSystem::VisitNear(at.Value, storm.Radius, [damage](const QuadrantData& near) {
                Commands().Append(near.Entity, DamageEvent{.Damage = damage});
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ElectricShock,
                                                           .Position = {0, 0, -0.01f},
                                                           .Parent = near.Entity,
                                                           .UseCustomLifeTime = true,
                                                           .LifeTime = 0.36f});
            });
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::ThunderAreaSystem)
