/*
 * Steps a boss and his dogs once a frame, each skill handed on through components. UseSkills puts
 * on a warning, FindPrey turns a leap's warning into a flight that Leap carries out, and Whirl
 * both waits and strikes. These four are templates over the skill holder, so the boss and a dog
 * that has had its bone share them and differ in the holder's numbers. ThrowBone picks that dog,
 * and RunToMark gives it its skills at the mark. HearOfDeaths has to run before GetAngry, which
 * reads the list it fills for the same frame.
 */
#include "battle/ai/Action.h"
#include "battle/bosses/Boss.h"
#include "battle/combat/AttackData.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/movement/MoveSystem.h"
#include "battle/units/UnitFactory.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

// Fights with his pack. As he loses his health, more dogs come; a bone makes one of them his best. He leaps and whirls
// among his enemies, and faster so when a dog has fallen near him.
struct DogWhisperer {
    using Rare = void;
    BossSkillData DogFlying, DogTornado, DogEnhancement, Anger;
    // Goes down by 0.15 with each wave and isn't raised here when he is healed: 0.85, 0.70, 0.55,
    // 0.40, 0.25, 0.10. The next step leaves it below zero, which no share of health reaches, so
    // six waves are the most.
    float ResidualHp = 0.85f; // the share of his health at which the next dogs come

    static constexpr float Warning = 1;           // seconds before he leaps or whirls
    // Leap multiplies it by the frame's time: with an attack of 400 and a frame of 0.02 seconds,
    // someone in his way is dealt 400 * 0.25 * 0.02 = 2 in that frame.
    static constexpr float BiteInPassing = 0.25f; // of his attack, a second
    static constexpr float Bite = 0.009f;         // of it, when he lands
};
REFLECT(DogWhisperer, DogFlying, DogTornado, DogEnhancement, Anger, ResidualHp)

struct DogWhispererLogicVariable : UnitLogicVariable<DogWhisperer> {};
REFLECT_DERIVED(DogWhispererLogicVariable, UnitLogicVariableBase, Value)

struct DogSign { // one of his dogs
    using Rare = void;
    // ThrowBone starts its search from 0 and takes a higher grade, so a dog of grade 0 goes
    // without. Among equals the first in order keeps the bone.
    int Grade = 1; // who gets the bone
};
REFLECT(DogSign, Grade)

struct DogSIgnLogicVariable : UnitLogicVariable<DogSign> {};
REFLECT_DERIVED(DogSIgnLogicVariable, UnitLogicVariableBase, Value)

namespace {

constexpr float HearingRange = 10; // of his dogs, and of their end
constexpr const char *LeapIntent = "[Boss.Leap]", *WhirlIntent = "[Boss.Whirl]";

// What a dog can do once it has had the bone and has come to the mark.
struct DogCommonUseSkill {
    using Rare = void;
    // The skill templates ask their holder for these two fields and the constants below by name;
    // another holder would need the same names.
    BossSkillData DogFlying{3, true}, DogTornado{13, true};

    static constexpr float Warning = 0.5f;
    static constexpr float BiteInPassing = 6.8f, Bite = 0.037f;
};
constexpr float MarkRadius = 0.7f;

// Not the skill field of the same name: that one keeps the cooldown, while this component is on
// the caster for the length of the warning.
struct DogFlying { // is about to leap
    using Rare = void;
    float Warning;
};
struct DogFlyingMove {
    using Rare = void;
    Entity Target;
    // Begins as the caster's own place, so a leap whose prey is gone before the first step ends
    // about where he stands.
    Float3 Pos; // where it was last
};
struct DogTornado { // is about to whirl
    using Rare = void;
    float Warning;
};
// Isn't taken off again here. While its owner lives ThrowBone gives out no other bone, and when
// the owner dies HearOfDeaths tells by it that this was the best dog.
struct DogEnhancement { // has had the bone
    using Rare = void;
};
struct DogEnhancementMove { // runs to the mark
    using Rare = void;
    Entity AtkTarget;
    Float3 Pos;
    bool HasBegun = false;
};
struct DogBoneMove {
    Entity DogEntity;
    float CurrentTime; // in the air
};
struct DogWhispererAnger {
    using Rare = void;
    float ContinueTime, PreparationTime;
    bool IsReady; // it shows
};
struct DogWhispererFights { // the talking is over
    using Rare = void;
};
struct DogMourned { // he has been told
    using Rare = void;
};

// A wave: all of one kind, but the rarest come three times at most.
struct DogWhispererGenerativeDog {
    Engine::Random Random;
    int TeamId;
    Float3 Pos;

