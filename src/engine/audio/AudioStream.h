#pragma once

#include "engine/audio/AudioClip.h"

#include <span>

struct stb_vorbis;

namespace Engine {

// Unpacks a clip while it plays, a few samples ahead.
class AudioStream {
public:
    explicit AudioStream(std::shared_ptr<const AudioClip> clip);
    ~AudioStream();
    AudioStream(const AudioStream&) = delete;

    static size_t CountFrames(std::string_view packed); // 0 for what can't be unpacked this way

    // The next frames from this position on, fewer at the end of a clip that doesn't loop. What lies before is let go
    // of, and the position counts from there.
    std::span<const int16_t> Continue(double& position, size_t frames, bool loop);

private:
    static stb_vorbis* Open(std::string_view packed);

    std::shared_ptr<const AudioClip> m_Clip;
    stb_vorbis* m_Source;
    std::vector<int16_t> m_Part;
};

} // namespace Engine
