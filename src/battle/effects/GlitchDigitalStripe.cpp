/*
 * Fills a small texture with runs of random colour and draws them anew every few frames.
 */
#include "battle/effects/GlitchDigitalStripe.h"

#include "engine/core/Random.h"

#include <algorithm>

namespace Dusktide {

void GlitchDigitalStripe::OnCreate() {
    NoiseTexture = std::make_shared<Texture>(Int2{Width, Height}, 1, TextureFilter::Point);
}

void GlitchDigitalStripe::OnUpdate() {
    // The lower bound of 1 prevents a division by zero. With 3, frames 3, 6 and 9 get new noise.
    if (++FrameCount % std::max(Frequency, 1) != 0) return;
    Random& random = Random::Shared();
    std::vector<uint32_t> pixels(static_cast<size_t>(Width) * static_cast<size_t>(Height));
    uint32_t color = random.Next();
    for (uint32_t& pixel : pixels) {
        // At 0.89 a run lasts about 1 / 0.11 = 9 pixels on average, and may go on into the next
        // row.
        if (random.Float() > StripeLength) color = random.Next();
        pixel = color;
    }
    NoiseTexture->SetPixels(0, {0, 0, static_cast<float>(Width), static_cast<float>(Height)}, pixels);
}

} // namespace Dusktide
