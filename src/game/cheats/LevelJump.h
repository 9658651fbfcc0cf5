#pragma once

namespace Dusktide {

struct LevelDataConfig;

// Brings the player to any point of the campaign: all levels before it are won, with their rewards and with what their
// stories leave behind, and what can be built at home stands there.
namespace LevelJump {

void GoHomeBefore(const LevelDataConfig& level);
void Play(const LevelDataConfig& level);

} // namespace LevelJump
} // namespace Dusktide
