#pragma once

#include "engine/reflect/Reflect.h"

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A sound in the mixer's own form. Long ones stay packed until they play: whole, a piece of music takes 17 MB, and a
// phone a second to unpack.
struct AudioClip {
    static constexpr int Rate = 44100;
    std::vector<int16_t> Samples; // left, right, left, …
    std::string Packed;           // instead of them
    size_t PackedFrames = 0;

    size_t Frames() const { return PackedFrames + Samples.size() / 2; }
    float Length() const { return static_cast<float>(Frames()) / Rate; } // seconds

    // .wav, .ogg and .mp3, told from the bytes and not from a name. Nothing when they are none of these.
    static std::shared_ptr<const AudioClip> Decode(std::string_view bytes);
};
REFLECT(AudioClip)

} // namespace Engine
