#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"

#include <memory>
#include <utility>
#include <vector>

namespace Engine {

// The pictures that an object tree shows, brought to the graphics card before anybody sees it. Bringing them all in its
// first frame would make that one long.
class Pictures {
public:
    void Add(const Object& tree); // what is active in it

    // Brings as many as a frame has time for. True when all are there, but for those that a browser still fetches.
    bool Bring() const;

private:
    std::vector<std::pair<std::shared_ptr<Texture>, PageSet>> m_Pages;
};

} // namespace Engine
