#pragma once

namespace Dusktide {

// Turns the systems that fight, think and walk on when a battle begins and off when it ends. All others always run.
void SetGameSystemStatus(bool enable);

} // namespace Dusktide
