#pragma once

#include <functional>
#include <string>

namespace Dusktide {

struct LevelDataConfig;

// The battle's beginning, its decision and the ways to leave it.
namespace BattleFlow {

bool IsPrologue(); // what is gained in there stays there
void BattleStart();
void BattleSuccess();
void BattleFailed(const std::string& reason);
void OpenWays(const LevelDataConfig& level); // what the victory over the first two levels leads to, for good

void EndLevel(std::function<void()> onComplete = {});
void EndLevelAndGoToMotherBase(std::function<void()> onComplete = {});
void LeaveVictory(const LevelDataConfig& level, std::function<void()> atHome); // the prologue leads straight on
void EndLevelAndGoToMap(std::function<void()> onComplete = {});
void RestartLevel();

} // namespace BattleFlow
} // namespace Dusktide
