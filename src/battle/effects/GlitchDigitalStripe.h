#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Component.h"

namespace Dusktide {

using namespace Engine;

// The noise of a disturbed screen: stripes of chance colours, for the shader "glitch".
class GlitchDigitalStripe final : public Component {
public:
    std::shared_ptr<Texture> NoiseTexture;
    int Frequency = 3; // frames between two pictures
    int Width = 20, Height = 20;
    float StripeLength = 0.89f; // how likely a pixel keeps the colour of the one before it

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    int64_t FrameCount = 0;
};
REFLECT_DERIVED(GlitchDigitalStripe, Component, Frequency, Width, Height, StripeLength)

} // namespace Dusktide
