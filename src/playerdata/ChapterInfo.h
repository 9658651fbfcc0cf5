#pragma once

#include "engine/core/Math.h"
#include "engine/reflect/Reflect.h"

namespace Dusktide {

using namespace Engine;

enum class LevelStatus { None, Playing, Complete, Failed };
ENUM_NAMES(LevelStatus, None, Playing, Complete, Failed)

struct LevelInfo { // of a time-limited level on the map
    int Id = 0;
    Float3 Position; // of its sign
    int RemainDay = 0;
    Dusktide::LevelStatus LevelStatus = Dusktide::LevelStatus::None;
};
REFLECT(LevelInfo, Id, Position, RemainDay, LevelStatus)

struct ChapterInfo {
    int LimitCount = 0;
    std::vector<LevelInfo> LimitLevelInfos;
};
REFLECT(ChapterInfo, LimitCount, LimitLevelInfos)

} // namespace Dusktide
