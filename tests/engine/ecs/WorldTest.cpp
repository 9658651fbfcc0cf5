/*
 * Checks the rules of the entity world: when commands take effect, which entities a loop visits,
 * what clones point to and what becomes of old handles. Calls on World outside a loop act at once,
 * while Commands wait until the script of the frame is through, and DestroyCommands until the next
 * frame begins. So most tests build entities directly, record commands inside RunFrame and look at
 * the result after it. Handles carry a version besides the index, which tells a new entity from
 * the one whose place it took.
 */
#include "engine/ecs/Linked.h"
#include "engine/ecs/ScriptedWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Hp {
    float Value;
};
struct Armour {
    float Value = 7;
};
struct Target {
    int Rank;
    Entity Value;
};
struct Dead {};
struct Hit {
    float Damage;
};
struct Pocket {
    Entity Thing;
};
// Components marked Rare are kept out of the tables: giving them to entities must not increase the
// number of tables.
struct Charm {
    using Rare = void;
    Entity Thing;
    int Power;
};
struct Curse {
    using Rare = void;
};
struct Coin {
    using Rare = void;
    int Value;
};

class WorldTest : public testing::Test, protected ScriptedWorld {};

template <int> struct Mark {};

// Sets each mark to match its bit, so 5 leaves marks 0 and 2 and removes the rest.
template <int... N> void SetMarks(World& world, Entity entity, int bits, std::integer_sequence<int, N...>) {
    ((bits >> N & 1 ? world.Add<Mark<N>>(entity) : world.Remove<Mark<N>>(entity)), ...);
}

} // namespace

TEST_F(WorldTest, ANewEntityCanBeStoredAndChangedAtOnceAndExistsFromTheNextFrame) {
    const Entity hunter = World.Create(Target{});
    Entity prey;
    RunFrame([&] {
        World.ForEach([&](Target& target) {
            // The handle can be stored and used in further commands although nothing stands behind
            // it yet.
            prey = target.Value = Commands().Create(Hp{5});
            Commands().Add(prey, Armour{3});
        });
        EXPECT_FALSE(Exists(prey));
        EXPECT_EQ(World.Count(With<Hp>), 0);
    });
    EXPECT_EQ(World.Get<Target>(hunter).Value, prey);
    EXPECT_EQ(World.Get<Hp>(prey).Value, 5);
    EXPECT_EQ(World.Get<Armour>(prey).Value, 3);
}

// Of the units 0 to 99, ten have a Charm, five of these a Curse as well, and 0 and 50 a purse. The
// union of Curse and purse is therefore six: 0, 20, 40, 50, 60 and 80.
TEST_F(WorldTest, RareComponentsComeAndGoLikeAllOthers) {
    std::vector<Entity> units;
    for (int i = 0; i < 100; ++i) units.push_back(World.Create(Hp{static_cast<float>(i)}));
    const size_t tables = World.Store().Tables().size();
    RunFrame([&] {
        World.ForEach([](Entity unit, const Hp& hp) {
            const int power = static_cast<int>(hp.Value);
            if (power % 10 == 0) Commands().Add(unit, Charm{unit, power});
            if (power % 20 == 0) Commands().Add<Curse>(unit);
            if (power % 50 == 0) Commands().Add(unit, Buffer<Coin>{{power}});
            Commands().Append(unit, Coin{1}); // most have no purse
        });
    });
    EXPECT_EQ(World.Store().Tables().size(), tables);
    EXPECT_EQ(World.Count(With<Charm>), 10);
    EXPECT_EQ(World.Count(With<Charm, Curse>), 5);
    EXPECT_EQ(World.Count(With<Charm>, Without<Curse>), 5);
    EXPECT_EQ(World.Count(With<Hp>, Without<Charm>), 90);
    EXPECT_EQ(World.Count(WithAny<Curse, Buffer<Coin>>, Without<Charm>), 0);
    EXPECT_EQ(World.Count(WithAny<Curse, Buffer<Coin>>), 6);
    // Its own coin of 50 and the appended one. For units without a purse the append is dropped.
    EXPECT_EQ(World.Get<Buffer<Coin>>(units[50]).Length(), 2);

    float sum = 0;
    std::vector<int> indexes;
    // Visits 10, 30, 50, 70 and 90. Power equals Hp in each, so the differences cancel and only
    // the purse of 50 adds 1. The index counts visited entities, not units.
    World.ForEachInOrder(Without<Curse>, [&](int index, Hp& hp, Charm& charm, const Buffer<Coin>* coins) {
        indexes.push_back(index);
        sum += static_cast<float>(std::exchange(charm.Power, 1)) - hp.Value + static_cast<float>(coins != nullptr);
    });
    EXPECT_EQ(sum, 1);
    EXPECT_EQ(indexes, (std::vector{0, 1, 2, 3, 4}));
    EXPECT_EQ(World.Get<Charm>(units[10]).Power, 1);

    const Entity copy = World.Clone(units[50]);
    // The original's Charm pointed at its owner, so the copy's must point at the copy.
    EXPECT_EQ(World.Get<Charm>(copy).Thing, copy);
    World.Destroy(units[50]);
    EXPECT_EQ(World.Get<Buffer<Coin>>(copy).Length(), 2);
    const Entity next = World.Create(Hp{}, Charm{{}, 3}); // in the place of the one that is gone
    EXPECT_EQ(World.Get<Charm>(next).Power, 3);
    EXPECT_FALSE(World.Has<Buffer<Coin>>(next));
    Entity newborn;
    RunFrame([&] {
        Commands().Remove<Charm>(next);
        Commands().Add(next, Charm{{}, 4});
        Commands().Remove<Charm>(copy);
        Commands().Set(copy, Charm{{}, 5}); // has none any more
        newborn = Commands().Create(Hp{}, Charm{{}, 6});
    });
    EXPECT_EQ(World.Get<Charm>(next).Power, 4);
    EXPECT_EQ(World.Get<Charm>(newborn).Power, 6);
    EXPECT_FALSE(World.Has<Charm>(copy));
    World.Remove<Charm>(next);
    EXPECT_FALSE(World.Has<Charm>(next));
    World.DestroyAll();
    EXPECT_EQ(World.Count(With<Charm>), 0);
}

