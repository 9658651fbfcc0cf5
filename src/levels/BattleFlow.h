#pragma once

#include <functional>
#include <string>

namespace Dusktide {

struct LevelDataConfig;

// The battle's beginning, its decision and the ways out of it.
namespace BattleFlow {

void BattleStart();
void BattleSuccess();
void BattleFailed(const std::string& reason);
void OpenWays(const LevelDataConfig& level); // what the victory over the first two levels leads to, for good

void EndLevel(std::function<void()> onComplete = {});
void EndLevelAndGoToMotherBase(std::function<void()> onComplete = {});
void EndLevelAndGoToMap(std::function<void()> onComplete = {});
void RestartLevel();

} // namespace BattleFlow
} // namespace Dusktide
