#pragma once

namespace Dusktide {

// How long a zombie has neither been hit nor struck; after a while its wounds heal.
struct OutOfBattleData {
    float Time;
    bool IsOut;
};

} // namespace Dusktide
