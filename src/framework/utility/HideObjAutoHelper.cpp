/*
 * Each enabling stops the timer of an earlier one, which could cut the new wait short, and starts
 * another that hides the object.
 */
#include "framework/utility/HideObjAutoHelper.h"

namespace KorvaneUtility::Runtime {
namespace {

Engine::Wait For(WaitForSelector selector) {
    // Indexed by the selector, so it must keep the order of the enum; index 14 begins the
    // real-time waits.
    static constexpr float seconds[] = {0.05f, 0.1f, 0.15f, 0.2f, 0.3f,  0.4f, 0.5f, 1, 1.5f, 2,
                                        2.5f,  3,    5,     10,   0.05f, 0.1f, 0.5f, 1, 2,    3};
    const float time = seconds[static_cast<int>(selector)];
    return selector < WaitForSelector::Second_0_0_5_r ? Engine::Seconds(time) : Engine::RealSeconds(time);
}

Engine::Routine HideLater(Engine::Object& object, WaitForSelector selector) {
    co_await For(selector);
    object.SetActive(false);
}

} // namespace

void HideObjAutoHelper::OnEnable() {
    StopRoutines();
    Start(HideLater(Owner(), selector));
}

} // namespace KorvaneUtility::Runtime
