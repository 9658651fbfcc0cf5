/*
 * Lists the channels a build can be sold through, with their names registered for reflection. The
 * macro repeats the list, so a new value belongs in both places, in the same order.
 */
#pragma once

#include "engine/reflect/Reflect.h"

namespace KorvaneFramework::Runtime {

// Where a build is sold.
enum class MarketPlatform {
    None,
    IOS,
    AndroidDomestic,
    Vivo,
    Oppo,
    AndroidForeign,
    OppoSuperCasual,
    Mi,
    C233,
    TapTap,
    Zizerudavuzor,
    BaMen,
    MEIZU,
    QH360,
    NGame
};
ENUM_NAMES(MarketPlatform, None, IOS, AndroidDomestic, Vivo, Oppo, AndroidForeign, OppoSuperCasual, Mi, C233, TapTap,
           Zizerudavuzor, BaMen, MEIZU, QH360, NGame)

} // namespace KorvaneFramework::Runtime