// Three outcomes tell the mistakes apart: -1 would mean the loops were swapped, 1000 the two
// commands of one entity, and a number below 99 the entities.
TEST_F(WorldTest, CommandsActInTheOrderOfLoopsThenEntitiesThenRecording) {
    const Entity target = World.Create(Hp{});
    for (int i = 0; i < 100; ++i) World.Create(Target{i, target});
    RunFrame([&] {
        World.ForEach([](const Target& hunter) { Commands().Set(hunter.Value, Hp{-1}); });
        World.ForEach([](const Target& hunter, int index) {
            Commands().Set(hunter.Value, Hp{1000});
            Commands().Set(hunter.Value, Hp{static_cast<float>(index)});
        });
    });
    EXPECT_EQ(World.Get<Hp>(target).Value, 99);
}

TEST_F(WorldTest, WhatAnEntityBecomesIsTheSumOfItsCommands) {
    const Entity unit = World.Create(Hp{1}, Buffer<Hit>{{1}, {2}});
    RunFrame([&] {
        Commands().Add(unit, Hp{2}); // there already: gets the new value
        Commands().Add<Dead>(unit);
        Commands().Remove<Dead>(unit);
        // Removing and adding again must leave an empty buffer, so only the appended hit of 3 is
        // found.
        Commands().Remove<Buffer<Hit>>(unit);
        Commands().Add<Buffer<Hit>>(unit);
        Commands().Append(unit, Hit{3});
        Commands().Set(unit, Armour{1}); // never had any
        Commands().Append(unit, Pocket{unit});
    });
    EXPECT_EQ(World.Get<Hp>(unit).Value, 2);
    EXPECT_FALSE(World.Has<Dead>(unit));
    EXPECT_FALSE(World.Has<Armour>(unit));
    EXPECT_FALSE(World.Has<Buffer<Pocket>>(unit));
    ASSERT_EQ(World.Get<Buffer<Hit>>(unit).Length(), 1);
    EXPECT_EQ(World.Get<Buffer<Hit>>(unit)[0].Damage, 3);
}

TEST_F(WorldTest, CommandsForWhatIsGoneAreDropped) {
    const Entity unit = World.Create(Hp{1});
    RunFrame([&] {
        Commands().Destroy(unit);
        Commands().Destroy(unit);
        // Destroying comes first, so this and the clone after it find nothing to work on.
        Commands().Add(unit, Buffer<Hit>{{1}});
        Commands().Clone(unit);
        Commands().Add(Entity{}, Hp{1});
        // Acts only when the next frame begins. By then another entity has the place, and it must
        // survive.
        DestroyCommands().Destroy(unit);
    });
    EXPECT_FALSE(World.Exists(unit));
    const Entity next = World.Create(Archetype::Of<Armour>(), 2)[1];
    ASSERT_EQ(next.Index, unit.Index) << "the place is used again, which makes the old handle dangerous";
    RunFrame([&] { Commands().Add<Dead>(unit); });
    EXPECT_FALSE(World.Exists(unit));
    EXPECT_FALSE(World.Has<Dead>(next));
    // Just the two with Armour: neither the clone nor the empty handle brought anything into the
    // world.
    EXPECT_EQ(World.Count(), 2);
}

