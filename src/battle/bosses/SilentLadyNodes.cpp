/*
 * Gives the Silent Lady her nodes: it turns the scene's lists into buffers on her, wakes and
 * shields single nodes, and lets woken nodes shoot at zombies. A node starts on the static team
 * with its HP locked. WakeNode opens it and arms it, ShieldNode closes it for a while, and
 * EndShields opens it again. Shoot passes over nodes on the static team, so closing a node also
 * silences it. Bullets are entities of their own and don't depend on the node that fired them.
 */
#include "battle/bosses/Boss.h"
#include "battle/bosses/SilentLady.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/MapSystem.h"
#include "battle/map/QuadrantData.h"
#include "battle/render/SceneUvSystem.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/EcsEvent.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Conversion.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {

// On a thing of the scene that is a node.
class SilentSceneNode final : public Component, public ConvertsToEntity {
public:
    Dusktide::NodeGrade NodeGrade{};
    int ReduceDurable = 0;

private:
    void Convert(Entity node, World& world, const Conversion&) override {
        world.Add(node, TeamId{Constant::StaticTeamId});
        // Hits are appended to this buffer, so the node carries one, still empty, before it is
        // ever opened.
        world.Add(node, Buffer<DamageEvent>());
        world.Add(node, LockHp{});
    }
};
REFLECT_DERIVED(SilentSceneNode, Component, NodeGrade, ReduceDurable)

// On the object that deploys the Silent Lady.
class SilentSceneAuthoring final : public Component, public ConvertsToEntity {
public:
    std::vector<Ref<SilentSceneNode>> NodeList;
    std::vector<Ref<Object>> SceneMaterialList;
    Ref<Object> CoverObj;

private:
    void Convert(Entity lady, World& world, const Conversion& conversion) override {
        Buffer<ExistenceNode> nodes;
        // Empty entries are left out, so the buffer can be shorter than NodeList and its indexes
        // need not match.
        for (const auto& node : NodeList)
            if (node) // a wrong name has been reported
                nodes.Add({conversion.PrimaryEntity(&node->Owner()), node->NodeGrade,
                           static_cast<float>(node->ReduceDurable)});
        Buffer<SceneMaterials> materials;
        for (const auto& material : SceneMaterialList) materials.Add({conversion.PrimaryEntity(material.Get())});
        world.Add(lady, std::move(nodes));
        world.Add(lady, std::move(materials));
        world.Add(lady, CoverData{conversion.PrimaryEntity(CoverObj.Get())});
    }
};
REFLECT_DERIVED(SilentSceneAuthoring, Component, NodeList, SceneMaterialList, CoverObj)

namespace {

struct SilentNodeAttack {
    using Rare = void;
    // Counts up from 0, so a node first shoots two seconds after it wakes.
    float CurrentTime;
};
struct SilentNodeBulletMove {
    Entity AttackEntity;
    // Seconds in flight, counted up.
    float CurrentTime;
};
struct BarrierMakeNodeInvincible {
    using Rare = void;
    // Seconds that are left, counted down.
    float CurrentTime;
};

// Serves both the first waking and the end of a shield, so it leaves out Target and
// SilentNodeAttack, which stay on the node once WakeNode has added them.
void Open(Entity node) {
    Commands().Add(node, ChangeUv{SceneUvType::Unstable, 0});
    Commands().Add(node, SetTeamId{Constant::HumanTeamId});
    Commands().Remove<LockHp>(node);
}

} // namespace

void WakeNode(const ExistenceNode& node) {
    // The lady's buffer keeps the entity of a node that is gone.
    if (!Exists(node.NodeEntity)) return;
    Open(node.NodeEntity);
    Commands().Add(node.NodeEntity, Target{});
    Commands().Add(node.NodeEntity, SilentNodeAttack{});
}

// The attack shows that the node has been woken. ShieldNode leaves the attack on, so the second
// test is needed to keep a shielded node from being shielded again.
bool CanShieldNode(Entity node) { return Has<SilentNodeAttack>(node) && !Has<BarrierMakeNodeInvincible>(node); }

void ShieldNode(Entity node) {
    // One number for the shield and its picture, so that they end together.
    constexpr float seconds = 5;
    Commands().Add(node, ChangeUv{SceneUvType::Prefect, 0});
    Commands().Add(node, SetTeamId{Constant::StaticTeamId});
    Commands().Add(node, LockHp{});
    Commands().Add(node, BarrierMakeNodeInvincible{seconds});
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_barrierProjectionMask,
                                               .Position = {0, 0, -1},
                                               .Parent = node,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

class SilentNodeSystem final : public System {
    void OnUpdate() override {
        const float dt = TimeSystem::DeltaTime();
        if (!MapSystem::DataValid || dt <= 0) return;
        EndShields(dt);
        Shoot(dt);
        FlyBullets(dt);
    }

    void EndShields(float dt) {
        ForEach([dt](Entity node, BarrierMakeNodeInvincible& shield) {
            shield.CurrentTime -= dt;
            if (shield.CurrentTime > 0) return;
            Commands().Remove<BarrierMakeNodeInvincible>(node);
            Open(node);
        });
    }

    void Shoot(float dt) {
        ForEach(Without<Dead>, [dt](SilentNodeAttack& attack, const TeamId& team, const LocalToWorld& place) {
            constexpr float betweenShots = 2, reach = 3;
            // This returns before the timer moves, so a shield only pauses it: a node closed at
            // 1.5 seconds shoots 0.5 seconds after it opens.
            if (team.Value == Constant::StaticTeamId) return;
            attack.CurrentTime += dt;
            if (attack.CurrentTime < betweenShots) return;
            // Reset before the search, so a node that finds nobody within reach waits two full
            // seconds before it looks again.
            attack.CurrentTime = 0;
            const Float3 at = place.Value.Position();
            const QuadrantData* victim = FindZombie(at, reach);
            if (!victim) return;
            const Entity bullet =
                SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::ProhibitionLady_nodeBullet,
                                                           .Position = at,
                                                           .UseCustomLifeTime = true});
            Commands().Add(bullet, SilentNodeBulletMove{victim->Entity, 0});
        });
    }

    // Slow enough to run from, and deadly.
    void FlyBullets(float dt) {
        ForEach([dt](Entity entity, SilentNodeBulletMove& bullet, Translation& at) {
            constexpr float speed = 4, longest = 3;
            const LocalToWorld* victim = TryGet<LocalToWorld>(bullet.AttackEntity);
            bullet.CurrentTime += dt;
            // At speed 4 for 3 seconds a bullet covers 12 units at most, so a victim who keeps
            // away that long escapes. The test for a lost victim must come before its position is
            // read below.
            if (!victim || bullet.CurrentTime > longest) return DestroyCommands().Destroy(entity);
            if (!FlyTo(at.Value, victim->Value.Position(), speed * dt)) return;
            Commands().Append(bullet.AttackEntity, DamageEvent{.Attacker = entity,
                                                               .AttackerPos = at.Value,
                                                               .Damage = static_cast<float>(Constant::MaxDamage)});
            DestroyCommands().Destroy(entity);
        });
    }
};

} // namespace Dusktide

SYSTEM(Dusktide::SilentNodeSystem)
