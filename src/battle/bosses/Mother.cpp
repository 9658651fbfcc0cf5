/*
 * Runs the boss fight of the Mother once per frame. Fallen defenders, broken organs and woken
 * nodes become events in buffers on her entity; later steps turn these into damage, organ upgrades
 * and loss of stability, and at zero stability she falls asleep. Prepare gives her the buffers, so
 * it runs before the steps that empty them. FindOrgans fills the list that Fade, Grow and Sleep
 * read, and has to stay ahead of all three.
 */
#include "battle/bosses/Mother.h"

#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/map/MapSystem.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/world/ComponentAuthoring.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "tables/units/UnitLogicVariable.h"

namespace Dusktide {

struct MotherLogicVariable : UnitLogicVariable<Mother> {};
REFLECT_DERIVED(MotherLogicVariable, UnitLogicVariableBase, Value)

// On a thing of her arena. She wakes one after the other, and that costs her.
class MotherNodeAuthoring final : public ComponentAuthoring<MotherNodeData> {
    void Convert(Entity node, World& world, const Conversion& conversion) override {
        ComponentAuthoring::Convert(node, world, conversion);
        world.Add(node, Target{}); // so that nothing grows over it
    }
};
REFLECT_DERIVED(MotherNodeAuthoring, Component, NodeGrade)

namespace {

// Marks a Mother whom Prepare has already set up, so that this happens once. Suffer asks for it
// too, because the buffer of wounds arrives together with it.
struct MotherInitState {
    using Rare = void;
};

// Both the length of her sleep and the life of the pictures that go with it, so they end together
// when this is changed.
constexpr float AsleepFor = 7;
constexpr int Core = 3;                                  // the level of lumps that lie bare only while she sleeps
constexpr const char* Stability = "BodyStability value"; // the counter that goals ask for
constexpr int ShutEyes = static_cast<int>(UnitAnimType::CustomSkill0);

// How often a node must be touched until it wakes. One Mother touches one node every 30 seconds,
// so an S node takes her 90 seconds at the least, even if she picks it each time.
int NeedActivationCount(NodeGrade grade) { return grade == NodeGrade::S ? 3 : grade == NodeGrade::A ? 2 : 1; }

// The component is what silences an organ: Bear, Shoot, Aim, Burn, Seal and Blow leave out whoever
// carries it.
void PutToSleep(Entity organ) {
    Commands().Add(organ, SproutGoToSleep{0});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Mother_sleep,
                                               .Position = {0, 2, 0},
                                               .Parent = organ,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = AsleepFor});
}

struct LullabyEnds { // it has done its work, and nobody begins it again
    void Action() const {
        using namespace KorvaneFramework::Runtime;
        if (auto* audio = Game::Audio) audio->Stop(SoundModuleType::Music, 2);
    }
};

} // namespace

// The common gate of the Mother's systems. A dt of zero closes it, so no timer moves in a frame in
// which no time passes. It knows nothing of IsInSleepState: while she sleeps it stays open, and
// her sleep can run out.
bool IsMotherAwake(float dt) { return MapSystem::DataValid && dt > 0 && !AreBossesTalking(); }