    void Action() {
        constexpr int dogs = 5, stray = 62, shepherd = 63, terrier = 69;
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        const float kind = Random.Float();
        for (int i = 0; i < dogs; ++i) {
            // The count is kept by the level attempt and read anew for each dog. With a draw of
            // 0.1 and no terriers so far, three of them come and then two shepherds, as the count
            // fills up in the middle of the wave.
            int& terriers = LevelAttempt::Current().SpawnCount[terrier];
            const bool isTerrier = terriers < 3 && kind < 0.15f;
            // Once the terriers are used up, their 0.15 falls to the other two kinds in the old
            // proportion: the bound for a shepherd becomes 0.35 / 0.85, about 0.41, and strays go
            // from 0.5 to about 0.59.
            const bool isShepherd = terriers < 3 ? kind < 0.5f : kind * 0.85f < 0.35f;
            if (isTerrier) ++terriers;
            const Float3 beside{Random.Float(-0.5f, 0.5f), Random.Float(-0.5f, 0.5f), 0};
            const Float3 place = grid.MakePosInCell(Pos + beside, grid.GetXY(Pos)); // the next cell may be a wall
            UnitFactory::SpawnUnitEntity(TeamId, isTerrier ? terrier : isShepherd ? shepherd : stray, place);
        }
    }
};

void Hurt(Entity victim, Entity attacker, Float3 from, float damage) {
    Commands().Append(victim, DamageEvent{.Attacker = attacker, .AttackerPos = from, .Damage = damage});
}

constexpr Float3 InFront{0, 0, -0.01f}; // of whom it is about, who would hide most of it

void Show(SpriteSheetParticleValue what, Entity on) {
    SpriteSheetParticleSystem::CreateParticle({.Id = what, .Position = InFront, .Parent = on});
}

// Unless he has announced the other one meanwhile.
void ForgetIntent(Entity caster, std::string_view name) {
    // Both warnings can run at once. If the whirl is announced 0.4 seconds after the leap, the
    // intent names the whirl by the time the leap's warning is over, and has to stay until Whirl
    // is done with it.
    const auto* intent = TryGet<BossIntent>(caster);
    if (intent && intent->Name == name) Commands().Remove<BossIntent>(caster);
}

bool IsSameCell(Float3 a, Float3 b) {
    return MapSystem::PathFindingGrid.GetXY(a) == MapSystem::PathFindingGrid.GetXY(b);
}

} // namespace

class DogWhispererSystem final : public System {
    void OnUpdate() override;
    void Begin();
    void HearOfDeaths();
    void RechargeHis(float dt);
    void CallDogs();
    template <class Caster> void UseSkills(float dt);
    template <class Caster> void FindPrey(float dt);
    template <class Caster> void Leap(float dt);
    template <class Caster> void Whirl(float dt);
    void ThrowBone();
    void FlyBones(float dt);
    void RunToMark(float dt);
    void GetAngry();
    void CalmDown(float dt);

    struct DogImprint {
        Entity Dog;
        Float3 Pos;
        int Grade;
    };
    struct DeadDog {
        Float3 Pos;
        bool IsHasBuff; // had the bone
    };
    std::vector<DeadDog> m_DeadDogs; // of this frame
    EcsEvent<DogWhispererGenerativeDog> m_Waves;
    EcsEvent<BossRoarsEvent> m_Roars;
};

void DogWhispererSystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    // While bosses talk or time stands still, warnings, cooldowns and flights keep their place and
    // go on from there later.
    if (!MapSystem::DataValid || dt <= 0 || AreBossesTalking()) return;
    Begin();
    HearOfDeaths();
    RechargeHis(dt);
    UseSkills<DogWhisperer>(dt);
    CallDogs();
    FindPrey<DogWhisperer>(dt);
    Leap<DogWhisperer>(dt);
    Whirl<DogWhisperer>(dt);
    ThrowBone();
    FlyBones(dt);
    RunToMark(dt);
    GetAngry();
    CalmDown(dt);
    UseSkills<DogCommonUseSkill>(dt);
    FindPrey<DogCommonUseSkill>(dt);
    Leap<DogCommonUseSkill>(dt);
    Whirl<DogCommonUseSkill>(dt);
}

void DogWhispererSystem::Begin() {
    ForEach(With<DogWhisperer>, Without<DogWhispererFights>, [this](Entity boss) {
        Commands().Add(boss, DogWhispererFights{});
        Commands().Add(boss, Hero{.FallsInLightning = false});
        m_Roars.Add({});
    });
}

void DogWhispererSystem::HearOfDeaths() {
    m_DeadDogs.clear();
    // The marker keeps a body that lies there for several frames from being counted again;
    // otherwise one death could make him angry anew as soon as his anger has recharged.
    ForEachInOrder(With<Dead, DogSign>, Without<DogMourned>,
                   [this](Entity dog, const Translation& at, const DogEnhancement* best) {
                       m_DeadDogs.push_back({at.Value, best != nullptr});
                       Commands().Add(dog, DogMourned{});
                   });
}

// Before he can use the others, his own system decides about them.
void DogWhispererSystem::RechargeHis(float dt) {
    // The leap and the whirl are left out because UseSkills cools them down; doing it here too
    // would recharge them twice as fast.
    ForEach(Without<Dead>, [dt](DogWhisperer& boss) {
        boss.DogEnhancement.CoolDown(dt);
        boss.Anger.CoolDown(dt);
    });
}

// Each frame once, however hard the blow was. Above a wall he waits until he has landed.
void DogWhispererSystem::CallDogs() {
    ForEach(Without<Dead, DogFlyingMove>,
            [this](DogWhisperer& boss, const TeamId& team, const HPData& hp, const Translation& at, Random& random) {
                constexpr float betweenWaves = 0.15f;
                const auto [whole, left] = std::pair(hp.Hp.OriginalValue, hp.Hp.CurrentValue);
                // Negated, so that 0 out of 0, which gives no number, ends here too. A blow from
                // full health to half calls three waves in three frames, at 0.85, 0.70 and 0.55,
                // and the next one waits for 0.40.
                if (left < 0 || !(left / whole <= boss.ResidualHp)) return;
                boss.ResidualHp -= betweenWaves;
                const auto& grid = MapSystem::PathFindingGrid;
                const Float3 beside = at.Value + Float3{random.Float(), random.Float(), 0};
                const Float3 place = grid.MakePosInCell(beside, grid.GetXY(at.Value));
                SpriteSheetParticleSystem::CreateParticle(
                    {.Id = SpriteSheetParticleValue::DogMan_summonDog_appear, .Position = place + Float3{0, 0, 2}});
                m_Waves.Add({random, team.Value, place});
            });
}

template <class Caster> void DogWhispererSystem::UseSkills(float dt) {
    ForEach(Without<Dead>, [dt](Entity caster, Caster& skills, const TeamId& team) {
        skills.DogFlying.CoolDown(dt);
        skills.DogTornado.CoolDown(dt);
        if (team.Value == Constant::StaticTeamId) return;
        if (skills.DogFlying.Begin()) {
            Commands().Add(caster, DogFlying{Caster::Warning});
            Announce(caster, LeapIntent, 1, Caster::Warning);
        }
        if (skills.DogTornado.Begin()) {
            Commands().Add(caster, DogTornado{Caster::Warning});
            Announce(caster, WhirlIntent, 2, Caster::Warning);
        }
    });
}

