/*
 * Turns small decisions of special units into components for other systems to act on: a path to
 * ask for, a mark of death, an area, a danger sign, a grenade. These go through Commands(), while
 * LieDown and FlyTo write straight into the values they are handed. Nothing is remembered between
 * calls, so whoever moves a thing with FlyTo must call it again each frame until it returns true.
 */
#include "battle/units/UnitLogic.h"

#include "battle/combat/AttackData.h"
#include "battle/combat/Dead.h"
#include "battle/combat/ForceSystem.h"
#include "battle/combat/Forces.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/hazards/Landmine.h"
#include "battle/map/MapSystem.h"
#include "battle/map/RectArea.h"
#include "battle/movement/PathFollow.h"
#include "engine/ecs/Transform.h"
#include "tables/Constant.h"

namespace Dusktide {

void TakeFromPlanner(Entity unit) {
    Commands().Remove<AttackEvaluate>(unit);
    Commands().Remove<IdleEvaluate>(unit);
    Commands().Add(unit, CustomLogicEvaluate{1});
}

void WalkSomewhere(Entity unit, Float3 at, int minCells, Random& random) {
    constexpr int tries = 64; // on a small island of walkable cells most places are water
    const NativeGrid<GridNode>& grid = MapSystem::PathFindingGrid;
    const auto ahead = static_cast<float>(minCells);
    // A place lies `ahead` along a random direction and 1 to 2 * ahead to its side. With minCells
    // 4 that is a distance of about 4.1 to 8.9, so it is not nearer than asked. The first walkable
    // cell ends the search.
    for (int i = 0; i < tries; ++i) {
        const Quaternion direction = Quaternion::RotateZ(random.Float(0, 2 * Pi));
        const Float3 place = at + direction * Float3{ahead, random.Float(1, 2 * ahead), 0};
        const Int2 cell = grid.GetXY(place);
        if (grid.GetGridObject(cell).IsWalkable)
            return Commands().Add(unit, PathFindingParams{grid.GetXY(at), cell, place, false});
    }
}

void LieDown(Entity entity, UnitData& unit, HPData& hp) {
    hp.Hp.CurrentValue = 0;
    Commands().Add(entity, Dead{});
    unit.SwitchAnim(UnitAnimType::Dead);
}

Entity LeaveArea(Float3 at, Float2 size, TeamId team, float seconds) {
    return Commands().Create(Translation{at}, LocalToWorld{}, RectArea{size}, Buffer<ResultEntityBuffer>(), team,
                             SetDestroy{seconds});
}

void MarkDanger(Entity owner, Float3 at, float radius, float seconds, Entity around) {
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Danger,
                                               .Position = at + Float3{0, -radius, 1},
                                               .Scale = {radius, radius, 1},
                                               .Parent = around,
                                               .Owner = owner,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

Entity ThrowGrenade(Entity thrower, TeamId team, Float3 from, Float3 to) {
    constexpr float fuse = 1.5f, flight = 1, radius = 3;
    const Entity grenade =
        SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Grenade, .Position = from});
    Commands().Add(grenade, Grenade{thrower, fuse, radius});
    Commands().Add(grenade, team);
    Commands().Add(grenade, AttackData{.BasicAtk = Constant::MaxDamage});
    // A throw lands after 1 second and lies there for the last half second of the fuse. Between
    // equal points there is no way to fly, so the grenade gets no velocity and waits where it is.
    if (from != to) {
        Commands().Add(grenade, Parabolic{ForceSystem::CalcParabolicVelocity(from, to, flight)});
        Commands().Add(grenade, GroundY{to.Y});
    }
    MarkDanger({}, to, radius, fuse);
    return grenade;
}

bool FlyTo(Float3& at, Float3 target, float step) {
    const Float2 way = target.Xy() - at.Xy();
    const float distance = Length(way);
    // With 10 to go and a step of 3 the share is 0.3. Within one step it is 1, which lands exactly
    // on the target and keeps a distance of 0 out of the division. Z stays as it was.
    const float part = distance > step ? step / distance : 1;
    at += Float3{way.X, way.Y, 0} * part;
    return distance <= step;
}

} // namespace Dusktide
