#pragma once

// One declaration per type, right behind its definition:
//
//     struct SpeedData { Value BasicValue; float SpeedTest = 0; };
//     REFLECT(SpeedData, BasicValue, SpeedTest)
//
//     struct KeyQuest : Quest { std::string Key; };
//     REFLECT_DERIVED(KeyQuest, Quest, Key)
//
//     enum class UnitType { Zombie, Human, Other };
//     ENUM_NAMES(UnitType, Zombie, Human, Other)

#include "engine/reflect/Type.h"