// Herself: she neither walks nor strikes. Whoever dies for her costs her stability; without any she falls asleep, her
// organs with her, and one lump lies bare.
class MotherUnitSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        // Stands before the gate on purpose: what breaks during a talk would otherwise be gone
        // before anybody counted it.
        FeelLosses();
        // Gives the goals a full value before Sleep has run for the first time. An entry that is
        // already there keeps its value.
        if (World().Count(With<Mother>)) LevelAttempt::Current().CustomGoalValues.try_emplace(Stability, 100.0f);
        if (!IsMotherAwake(dt)) return;
        Prepare();
        WakeNodes(dt);
        FindOrgans();
        Fade(dt);
        Suffer();
        Grow(dt);
        Sleep(dt);
    }

    // What breaks is seen for exactly one frame, whoever has fallen lies there for a while.
    void FeelLosses() {
        ForEach(With<DestroyTag>, [](const SproutData& organ) {
            Commands().Append(organ.ParentOrganEntity, MotherBodyStabilityEvent{-organ.ReduceBodyStability});
            if (organ.OrganStyle != OrganStyle::Lump || organ.Level < 2) return;
            Commands().Append(organ.ParentOrganEntity, MotherHpEvent{organ.Level == 2 ? 0.1f : 0.25f});
        });
        ForEach(WithAny<Dead, DestroyTag>, [](Entity defender, const ParentOrgan& organ) {
            Commands().Append(organ.OrganEntity, MotherBodyStabilityEvent{-organ.ReduceBodyStability});
            // Someone fallen is found again in every frame he lies there. Without ParentOrgan he
            // no longer matches, so he costs her stability once, and he stops counting towards the
            // limit in Bear.
            Commands().Remove<ParentOrgan>(defender);
        });
    }

    // All who are in her ward when it begins are hers.
    void Prepare() {
        if (!World().Count(With<Mother>, Without<MotherInitState>)) return;
        // Those who already have a ParentOrgan are left out, so they keep the parent and the price
        // they came with.
        const std::vector<Entity> children = World().Entities(With<HumanData>, Without<Mother, ParentOrgan>);
        ForEach(With<Mother>, Without<MotherInitState>, [&, this](Entity mother) {
            Commands().Add(mother, MotherInitState{});
            Commands().Add(mother, Hero{.FallsInLightning = false}); // she only stops
            Commands().Add(mother, Dizziness{-1, mother});
            Commands().Add(mother, Buffer<MotherHpEvent>());
            Commands().Add(mother, Buffer<MotherBiomassEvent>());
            Commands().Add(mother, Buffer<MotherBodyStabilityEvent>());
            m_Roars.Add({});
            // The 1 is what each of them takes from her stability when he falls.
            for (const Entity child : children) Commands().Add(child, ParentOrgan{mother, 1});
        });
    }

    // The first ones more often than the others. The best are worth the most, and take the longest: whatever has been
    // touched and still sleeps looks critical.
    void WakeNodes(float dt) {
        constexpr float betweenNodes = 30, woundOfTheBest = 0.25f;
        const std::vector<Entity> nodes = World().Entities(With<MotherNodeData>, Without<DestroyTag>);
        ForEachInOrder(Without<Dead>, [&](Entity mother, Mother& data, Random& random) {
            // The timer starts over even if no sleeping node is left to touch.
            if (!IsDue(data.SinceNode, dt, betweenNodes)) return;
            Entity chosen;
            for (const Entity node : nodes) {
                if (Get<MotherNodeData>(node).IsActivation) continue;
                chosen = node;
                // Stops at the current node or walks on. If the coin never says stop, the last
                // sleeping node stays chosen, so one is found as long as any sleeps. With a fair
                // coin and three of them, the chances are 1/2, 1/4 and 1/4.
                if (random.Coin()) break;
            }
            if (!chosen) return;
            MotherNodeData node = Get<MotherNodeData>(chosen);
            // Counts first, then compares: an S node turns critical at touches 1 and 2 and wakes
            // at the third. The loop above passes over woken nodes, so none is touched beyond its
            // count.
            node.IsActivation = ++node.CurrentActivationCount >= NeedActivationCount(node.NodeGrade);
            Commands().Set(chosen, node);
            Commands().Add(chosen, ChangeUv{node.IsActivation ? SceneUvType::Unstable : SceneUvType::Critical, 0.5f});
            // Only an S node that has just woken goes further, wounds her and makes her roar.
            if (!node.IsActivation || node.NodeGrade != NodeGrade::S) return;
            Commands().Append(mother, MotherHpEvent{woundOfTheBest});
            m_Roars.Add({});
        });
    }

    void FindOrgans() {
        // Holds copies of SproutData, so style and level stay as they were here for the rest of
        // the frame. Tags such as LockHp and CanUpgradeSign are asked of the entity itself.
        m_Organs.clear();
        ForEachInOrder(With<Translation>, Without<DestroyTag>, [this](Entity organ, const SproutData& sprout) {
            m_Organs.push_back({organ, sprout});
        });
    }

    // When she is gone, all that she bore follows her, the nearest first.
    void Fade(float dt) {
        if (!World().Count(With<Mother, Dead>)) return;
        const std::vector<Entity> children = World().Entities(With<ParentOrgan, Translation>, Without<Dead>);
        ForEachInOrder(With<Dead>, [&](Entity, Mother& data, const Translation& at) {
            constexpr float betweenTwo = 0.1f;
            // The same timer measures her sleep while she lives. If she dies asleep, what has
            // gathered in it may already exceed 0.1, and the first one follows at once. After that
            // one goes every 0.1 seconds at most, so twenty take about two seconds.
            if (!IsDue(data.CurrentWaitTime, dt, betweenTwo)) return;
            Entity nearest;
            // Also the limit of the search: what lies 1000 or farther away is not chosen.
            float distance = 1000;
            const auto look = [&](Entity entity) {
                const float away = Distance(Get<Translation>(entity).Value.Xy(), at.Value.Xy());
                if (away < distance) nearest = entity, distance = away;
            };
            for (const Organ& organ : m_Organs) look(organ.Entity);
            for (const Entity child : children) look(child);
            if (!nearest) return;
            // An organ is marked as broken directly, a defender gets a deadly blow instead. Either
            // way it drops out of the lists above once it is tagged or dead, and the next turn
            // finds another.
            if (Has<SproutData>(nearest)) return Commands().Add(nearest, DestroyTag{});
            Commands().Append(nearest, DamageEvent{.Damage = static_cast<float>(Constant::MaxDamage)});
        });
    }

    void Suffer() {
        ForEach(With<MotherInitState>, Without<Dead>,
                [](Entity mother, Buffer<MotherHpEvent>& wounds, const HPData& hp) {
                    // ModifyHp is a share of the original hit points, not of what is left: with
                    // 2000 of them, a wound of 0.25 deals 500. The buffer is emptied afterwards,
                    // or the same wound would strike again in the next frame.
                    for (const MotherHpEvent& wound : wounds)
                        Commands().Append(
                            mother, DamageEvent{.Attacker = mother, .Damage = hp.Hp.OriginalValue * wound.ModifyHp});
                    wounds.Clear();
                });
    }

    // What zombies leave in her mud lets two organs grow at a time, as long as there is a mouth that feeds them.
    void Grow(float dt) {
        constexpr float price = 50;
        ForEach(Without<Dead>, [=, this](Entity mother, Mother& data, Buffer<MotherBiomassEvent>& gains) {
            // One point per second comes by itself, so without any zombie in the mud the price of
            // 50 is reached after 50 seconds.
            data.Biomass += dt;
            for (const MotherBiomassEvent& gain : gains) data.Biomass += gain.ModifyBiomass;
            gains.Clear();
            const auto feeds = [mother](const Organ& organ) {
                return organ.Sprout.OrganStyle == OrganStyle::SpecialMouth && organ.Sprout.ParentOrganEntity == mother;
            };
            // Without a special mouth of her own nothing is spent, but the biomass keeps growing.
            // Once a mouth is there, one price is paid per frame: 130 saved points become 80, then
            // 30, and up to four organs may grow.
            if (data.Biomass < price || std::ranges::none_of(m_Organs, feeds)) return;
            data.Biomass -= price;
            int left = 2;
            for (const Organ& organ : m_Organs) {
                // An organ that is already growing is passed over and does not use up one of the
                // two places.
                if (!organ.Sprout.IsCanUpgrade || Has<CanUpgradeSign>(organ.Entity)) continue;
                Commands().Add(organ.Entity, CanUpgradeSign{0});
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Mother_upgrade,
                                                           .Position = {0, 1, 0},
                                                           .Parent = organ.Entity,
                                                           .UseCustomLifeTime = true,
                                                           .LifeTime = 7});
                if (--left == 0) break;
            }
        });
    }

    void Sleep(float dt) {
        ForEachInOrder(Without<Dead>, [&](Entity mother, Mother& data, Buffer<MotherBodyStabilityEvent>& losses) {
            for (const MotherBodyStabilityEvent& loss : losses)
                if (!data.IsInSleepState) data.BodyStability += loss.ModifyBodyStability;
            losses.Clear();
            // The timer moves only while she sleeps, because the state is asked first. IsDue
            // leaves it at zero, ready for the next sleep.
            if (data.IsInSleepState && IsDue(data.CurrentWaitTime, dt, AsleepFor)) {
                data.IsInSleepState = false;
                Commands().Remove<BossIntent>(mother);
                SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(mother, {static_cast<int>(UnitAnimType::Idle), 1});
            }
            if (!data.IsInSleepState && data.BodyStability <= 0) {
                // Filled up when she falls asleep, not when she wakes. So she cannot drop off
                // again in the very frame in which she opens her eyes.
                data.BodyStability = 100;
                data.IsInSleepState = true;
                Commands().Add(mother, BossIntent{"[Boss.Sleep]"});
                SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(mother, {ShutEyes, 1});
                PutOrgansToSleep();
                m_Roars.Add({});
                m_Lullaby.Add({});
            }
            // Zero is kept for the time in which a bare lump can be struck. Otherwise at least 1
            // is shown: 0.4 would round to 0, but appears as 1, which gives a resistance of 0.01.
            const float shown = data.IsInSleepState && IsOneBare() ? 0 : std::max(std::round(data.BodyStability), 1.0f);
            Commands().Add(mother, BossResistance{shown / 100});
            if (!m_Organs.empty()) LevelAttempt::Current().CustomGoalValues[Stability] = shown;
        });
    }

    // Once it is broken there is nothing more to strike, however long she still sleeps.
    bool IsOneBare() const {
        return std::ranges::any_of(m_Organs, [](const Organ& organ) {
            const SproutData& sprout = organ.Sprout;
            return sprout.OrganStyle == OrganStyle::Lump && sprout.Level >= Core && !Has<LockHp>(organ.Entity);
        });
    }

    void PutOrgansToSleep() {
        bool isOneBare = false;
        for (const auto& [organ, sprout] : m_Organs) {
            if (sprout.OrganStyle == OrganStyle::Sprout) continue;
            const bool isLump = sprout.OrganStyle == OrganStyle::Lump;
            if (isLump && sprout.Level >= Core) {
                // The exchange returns the old value: false for the first such lump, true for the
                // rest. With lumps of level 3, 3 and 2, the first is laid bare, the second is
                // skipped and neither shrinks nor sleeps, and the third does both.
                if (std::exchange(isOneBare, true)) continue;
                // Undoes what Close did to the lump: the lock comes off, and it changes from the
                // static team to the human one.
                Commands().Remove<LockHp>(organ);
                Commands().Add(organ, SetTeamId{Constant::HumanTeamId});
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::DestructibleTarget,
                                                           .Position = {0, 2.4f, -1},
                                                           .Parent = organ,
                                                           .UseCustomLifeTime = true,
                                                           .LifeTime = AsleepFor});
            }
            if (isLump && sprout.Level > 1) Commands().Add(organ, OrganLumpShrink{1});
            PutToSleep(organ);
        }
    }

    struct Organ {
        Engine::Entity Entity;
        SproutData Sprout;
    };
    std::vector<Organ> m_Organs; // as this frame began
    EcsEvent<BossRoarsEvent> m_Roars;
    EcsEvent<LullabyEnds> m_Lullaby;
};

} // namespace Dusktide

SYSTEM(Dusktide::MotherUnitSystem)