template <class Caster> void DogWhispererSystem::FindPrey(float dt) {
    ForEach(Without<Dead>, [dt](Entity caster, DogFlying& leap, Caster& skills, const Translation& at) {
        // The prey is looked for when the warning is over, so it counts who is near then, not who
        // was near at the announcement.
        if ((leap.Warning -= dt) > 0) return;
        constexpr float reach = 5;
        const QuadrantData* prey = FindZombie(at.Value, reach);
        // Without prey in reach the leap is dropped and the skill freed at once; otherwise it
        // stays in use until Leap has landed.
        skills.DogFlying.IsUsingState = prey != nullptr;
        if (prey) Commands().Add(caster, DogFlyingMove{prey->Entity, at.Value});
        Commands().Remove<DogFlying>(caster);
        ForgetIntent(caster, LeapIntent);
    });
}

template <class Caster> void DogWhispererSystem::Leap(float dt) {
    ForEach(Without<Dead>, [dt](Entity caster, Caster& skills, DogFlyingMove& leap, Translation& at, Scale& scale,
                                const AttackData& attack) {
        constexpr float speed = 8;
        const Translation* prey = TryGet<Translation>(leap.Target);
        const auto atk = static_cast<float>(attack.Atk());
        if (prey) leap.Pos = prey->Value;
        if (!IsSameCell(at.Value, leap.Pos)) { // he may be above a wall when it vanishes
            MoveSystem::ComputeLookAt(scale.Value, leap.Pos, at.Value);
            FlyTo(at.Value, leap.Pos, speed * dt);
            SpriteSheetParticleSystem::CreateParticle(
                {.Id = SpriteSheetParticleValue::DogMan_skill, .Position = at.Value + Float3{0, 0, 2}});
            const int cell = QuadrantSystem::GetStandardPosHashMapKey(at.Value);
            // Goes by the cell he is over after this step, and the prey is bitten too if it is
            // there. With the same attack and frame as above, a dog's 6.8 makes 54.4 where he
            // deals 2.
            for (const QuadrantData& near : QuadrantSystem::EntityNativeMultiHashMap[cell])
                if (near.TeamId == Constant::PlayerZombieTeamId)
                    Hurt(near.Entity, caster, at.Value, atk * Caster::BiteInPassing * dt);
            return;
        }
        if (prey) {
            Hurt(leap.Target, caster, at.Value, atk * Caster::Bite);
            Show(SpriteSheetParticleValue::DogMan_grab, leap.Target);
        }
        skills.DogFlying.IsUsingState = false;
        Commands().Remove<DogFlyingMove>(caster);
    });
}

template <class Caster> void DogWhispererSystem::Whirl(float dt) {
    ForEach(Without<Dead>,
            [dt](Entity caster, DogTornado& whirl, Caster& skills, const Translation& at, const AttackData& attack) {
                if ((whirl.Warning -= dt) > 0) return;
                constexpr float reach = 2;
                Show(SpriteSheetParticleValue::DogMan_dogWind, caster);
                QuadrantSystem::VisitNear(at.Value, reach, [&](const QuadrantData& near) {
                    if (near.TeamId != Constant::PlayerZombieTeamId) return;
                    Hurt(near.Entity, caster, at.Value, static_cast<float>(attack.Atk()) * 0.25f);
                    const Float3 way = near.Pos - at.Value;
                    // The push grows with the distance: 0.1 at half a unit, 0.3 at one and a half.
                    // Whoever stands exactly on his spot gets none, which also avoids a division
                    // by zero.
                    const float far = Length(way.Xy());
                    if (far > 0) Commands().Append(near.Entity, ForceBuffer{0.2f * far, way / Length(way)});
                });
                skills.DogTornado.IsUsingState = false;
                Commands().Remove<DogTornado>(caster);
                ForgetIntent(caster, WhirlIntent);
            });
}

