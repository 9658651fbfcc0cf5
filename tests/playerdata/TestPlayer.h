#pragma once

#include "playerdata/UserData.h"
#include "shell/config/ConfigComponent.h"

namespace Dusktide {

// A new player, ready to fight. The tables are loaded along.
inline UserData& NewPlayer() {
    static const bool loaded = [] {
        ConfigComponent::LoadNow();
        return true;
    }();
    (void)loaded;
    if (UserData::HasInstance()) UserData::Instance().Dispose();
    UserData& player = UserData::Instance();
    player.InitData();
    player.Update();
    player.InitNormalLevelDifficultyDic();
    return player;
}

} // namespace Dusktide
