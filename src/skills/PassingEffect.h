#pragma once

#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// What a skill leaves on the field: it is gone after a while, or with its level.
class PassingEffect final : public Component {
public:
    float Seconds = 3;

protected:
    void OnStart() override {
        Start([this]() -> Routine {
            co_await Engine::Seconds(Seconds);
            Owner().Destroy();
        });
    }
};
REFLECT_DERIVED(PassingEffect, Component, Seconds)

} // namespace Dusktide