// Who gets it is stronger from the next frame on; the bone that flies is for show. One at a time.
void DogWhispererSystem::ThrowBone() {
    // Comes before the skill is touched, so it stays ready meanwhile and he can throw again once
    // that dog is dead.
    if (World().Count(With<DogEnhancement>, Without<Dead>) > 0) return;
    std::vector<DogImprint> dogs;
    ForEachInOrder(Without<Dead>, [&](Entity dog, const DogSign& sign, const Translation& at) {
        dogs.push_back({dog, at.Value, sign.Grade});
    });
    if (dogs.empty()) return;
    ForEach(Without<Dead>,
            [&dogs](DogWhisperer& boss, const TeamId& team, const AttackAction& action, const Translation& at) {
                if (team.Value == Constant::StaticTeamId || !boss.DogEnhancement.IsCanUse) return;
                // Spent before the search: if there are living dogs but none within hearing, the
                // throw is lost until the skill has recharged. With no living dogs at all, the
                // return above keeps it.
                boss.DogEnhancement.IsCanUse = false;
                DogImprint best{};
                for (const DogImprint& dog : dogs)
                    if (dog.Grade > best.Grade && Distance(dog.Pos.Xy(), at.Value.Xy()) <= HearingRange) best = dog;
                if (!best.Dog) return;

                const Translation* target = TryGet<Translation>(action.Target);
                const Float3 mark = target ? target->Value : at.Value;
                Commands().Add(best.Dog, DogEnhancement{});
                // Without an enemy the mark is where the boss stands and the target is empty, so
                // the dog comes to him and strikes nobody.
                Commands().Add(best.Dog, DogEnhancementMove{target ? action.Target : Entity{}, mark});
                if (const auto* hp = TryGet<HPData>(best.Dog)) {
                    constexpr float more = 3500;
                    // Both numbers rise, so the dog is healed as well as hardened: 500 of 1000
                    // becomes 4000 of 4500.
                    HPData stronger = *hp;
                    stronger.Hp.OriginalValue += more;
                    stronger.Hp.CurrentValue += more;
                    Commands().Set(best.Dog, stronger);
                }
                const Entity bone = Commands().Create(Translation{at.Value}, LocalToWorld{}, Scale{{1, 1, 1}},
                                                      DogBoneMove{best.Dog, 0});
                Show(SpriteSheetParticleValue::DogMan_bone_One, bone);
            });
}

void DogWhispererSystem::FlyBones(float dt) {
    ForEach([dt](Entity bone, DogBoneMove& flight, Translation& at) {
        constexpr float speed = 4, longest = 4;
        const Translation* dog = TryGet<Translation>(flight.DogEntity);
        flight.CurrentTime += dt;
        // FlyTo tells whether it has arrived. The bone also ends after four seconds, if the dog
        // keeps ahead of it, or when the dog is gone, and then no effect is shown.
        if (dog && flight.CurrentTime < longest && !FlyTo(at.Value, dog->Value, speed * dt)) return;
        if (dog) Show(SpriteSheetParticleValue::DogMan_bone, flight.DogEntity);
        DestroyCommands().Destroy(bone);
    });
}

