#pragma once

#include "battle/ai/Action.h"
#include "battle/units/UnitData.h"
#include "engine/core/Random.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

// What the systems of special units share. docs/units.md tells how such a unit is made.

// How far a unit is with what it does just now, if it can do several things.
enum class LogicStatus { Wait, Running, Finish };
ENUM_NAMES(LogicStatus, Wait, Running, Finish)

// Leaves the unit to its own system: nobody else makes it walk or attack.
void TakeFromPlanner(Entity unit);

// Asks for a path to some walkable place around, at least so many cells away. When there is none, nothing happens.
void WalkSomewhere(Entity unit, Float3 at, int minCells, Random& random);

// Its time is over: it lies down by itself, and nobody gets anything for it.
void LieDown(Entity entity, UnitData& unit, HPData& hp);

// An area around what a death leaves behind. From the next frame on, Buffer<ResultEntityBuffer> tells who is in it.
Entity LeaveArea(Float3 at, Float2 size, TeamId team, float seconds);

// A red circle on the ground, or around somebody: get out of it. It goes when its owner falls; what goes off even then
// has none.
void MarkDanger(Entity owner, Float3 at, float radius, float seconds, Entity around = {});

// A live grenade, which flies, or falls, to where it goes off. It kills whoever of another team is near then.
Entity ThrowGrenade(Entity thrower, TeamId team, Float3 from, Float3 to);

// Moves a thing over the ground, at most so far. True once it is there.
bool FlyTo(Float3& at, Float3 target, float step);

} // namespace Dusktide
