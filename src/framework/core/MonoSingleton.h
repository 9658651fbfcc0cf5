#pragma once

#include "engine/scene/Component.h"
#include "framework/debug/Log.h"

namespace KorvaneFramework::Runtime {

// A component of which the scene has one. Declared as REFLECT_DERIVED(T, Engine::Component, …).
template <class T> class MonoSingleton : public Engine::Component {
public:
    // The one in the scene. When there is none, it is made on an object of its own that outlives scenes.
    static T& Instance() {
        if (T* instance = mInstance.Get()) return *instance;
        const std::string& name = Engine::TypeOf<T>().Name;
        const std::vector<T*> all = Engine::Object::Root().GetAllInChildren<T>();
        if (all.size() > 1) Log::Error("{0}More than 1!", name);
        if (!all.empty()) {
            if (all.size() == 1) Log::Debug("Already exist: " + all.front()->Owner().Name);
            mInstance = all.front();
            return *all.front();
        }
        Log::Debug("Instance Name: " + name);
        Engine::Object* object = Engine::FindInScene(name);
        T& added = (object ? *object : Engine::Object::Root().AddChild(name)).template Add<T>();
        mInstance = &added;
        Log::Debug("Add New Singleton {0} in Game!", added.Owner().Name);
        return added;
    }
    static bool HasInstance() {
        if (!mInstance) mInstance = Engine::FindInScene<T>();
        return static_cast<bool>(mInstance);
    }

private:
    static inline Engine::Ref<T> mInstance;
};

} // namespace KorvaneFramework::Runtime
