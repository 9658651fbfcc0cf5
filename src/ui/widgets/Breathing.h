#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

// Lets a still portrait breathe, each in its own time. It stands on the lower edge of its picture.
class Breathing final : public Engine::Component {
public:
    float Strength = 0.022f;

protected:
    void OnUpdate() override;

private:
    float m_Size = 0;
};
REFLECT_DERIVED(Breathing, Engine::Component, Strength)

} // namespace Dusktide
