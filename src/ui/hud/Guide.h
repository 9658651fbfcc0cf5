#pragma once

#include "engine/ui/Image.h"

namespace Dusktide {

using namespace Engine;

// Darkens the screen around the one thing that the player is to touch. Stands on an image with the shader "hole".
class Guide final : public Component {
public:
    Ref<RectTransform> Target;
    bool IsPlayAnim = false; // the hole closes in from the edge of the screen

    void UseMask();                                // around the target
    void UseMask(Float3 centerMask, float radius); // at a point of the battlefield, radius in canvas units
    void ResetMaterial();                          // no hole

protected:
    void OnUpdate() override;

private:
    void LookAtTarget();
    void Begin();
    void ShowHole();

    Float2 m_Center;
    float m_Length = 0;   // of long buttons, in addition to the circle
    float m_Diameter = 0; // half of it, which the hole is to reach
    float m_Current = 0;
    float m_YVelocity = 0;
};
REFLECT_DERIVED(Guide, Component, Target, IsPlayAnim)

} // namespace Dusktide
