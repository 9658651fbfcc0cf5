#pragma once

#include "engine/ecs/Frame.h"
#include "engine/ecs/System.h"

// For the files of systems only: whoever includes this has to know the systems that he names as steps.
namespace Engine {

template <class T> Frame Step() {
    return Frame(Frame::Entry{typeid(T), []() -> std::unique_ptr<System> { return std::make_unique<T>(); }});
}

} // namespace Engine

// Lets frame tables name a system that they can't see. It stands behind the system's namespace:
//
//     SYSTEM(Dusktide::FireTerrainSystem)
#define SYSTEM(T) template Engine::Frame Engine::Step<T>();
