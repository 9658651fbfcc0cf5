#pragma once

#include "engine/reflect/Reflect.h"

namespace Dusktide {

// What units say in their speech bubbles. The value is the picture's place in the baked table.
enum class Emoji {
    afraid1,
    afraid2,
    angel,
    angry1,
    angry2,
    bored1,
    bored2,
    confused1,
    confused2,
    confused3,
    devil,
    happy1,
    happy2,
    happy3,
    happy4,
    happy5,
    happy6,
    heart,
    help,
    kiss,
    sad1,
    sad2,
    sad3,
    speaking,
    surprised1,
    surprised2,
    surprised3,
    tougue,
    worried,
    worried2,
    callingSecurity,
};
ENUM_NAMES(Emoji, afraid1, afraid2, angel, angry1, angry2, bored1, bored2, confused1, confused2, confused3, devil,
           happy1, happy2, happy3, happy4, happy5, happy6, heart, help, kiss, sad1, sad2, sad3, speaking, surprised1,
           surprised2, surprised3, tougue, worried, worried2, callingSecurity)

} // namespace Dusktide
