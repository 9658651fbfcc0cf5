#include "battle/bosses/Bosses.h"
#include "battle/hazards/BlackHole.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {
namespace {

struct FallenBosses : SpecialUnits {};

// Units of his may fight on, and the magician's wind is stronger than he is.
int HitsByThings(Battle& battle, const std::vector<Entity>& victims) {
    int count = 0;
    for (const Entity victim : victims) {
        count += battle.World.Has<OnFire>(victim);
        for (const DamageEvent& hit : battle.Get<Buffer<DamageEvent>>(victim))
            count += !Has<UnitData>(hit.Attacker) && !Has<BlackHole>(hit.Attacker);
    }
    return count;
}

// Each falls in many fights, and each time something else of his is there. The Silent Lady and the Mother only fight in
// their arenas.
TEST_F(FallenBosses, LeaveNothingThatHurts) {
    constexpr int second = Bosses::Second, fights = 12;
    constexpr Float2 middle{0.5f, -12.5f};
    int hitsInFights = 0;
    for (const UnitDataConfig& unit : ConfigComponent::Get<UnitDatabase>()->HumanUnitDataConfigs)
        for (int fight = 0; unit.IsBoss && fight < fights; ++fight) {
            Dusktide::Battle battle(Bosses::Arena(), {-20, -27});
            battle.World.Seed(static_cast<uint32_t>(fight + 1));
            const Entity boss =
                UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, unit.UnitId, {middle.X, middle.Y, 0});
            battle.World.Edit<UnitData>(boss)->Offensive = 1;
            std::vector<Entity> victims;
            const auto surround = [&](Float2 place, float width) {
                for (int i = 0; i < 36; ++i) {
                    const Float2 aside{static_cast<float>(i % 6) - 2.5f, static_cast<float>(i / 6) - 2.5f};
                    const Float2 at = place + aside * width;
                    victims.push_back(battle.Zombie({.At = at, .Speed = 0, .Hp = 1e12f, .Atk = 0}));
                    battle.World.Add(victims.back(), AntiFlying{});
                }
            };
            surround(middle, 3); // mines go off at once in a crowd
            const auto run = [&](int frames) {
                int hits = 0;
                while (frames-- > 0) hits += HitsByThings(battle.Run(), victims);
                return hits;
            };
            hitsInFights += run(5 * second + fight * second / 2);
            battle.World.Edit<HPData>(boss)->Hp.CurrentValue = 0;
            battle.World.Add(boss, Dead{});
            run(second + 5); // whoever burns, burns on for a second
            surround(battle.At(boss), 1.3f);
            EXPECT_EQ(run(2 * second), 0) << "of unit " << unit.UnitId << ", who fell in fight " << fight;
        }
    EXPECT_GT(hitsInFights, 100);
}

} // namespace
} // namespace Dusktide
