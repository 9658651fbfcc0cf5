#pragma once

#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

// A new player, ready to fight. The tables are loaded along.
inline UserData& NewPlayer() {
    if (!ConfigComponent::Get<UnitDatabase>()) ConfigComponent::LoadNow(); // other tests take them away
    if (UserData::HasInstance()) UserData::Instance().Dispose();
    UserData& player = UserData::Instance();
    player.InitData();
    player.Update();
    player.InitNormalLevelDifficultyDic();
    return player;
}

} // namespace Dusktide
