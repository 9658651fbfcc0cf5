#pragma once

namespace Dusktide {

// How long a zombie has neither been hit nor struck; after a while its wounds heal.
struct OutOfBattleData {
    float Time;
    bool IsOut;
};
struct RestoreHpData {  // on those who are out of it
    float RestoreValue; // hit points a second
};

} // namespace Dusktide
