#pragma once

#include <typeinfo>

namespace KorvaneFramework::Runtime {

class KorvaneFrameworkComponent;

// Every service of the program, found by its exact class. Main thread only.
class Game {
public:
    // The first of a class stays as long as it lives.
    static void RegisterComponent(KorvaneFrameworkComponent* component);

    static KorvaneFrameworkComponent* GetFrameworkComponent(const std::type_info& type);
    template <class T> static T* GetFrameworkComponent() { return static_cast<T*>(GetFrameworkComponent(typeid(T))); }

    // Launches them all, in the order in which they registered. A failure ends it and goes to the caller.
    static void OnLauncher();
};

} // namespace KorvaneFramework::Runtime
