/*
 * Checks the small pieces other battle code builds on: when an animation restarts, how components
 * are created from their table names or from scene objects, and how a map of lists answers bad
 * indices. The animation and map tests need no battle and run through tables of cases. The other
 * two use a battle's world and the type registry, where a name given as text leads to the code
 * that adds a component.
 */
#include "battle/Battle.h"

#include "battle/buffs/Buffs.h"
#include "battle/combat/DamageEvent.h"
#include "battle/hazards/OilTerrainSystem.h"
#include "battle/world/NativeHashMapArray.h"
#include "engine/ecs/Conversion.h"
#include "engine/reflect/Type.h"
#include "tables/ComponentData.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Components, AnimationsStartAnewOnlyForNewsAndAttacks) {
    using enum UnitAnimType;
    // The same animation goes on unless forced, but an attack starts over each time, as each blow
    // needs its own swing. Dead is final: even force doesn't bring a unit out of it.
    const struct {
        UnitAnimType From, To;
        bool Force, Plays;
        UnitAnimType Now;
    } cases[] = {
        {Idle, Idle, false, false, Idle},      {Idle, Idle, true, true, Idle},    {Idle, Move, false, true, Move},
        {Attack, Attack, false, true, Attack}, {Dead, Attack, true, false, Dead},
    };
    for (const auto& test : cases) {
        UnitData unit{.UnitAnimType = test.From};
        unit.SwitchAnim(test.To, test.Force);
        EXPECT_EQ(unit.NeedPlayAnim, test.Plays);
        EXPECT_EQ(unit.UnitAnimType, test.Now);
    }
}

TEST(Components, TablesGiveAndTakeThemByName) {
    Battle battle;
    const Entity unit = battle.World.Create(Buffer<DamageEvent>());
    const auto team = FindType("TeamIdComponentData")->Create<ComponentData>();
    const auto damage = FindType("DamageEventBufferElementData")->Create<ComponentData>();
    const auto destroy = FindType("DestroyEntityComponentData")->Create<ComponentData>();
    team->Add(battle.World, unit);
    // For a buffer element, adding means appending to the unit's buffer, which was created empty
    // above.
    damage->Add(battle.World, unit);
    EXPECT_TRUE(battle.World.Has<TeamId>(unit));
    EXPECT_EQ(battle.Get<Buffer<DamageEvent>>(unit).Length(), 1);
    team->Remove(battle.World, unit);
    EXPECT_FALSE(battle.World.Has<TeamId>(unit));
    destroy->Add(battle.World, unit);
    // The entity is already gone here; adding to it must do nothing rather than fail or revive it.
    damage->Add(battle.World, unit);
    EXPECT_FALSE(battle.World.Exists(unit));
}

TEST(Components, SceneObjectsDescribeThem) {
    Battle battle;
    Object& object = Object::Root().AddChild("Fire");
    object.Add(*FindType("TerrainDataAuthoring"));
    Conversion conversion(battle.World);
    // The scene object is kept after conversion, so the test has to destroy it.
    conversion.Add(object, ConversionMode::ConvertAndKeep);
    conversion.Run();
    EXPECT_TRUE(battle.World.Has<TerrainData>(conversion.PrimaryEntity(&object)));
    // The root is shared by the whole program; a leftover child would show up in later tests.
    object.Destroy();
}

TEST(NativeHashMapArray, AnswersZeroOutsideOfALists) {
    NativeHashMapArray<int> lists;
    // A map that was never filled must answer as well.
    EXPECT_EQ(lists.TryGetValue(1, 0), 0);
    lists.Push(1, std::vector{10, 11, 12});
    lists.Push(2, std::vector{20, 21});
    const struct {
        int Key, Index, Value;
    } cases[] = {{1, 2, 12}, {2, 0, 20}, {1, 3, 0}, {2, -1, 0}, {2, 2, 0}, {3, 0, 0}};
    for (const auto& test : cases) EXPECT_EQ(lists.TryGetValue(test.Key, test.Index), test.Value);
}

} // namespace
} // namespace Dusktide
