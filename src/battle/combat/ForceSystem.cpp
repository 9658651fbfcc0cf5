#include "battle/combat/ForceSystem.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageSystem.h"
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

static constexpr float Decay = 0.5f; // of a push, in a second

void ForceSystem::OnUpdate() {
    if (!MapSystem::DataValid) return;
    const float dt = TimeSystem::DeltaTime();
    Push(dt);
    Shake(dt);
    Throw(dt);
}

// The dead slide too, but the stunned stand like rocks.
void ForceSystem::Push(float dt) {
    constexpr float speed = 30;
    const int steps = DamageSystem::WholeFrames(); // in one long step nothing would fade on the way
    const float step = dt / static_cast<float>(steps);
    // A usual frame moves by what the push begins it with. Shorter steps would fall short of that, and whoever was just
    // thrown out of reach would stay within.
    const float more = steps > 1 ? Decay * (TimeSystem::DefaultTimeSpeed / 30 - step) / 2 : 0;
    ForEach(With<Dizziness>, [](Buffer<ForceBuffer>& forces) { forces.Clear(); });
    ForEach([=](Buffer<ForceBuffer>& forces, Translation& at) {
        const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
        if (forces.Empty()) return;
        Float2 move;
        for (int i = forces.Length() - 1; i >= 0; --i) {
            ForceBuffer& force = forces[i];
            for (int left = steps; left > 0 && force.Value > 0; --left) {
                move += force.Dir.Xy() * ((force.Value + more) * step * speed);
                force.Value -= Decay * step;
            }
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

// In one long step it would fly too high, and past its aim.
void ForceSystem::Throw(float dt) {
    const int steps = DamageSystem::WholeFrames();
    const float step = dt / static_cast<float>(steps);
    ForEach(Without<IsHit>, [=](Entity thrown, Parabolic& flight, Translation& at, const GroundY* ground) {
        for (int left = steps; left > 0; --left) {
            at.Value += flight.Velocity * step;
            flight.Velocity += Constant::Gravity * step;
            if (!ground || at.Value.Y >= ground->Value || flight.Velocity.Y >= 0) continue;
            at.Value.Z = at.Value.Y * Constant::YRatio; // it lies among those who stand there
            Commands().Add<OnHit>(thrown);
            return Commands().Add<IsHit>(thrown);
        }
    });
}

// A push goes the farther the stronger it is, more than in proportion, so a long frame brings several.
void ForceSystem::KeepPushing(Entity unit, float strength, Float3 dir) {
    const int pushes = DamageSystem::WholeFrames();
    const ForceBuffer push{strength * TimeSystem::DeltaTime() / static_cast<float>(pushes), dir};
    for (int i = 0; i < pushes; ++i) Commands().Append(unit, push);
}

float ForceSystem::RenewedPush(float strength) {
    const float dt = TimeSystem::DeltaTime(), lastStep = dt / static_cast<float>(DamageSystem::WholeFrames());
    return strength + Decay * (dt - lastStep) / 2;
}

void ForceSystem::PushInTurn(Buffer<ForceBuffer>& forces, float strength, Float3 dir) {
    const auto steps = static_cast<float>(DamageSystem::WholeFrames());
    const float fades = Decay * TimeSystem::DeltaTime() / steps;
    float free = steps; // of the next frame
    for (const ForceBuffer& force : forces) free -= std::max(std::ceil(force.Value / fades), 1.0f);
    // The way grows with the square of the strength.
    if (free > 0) forces.Add({strength * std::sqrt(free / steps), dir});
}

Float3 ForceSystem::CalcParabolicVelocity(Float3 startPos, Float3 endPos, float time) {
    if (time <= 0) {
        Log::Warning("A throw needs some time to arrive; it falls where it is");
        return {};
    }
    const Float3 way = endPos - startPos;
    return {way.X / time, way.Y / time - 0.5f * Constant::Gravity.Y * time, 0};
}

} // namespace Dusktide

SYSTEM(Dusktide::ForceSystem)
