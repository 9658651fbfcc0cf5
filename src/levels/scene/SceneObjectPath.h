#pragma once

#include "levels/LevelSystem.h"

#include <string>

namespace Dusktide {

// An object in the scene of the level, as tables name it: "Gate", or a path below whichever part of the scene has it,
// "Level/Yard/Gate". What stands before the first "/" doesn't matter.
struct SceneObjectPath {
    std::string Value;

    Object* GetSceneObject() const {
        const Object* scene = LevelSystem::CurrentScene();
        if (!scene) return nullptr;
        const size_t slash = Value.find('/');
        if (slash == std::string::npos) return scene->Find(Value);
        for (const Object* root : scene->Children())
            if (Object* found = root->Find(Value.substr(slash + 1))) return found;
        return nullptr;
    }
};
REFLECT(SceneObjectPath, Value)

template <class T> struct SceneObjectComponentPath : SceneObjectPath {
    T* GetSceneObjectComponent() const {
        const Object* object = GetSceneObject();
        return object ? object->Get<T>() : nullptr;
    }
};

} // namespace Dusktide
