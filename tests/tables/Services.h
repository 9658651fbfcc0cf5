#pragma once

#include "engine/scene/Object.h"
#include "tables/Game.h"

namespace Dusktide {

// For tests that go without the whole game. Each service is found under its name as long as this lives.
class Services {
public:
    explicit Services(Engine::Object& place) : m_Place(place) {}
    ~Services() { Game::Forget(); }
    Services(const Services&) = delete;

    template <class T> T& Add(T*& name) { return *(name = &m_Place.Add<T>()); }

private:
    Engine::Object& m_Place;
};

} // namespace Dusktide
