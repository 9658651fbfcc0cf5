#pragma once

#include "engine/scene/Component.h"

namespace KorvaneUtility::Runtime {

// Seconds of game time; those that end in "_r" of real time, which goes on while the game is paused.
enum class WaitForSelector {
    Second_0_0_5,
    Second_0_1,
    Second_0_1_5,
    Second_0_2,
    Second_0_3,
    Second_0_4,
    Second_0_5,
    Second_1,
    Sceond_1_5,
    Second_2,
    Second_2_5,
    Second_3,
    Second_5,
    Second_10,
    Second_0_0_5_r,
    Second_0_1_r,
    Second_0_5_r,
    Second_1_r,
    Second_2_r,
    Second_3_r
};
ENUM_NAMES(WaitForSelector, Second_0_0_5, Second_0_1, Second_0_1_5, Second_0_2, Second_0_3, Second_0_4, Second_0_5,
           Second_1, Sceond_1_5, Second_2, Second_2_5, Second_3, Second_5, Second_10, Second_0_0_5_r, Second_0_1_r,
           Second_0_5_r, Second_1_r, Second_2_r, Second_3_r)

// Hides its object some time after it was shown, or as soon as something above it is hidden.
class HideObjAutoHelper : public Engine::Component {
public:
    WaitForSelector selector = WaitForSelector::Second_0_0_5;

protected:
    void OnEnable() override;
    void OnDisable() override { Owner().SetActive(false); }
};
REFLECT_DERIVED(HideObjAutoHelper, Engine::Component, selector)

} // namespace KorvaneUtility::Runtime
