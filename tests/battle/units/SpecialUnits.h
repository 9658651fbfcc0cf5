/*
 * Gives tests of units a battle with a player and loaded tables, and notes in Found whatever
 * currency is dropped. Derived fixtures add their units through Battle, and the helpers tell who
 * is dead or how many effects of a kind are on the field.
 */
#pragma once

#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "game/CenterControlComponent.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {

// For units that leave something on the field, bring others or earn something: with all tables and a player.
struct SpecialUnits : testing::Test {
    // Members are built in the order they stand in, so the player is there before the battle
    // starts.
    UserData& Player = NewPlayer();
    Dusktide::Battle Battle;
    using Finds = std::vector<std::pair<CurrencyType, int64_t>>;
    Finds Found; // what was dropped for the player

    explicit SpecialUnits(const std::string& map = OpenField, Int2 corner = {}) : Battle(map, corner) {
        CenterControlComponent::LoadResource();
        Player.StatValueDic[StatType::RestoreHealthAfterOutBattle] = 0;
        // The listener holds a pointer to this fixture. The destructor has to remove it, or a drop
        // in a later test would write into a dead object.
        m_Listener = UserDataModifySystem::OnCurrencyDrop.Add(
            nullptr, [this](CurrencyType type, int64_t count, Float3) { Found.emplace_back(type, count); });
    }
    ~SpecialUnits() override { UserDataModifySystem::OnCurrencyDrop.Remove(m_Listener); }
    bool IsDead(Entity unit) const { return Battle.World.Has<Dead>(unit); }
    int Effects(SpriteSheetParticleValue effect) {
        int count = 0;
        Battle.World.ForEachInOrder([&](const EcsParticleSystem::SpriteSheetParticleData& particle) {
            count += particle.Id == static_cast<int>(effect);
        });
        return count;
    }
    // Writes the current health directly and leaves the original value alone, so the unit counts
    // as wounded without having been hit.
    void SetHp(Entity unit, float hp) { Battle.World.Edit<HPData>(unit)->Hp.CurrentValue = hp; }

private:
    int m_Listener;
};

} // namespace Dusktide
