#pragma once

#include "engine/core/Signal.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// Falls from far above onto a point of the battlefield and kills everybody around it, whatever their side.
class MissileController final : public Component {
public:
    Float3 StartPoint, AttackPoint;
    float Speed = 6;
    float Radius = 3;
    bool IsExplosion = false; // it is over

    Signal<> OnExplosion;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void Explosion(Float3 at);
};
REFLECT_DERIVED(MissileController, Component, StartPoint, AttackPoint, Speed, Radius)

} // namespace Dusktide