// The mark stays where his enemy was. Who is still there then doesn't survive it.
void DogWhispererSystem::RunToMark(float dt) {
    ForEach(Without<Dead>, [dt](Entity dog, DogEnhancementMove& run, Translation& at, Scale& scale, SpeedData& speed,
                                AttackData& attack) {
        if (!run.HasBegun) {
            run.HasBegun = true;
            attack.BasicAtk /= 4;
            speed.FixValue = speed.FixValue + FixValue{0.25f, 0};
            // The time to the mark at double speed, as in the step below: 6 units at a speed of
            // 1.5 take 2 seconds. It comes after the change of speed so as to reckon with the new
            // value.
            MarkDanger(dog, run.Pos, MarkRadius, Distance(at.Value.Xy(), run.Pos.Xy()) / (2 * speed.Value()));
        }
        if (!IsSameCell(at.Value, run.Pos)) {
            MoveSystem::ComputeLookAt(scale.Value, run.Pos, at.Value);
            FlyTo(at.Value, run.Pos, 2 * speed.Value() * dt); // its own will may lead elsewhere
            return;
        }
        const Translation* prey = TryGet<Translation>(run.AtkTarget);
        // The circle that was shown is the one that counts: an enemy 0.7 or farther from the mark
        // gets away. The dog gets its skills in either case.
        if (prey && Distance(prey->Value.Xy(), run.Pos.Xy()) < MarkRadius) {
            Hurt(run.AtkTarget, dog, at.Value, static_cast<float>(Constant::MaxDamage));
            Show(SpriteSheetParticleValue::DogMan_grab, run.AtkTarget);
        }
        Commands().Add(dog, DogCommonUseSkill{});
        Commands().Remove<DogEnhancementMove>(dog);
    });
}

void DogWhispererSystem::GetAngry() {
    if (m_DeadDogs.empty()) return;
    ForEach(Without<Dead>, [this](Entity him, DogWhisperer& boss, const TeamId& team, AttackData& attack,
                                  SpeedData& speed, const Translation& at, const DogWhispererAnger* anger) {
        // A dog that had the bone is mourned from any distance, another within hearing. A death
        // that comes while his anger recharges is lost, as the list is emptied in the next frame.
        const auto matters = [&](const DeadDog& dog) {
            return dog.IsHasBuff || Distance(dog.Pos.Xy(), at.Value.Xy()) <= HearingRange;
        };
        if (team.Value == Constant::StaticTeamId || !boss.Anger.IsCanUse || std::ranges::none_of(m_DeadDogs, matters))
            return;
        constexpr float sooner = 10, lasts = 15, preparation = 2;
        boss.Anger.IsCanUse = false;
        // An anger still running has already made these changes, and CalmDown undoes them once;
        // making them twice would leave him changed for good.
        if (!anger) {
            attack.BasicAtk /= 4;
            speed.FixValue = speed.FixValue + FixValue{0.25f, 0};
        }
        boss.DogFlying.CoolDown(sooner);
        boss.DogTornado.CoolDown(sooner);
        Show(SpriteSheetParticleValue::DogMan_angryMode_Burst, him);
        // If an anger is running, the new one replaces it and counts as ready: no second loop
        // effect starts, and the 15 seconds begin anew without preparation.
        Commands().Add(him, DogWhispererAnger{lasts, preparation, anger != nullptr});
        m_Roars.Add({});
    });
}

void DogWhispererSystem::CalmDown(float dt) {
    ForEach(With<DogWhisperer>, Without<Dead>,
            [dt](Entity boss, DogWhispererAnger& anger, AttackData& attack, SpeedData& speed) {
                // ContinueTime isn't touched during the preparation, so a fresh anger changes him
                // for about 2 + 15 = 17 seconds, and the loop effect shows for the last 15.
                if (!anger.IsReady) {
                    if ((anger.PreparationTime -= dt) > 0) return;
                    anger.IsReady = true;
                    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::DogMan_angryMode_Loop,
                                                               .Position = InFront,
                                                               .Parent = boss,
                                                               .Owner = boss,
                                                               .UseCustomLifeTime = true,
                                                               .LifeTime = anger.ContinueTime});
                    return;
                }
                if ((anger.ContinueTime -= dt) > 0) return;
                // Takes back what GetAngry did; the two have to be changed together.
                attack.BasicAtk *= 4;
                speed.FixValue = speed.FixValue - FixValue{0.25f, 0};
                Commands().Remove<DogWhispererAnger>(boss);
            });
}

} // namespace Dusktide

SYSTEM(Dusktide::DogWhispererSystem)
