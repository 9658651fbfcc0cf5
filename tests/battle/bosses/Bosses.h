/*
 * Puts one boss of the human team on an open field and holds it in Boss. Tests place victims
 * relative to it, set its health as a share of the original value, and step the battle until a
 * condition holds. The helpers read the boss's components, so they need the entity that the
 * constructor spawns.
 */
#pragma once

#include "battle/bosses/Charge.h"
#include "battle/units/SpecialUnits.h"
#include "battle/units/UnitFactory.h"

namespace Dusktide {

// A boss on a wide field.
struct Bosses : SpecialUnits {
    static constexpr int Second = 30; // frames
    Entity Boss;

    explicit Bosses(int unitId, Float2 at = {20.5f, 15.5f}) : SpecialUnits(Arena()) {
        Boss = UnitFactory::SpawnUnitEntity(Constant::HumanTeamId, unitId, {at.X, at.Y, 0});
        Battle.World.Edit<UnitData>(Boss)->Offensive = 1; // nobody has to hit him first
    }
    static std::string Arena() {
        std::string map;
        for (int y = 0; y < 30; ++y) map += std::string(40, '.') + "\n";
        return map;
    }
    // The offset counts from where the boss stands at the moment of the call, not from where he
    // was spawned.
    Entity Victim(Float2 fromBoss, float hp = 10'000) {
        return Battle.Zombie({.At = Battle.At(Boss) + fromBoss, .Speed = 0, .Hp = hp, .Atk = 0});
    }
    float Share(Entity unit) { return Battle.Hp(unit) / Battle.Get<HPData>(unit).Hp.OriginalValue; }
    void Bleed(float share) { SetHp(Boss, share * Battle.Get<HPData>(Boss).Hp.OriginalValue); }
    bool Intends(std::string_view what) {
        const auto* intent = Battle.World.TryGet<BossIntent>(Boss);
        return intent && intent->Name == what;
    }
    template <class T> int Count() { return Battle.World.Count(With<T>); }
    // The condition is checked before each frame, so one that already holds costs no frame. With
    // one second there are up to 30 checks.
    template <class Condition> bool Until(int seconds, const Condition& condition) {
        for (int frame = 0; frame < seconds * Second; ++frame) {
            if (condition()) return true;
            Battle.Run();
        }
        return false;
    }
};

} // namespace Dusktide