TEST_F(WorldTest, DestroyCommandsLeaveTheEntityUntilTheNextFrameBegins) {
    const Entity unit = World.Create(Hp{1});
    RunFrame([&] { DestroyCommands().Destroy(unit); });
    EXPECT_TRUE(World.Exists(unit));
    RunFrame([&] { EXPECT_FALSE(Exists(unit)); });
}

// Templates stay hidden unless a query names TemplateEntity. Without rules out whoever has any of
// its types, and WithAny asks for at least one of them.
TEST_F(WorldTest, LoopsVisitExactlyWhoTheyAskFor) {
    const Entity plain = World.Create(Hp{1});
    const Entity armoured = World.Create(Hp{2}, Armour{5});
    const Entity dead = World.Create(Hp{3}, Dead{});
    const Entity hidden = World.Create(Hp{4}, TemplateEntity{});
    World.Create(Armour{});

    EXPECT_EQ(World.Entities(With<Hp>), (std::vector{plain, armoured, dead}));
    EXPECT_EQ(World.Entities(With<Hp>, Without<Dead, Armour>), std::vector{plain});
    EXPECT_EQ(World.Entities(With<Hp>, WithAny<Dead, Armour>), (std::vector{armoured, dead}));
    EXPECT_EQ(World.Entities(With<TemplateEntity>), std::vector{hidden});
    // A reference makes the component a condition, a pointer only asks for it and is null where
    // it's missing.
    World.ForEach([&](Entity entity, const Hp&, const Armour* armour, const Dead* isDead) {
        EXPECT_EQ(armour != nullptr, entity == armoured);
        EXPECT_EQ(isDead != nullptr, entity == dead);
    });
}

// The filter measures from the previous update of the system that asks, so the looking is done by
// Script itself and once per frame.
TEST_F(WorldTest, AChangedFilterSeesWhatWasWrittenSinceTheSystemsPreviousUpdate) {
    const Entity mover = World.Create(Hp{1});
    const Entity rock = World.Create(Hp{1}, Armour{});
    auto& system = *World.FindSystem<Script>();
    std::vector<Entity> seen;
    const auto look = [&] {
        seen.clear();
        system.LookAtChanged<Hp>(seen);
    };
    RunFrame(look);
    EXPECT_EQ(seen, (std::vector{mover, rock})) << "the new counts as changed";
    RunFrame(look);
    EXPECT_TRUE(seen.empty());
    World.Set(mover, Hp{2});
    RunFrame(look);
    EXPECT_EQ(seen, std::vector{mover});
    RunFrame([&] {
        // Asking for Hp without const counts as writing. The system must see its own change within
        // the same update.
        World.ForEach(With<Armour>, [](Hp& hp) { hp.Value = 3; });
        look();
    });
    EXPECT_EQ(seen, std::vector{rock});
}

// Unit i gets i + 1 hits of damage i, so a buffer that was lost, cut or exchanged with a
// neighbour's shows in its length or its last value.
TEST_F(WorldTest, BuffersKeepTheirContentsWhenTheirEntityChangesAndWhenOthersGo) {
    std::vector<Entity> units;
    for (int i = 0; i < 50; ++i) {
        units.push_back(World.Create(Buffer<Hit>{}, Hp{}));
        for (int hit = 0; hit <= i; ++hit) World.Append(units[i], Hit{static_cast<float>(i)});
    }
    World.Add<Dead>(units[20]);
    World.Destroy(std::span(units).first(20));
    World.Remove<Buffer<Hit>>(units[21]);
    for (int i = 22; i < 50; ++i) {
        const auto& hits = World.Get<Buffer<Hit>>(units[i]);
        ASSERT_EQ(hits.Length(), i + 1);
        EXPECT_EQ(hits[i].Damage, i);
    }
    EXPECT_EQ(World.Get<Buffer<Hit>>(units[20]).Length(), 21);
}

TEST_F(WorldTest, ACloneBringsItsGroupAndPointsToItsOwnThings) {
    // The two refer to each other, so the weapon gets its Target only once the model has a handle.
    const Entity weapon = World.Create(Target{}, TemplateEntity{});
    const Entity model = World.Create(Pocket{weapon}, Buffer<Pocket>{{weapon}}, TemplateEntity{});
    const Entity stranger = World.Create();
    // Rank holds the same number as the handle's index, to prove that only real entity fields are
    // changed in a clone.
    World.Set(weapon, Target{model.Index, model});
    // This list says who belongs to the group: both are cloned together and destroyed together.
    // The stranger isn't in it, so references to it stay as they are.
    World.Add(model, Buffer<LinkedEntity>{{model}, {weapon}});
    World.Append(model, Pocket{stranger});
    EXPECT_EQ(World.Count(With<Pocket>), 0) << "templates are hidden";

    Entity clone;
    RunFrame([&] {
        clone = Commands().Clone(model);
        Commands().Add(clone, Hp{3});
    });
    const Entity itsWeapon = World.Get<Pocket>(clone).Thing;
    EXPECT_NE(itsWeapon, weapon);
    EXPECT_EQ(World.Get<Target>(itsWeapon).Value, clone);
    EXPECT_EQ(World.Get<Target>(itsWeapon).Rank, model.Index) << "an ordinary number stays";
    EXPECT_EQ(World.Get<Buffer<Pocket>>(clone)[0].Thing, itsWeapon);
    EXPECT_EQ(World.Get<Buffer<Pocket>>(clone)[1].Thing, stranger);
    EXPECT_EQ(World.Get<Hp>(clone).Value, 3);
    // The clone can be counted, so it's no template itself.
    EXPECT_EQ(World.Count(With<Pocket>), 1);

    World.Destroy(clone);
    EXPECT_FALSE(World.Exists(itsWeapon));
    EXPECT_TRUE(World.Exists(weapon) && World.Exists(stranger));
}

