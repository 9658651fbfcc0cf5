/*
 * Moves things by pushes, trembling and free flight, once the map data is valid. Push, Shake and
 * Throw run in this order with the same frame time; pushes and flight both change the position,
 * trembling only the sprite's offset. Pushes and trembling are removed when they have run out, and
 * a flight stops at the mark that Throw sets on landing.
 */
#include "battle/combat/ForceSystem.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/Forces.h"
#include "battle/map/MapSystem.h"
#include "battle/movement/MoveSystem.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "framework/debug/Log.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

using KorvaneFramework::Log;

void ForceSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    Push(dt);
    Shake(dt);
    Throw(dt);
}

// The dead slide too, but the stunned stand like rocks.
void ForceSystem::Push(float dt) {
    // With a Dir of length 1, a push of 0.2 lasts 0.2 / 0.5 = 0.4 seconds and carries about 30 *
    // 0.2 * 0.4 / 2 = 1.2 units if nothing blocks it.
    constexpr float decay = 0.5f, speed = 30;
    ForEach(With<Dizziness>, [](Buffer<ForceBuffer>& forces) { forces.Clear(); });
    ForEach([dt](Buffer<ForceBuffer>& forces, Translation& at) {
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        if (forces.Empty()) return;
        Float2 move;
        // Backwards, so that removing a push does not make the loop skip another.
        for (int i = forces.Length() - 1; i >= 0; --i) {
            ForceBuffer& force = forces[i];
            move += force.Dir.Xy() * (force.Value * dt * speed);
            force.Value -= decay * dt;
            if (force.Value <= 0) forces.RemoveAt(i);
        }
        at.Value = MoveSystem::ComputePosWithBlock(grid, move, 1, at.Value);
    });
}

void ForceSystem::Shake(float dt) {
    constexpr float width = 3;
    ForEach([dt](Entity entity, Dusktide::Shake& shake, SpriteTransform& sprite, Random& random) {
        const float x = random.Float(), y = random.Float();
        sprite.PosOffset += Float3{x, y} * (shake.Value * width * dt);
        shake.Time -= dt;
        if (shake.Time <= 0) Commands().Remove<Dusktide::Shake>(entity);
    });
}

void ForceSystem::Throw(float dt) {
    ForEach(Without<IsHit>, [dt](Parabolic& flight, Translation& at) {
        at.Value += flight.Velocity * dt;
        flight.Velocity += Constant::Gravity * dt;
    });
    ForEach(Without<IsHit>, [](Entity thrown, const Parabolic& flight, Translation& at, const GroundY& ground) {
        // What starts below its ground has not landed while it still rises.
        if (at.Value.Y >= ground.Value || flight.Velocity.Y >= 0) return;
        at.Value.Z = at.Value.Y * Constant::YRatio; // it lies among those who stand there
        Commands().Add<OnHit>(thrown);
        Commands().Add<IsHit>(thrown);
    });
}

Float3 ForceSystem::CalcParabolicVelocity(Float3 startPos, Float3 endPos, float time) {
    if (time <= 0) {
        Log::Warning("A throw needs some time to arrive; it falls where it is");
        return {};
    }
    // Solves way = v * t + g * t * t / 2 for v. With a gravity of -10, a level throw of 2 seconds
    // needs 0.5 * 10 * 2 = 10 upwards.
    const Float3 way = endPos - startPos;
    return {way.X / time, way.Y / time - 0.5f * Constant::Gravity.Y * time, 0};
}

} // namespace Dusktide

SYSTEM(Dusktide::ForceSystem)
