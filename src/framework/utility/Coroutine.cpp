/*
 * Starts routines on the singleton itself or, for a key, on a KeyedHost in a child object named
 * after that key. Each host carries its own routines, which is what lets one key be stopped apart
 * from the rest. The delay methods build routines to be passed to Run.
 */
#include "framework/utility/Coroutine.h"

namespace KorvaneFramework::Runtime::Utility {
namespace {

// Does nothing but carry routines.
struct KeyedHost : Engine::Component {};

KeyedHost* FindHost(const std::string& key) {
    for (const Engine::Object* child : Coroutine::Instance().Owner().Children())
        if (child->Name == key) return child->Get<KeyedHost>();
    return nullptr;
}

} // namespace

Engine::RoutineHandle Coroutine::Run(Engine::Routine routine) { return Instance().Start(std::move(routine)); }

Engine::RoutineHandle Coroutine::Run(const std::string& key, Engine::Routine routine) {
    if (key.empty()) return Run(std::move(routine));
    KeyedHost* host = FindHost(key);
    // Made on the first use of a key and kept when its routines end, so the next Run finds it
    // again.
    if (!host) host = &Instance().Owner().AddChild(key).Add<KeyedHost>();
    return host->Start(std::move(routine));
}

// Hosts are looked up, not created, so an unknown key does nothing.
void Coroutine::StopAll(const std::string& key) {
    if (key.empty())
        Instance().StopRoutines();
    else if (KeyedHost* host = FindHost(key))
        host->StopRoutines();
}

void Coroutine::StopAllCo() {
    Instance().StopRoutines();
    for (KeyedHost* host : Instance().Owner().GetAllInChildren<KeyedHost>()) host->StopRoutines();
}

// Here and in the other delays action must hold a function, as calling an empty std::function
// throws.
Engine::Routine Coroutine::DelaySecondMethod(int waitSecond, std::function<void()> action) {
    for (int i = 0; i < waitSecond; ++i) co_await Engine::Seconds(1);
    action();
}
Engine::Routine Coroutine::DelaySecondMethod(float waitSecond, std::function<void()> action) {
    co_await Engine::Seconds(waitSecond);
    action();
}
Engine::Routine Coroutine::DelayFrameMethod(int waitFrame, std::function<void()> action) {
    for (int i = 0; i < waitFrame; ++i) co_await Engine::NextFrame();
    action();
}

} // namespace KorvaneFramework::Runtime::Utility