TEST_F(WorldTest, AComponentCanBeRemovedByANumberThatWasStored) {
    const Entity unit = World.Create(Hp{1}, Armour{});
    const ComponentId current = IdOf<Armour>();
    RunFrame([&] {
        Commands().Remove(unit, current);
        // Zero must leave the unit's other components alone.
        Commands().Remove(unit, 0);
    });
    EXPECT_FALSE(World.Has<Armour>(unit));
    EXPECT_TRUE(World.Has<Hp>(unit));
}

// Destroying inside a loop throws, which ends the script before wentOn is set but doesn't reach
// the test. The next frame runs the system as usual.
TEST_F(WorldTest, AFailingLoopEndsItsSystemsUpdateOnly) {
    const Entity unit = World.Create(Hp{1});
    for (int i = 0; i < 100; ++i) World.Create(Hp{});
    bool wentOn = false;
    RunFrame([&] {
        World.ForEach([&](Entity entity, int index) {
            Commands().Add<Dead>(entity);
            if (index == 50) World.Destroy(unit); // entities can't vanish under a loop
        });
        wentOn = true;
    });
    EXPECT_FALSE(wentOn);
    EXPECT_TRUE(World.Exists(unit));
    EXPECT_TRUE(World.Has<Dead>(unit)) << "what was recorded before still happens";
    RunFrame([&] { wentOn = true; });
    EXPECT_TRUE(wentOn);
}

// Creations wait in both lists when all is destroyed, and neither may bring an entity back.
TEST_F(WorldTest, DestroyingAllLeavesNothingThatComesBackLater) {
    const Entity unit = World.Create(Hp{1}, TemplateEntity{});
    RunFrame([&] {
        Commands().Create(Hp{1});
        DestroyCommands().Create(Buffer<Hit>{{1}});
        World.DestroyAll();
        EXPECT_FALSE(Exists(unit));
    });
    // A second frame is needed because DestroyCommands would act only at its beginning.
    RunFrame();
    EXPECT_EQ(World.Count(), 0);
    EXPECT_EQ(World.Count(With<TemplateEntity>), 0);
    World.Create(Hp{1});
    EXPECT_FALSE(World.Exists(unit));
    EXPECT_EQ(World.Count(With<Hp>), 1);
}

TEST_F(WorldTest, ThousandsOfCombinationsPassWithoutLosingAnyone) {
    const Entity wanderer = World.Create(Hp{1});
    const Entity other = World.Create(Hp{2}, Mark<0>{});
    for (int round = 0; round < 2; ++round)
        for (int bits = 0; bits < 1024; ++bits) {
            SetMarks(World, wanderer, bits, std::make_integer_sequence<int, 10>());
            if (bits % 100 == 0) RunFrame();
            // The other entity keeps its Mark<0> throughout, and the wanderer has one whenever
            // bits is odd.
            ASSERT_EQ(World.Count(With<Hp, Mark<0>>), 1 + bits % 2);
        }
    // Ten marks make 1024 combinations, so tables can't all be kept for good.
    EXPECT_LT(World.Store().Tables().size(), 1000u) << "each table slows all queries down";
    // Both are still there with their values, 1 + 2.
    EXPECT_EQ(World.Get<Hp>(wanderer).Value + World.Get<Hp>(other).Value, 3);
}

TEST_F(WorldTest, EachEntityHasAGeneratorOfItsOwn) {
    for (int i = 0; i < 100; ++i) World.Create(Hp{});
    std::vector<uint32_t> drawn(100);
    auto& system = *World.FindSystem<Script>();
    uint32_t state = 0;
    RunFrame([&] {
        // Read before the loop draws, because the check rebuilds the seeds from here: the first
        // entity uses state, the second NextState(state) + 1.
        state = system.State();
        system.Draw(drawn);
    });
    for (uint32_t i = 0; i < 100; ++i) {
        EXPECT_EQ(drawn[i], Random(state + i).Next()) << i;
        state = NextState(state);
    }
}
