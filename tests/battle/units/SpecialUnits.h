#pragma once

#include "battle/Battle.h"
#include "battle/buffs/Buffs.h"
#include "battle/combat/Dead.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "game/CenterControlComponent.h"
#include "playerdata/TestPlayer.h"

#include <gtest/gtest.h>

namespace Dusktide {

// For units that leave something on the field, bring others or earn something: with all tables and a player.
struct SpecialUnits : testing::Test {
    UserData& Player = NewPlayer();
    Dusktide::Battle Battle;

    SpecialUnits() {
        CenterControlComponent::LoadResource();
        Player.StatValueDic[StatType::RestoreHealthAfterOutBattle] = 0;
    }
    bool IsDead(Entity unit) const { return Battle.World.Has<Dead>(unit); }
    void SetHp(Entity unit, float hp) { Battle.World.Edit<HPData>(unit)->Hp.CurrentValue = hp; }
};

} // namespace Dusktide
