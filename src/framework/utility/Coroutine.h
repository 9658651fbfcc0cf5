#pragma once

#include "framework/core/MonoSingleton.h"

#include <string>

namespace KorvaneFramework::Runtime::Utility {

// Runs routines that outlive the screen that starts them. What they then call must still be there: wrap it in
// Engine::Bind.
//
//     Utility::Coroutine::Run(Utility::Coroutine::DelaySecondMethod(0.5f, Engine::Bind(this, [this] { Ring(); })));
class Coroutine : public MonoSingleton<Coroutine> {
public:
    static Engine::RoutineHandle Run(Engine::Routine routine);
    // Routines of one key can be stopped together.
    static Engine::RoutineHandle Run(const std::string& key, Engine::Routine routine);
    static void StopAll(const std::string& key = ""); // without a key: those that have none
    static void StopAllCo();                          // with and without

    // Game time. An int waits in whole seconds and, when it is 0, not at all; a float waits at least to the next frame.
    static Engine::Routine DelaySecondMethod(int waitSecond, std::function<void()> action);
    static Engine::Routine DelaySecondMethod(float waitSecond, std::function<void()> action);
    static Engine::Routine DelayFrameMethod(int waitFrame, std::function<void()> action);
    static Engine::Routine NextFrameMethod(std::function<void()> action) {
        return DelayFrameMethod(1, std::move(action));
    }
};
REFLECT_DERIVED(Coroutine, Engine::Component)

} // namespace KorvaneFramework::Runtime::Utility
