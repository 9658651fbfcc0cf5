/*
 * Decodes Ogg Vorbis bit by bit into m_Part, a window that Continue moves along the clip. The
 * decoder reads the packed bytes in place, so m_Clip keeps them alive and must be initialised
 * before m_Source.
 */
#include "engine/audio/AudioStream.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

#include <algorithm>
#include <utility>

namespace Engine {

AudioStream::AudioStream(std::shared_ptr<const AudioClip> clip)
    : m_Clip(std::move(clip)), m_Source(Open(m_Clip->Packed)) {}

AudioStream::~AudioStream() { stb_vorbis_close(m_Source); }

size_t AudioStream::CountFrames(std::string_view packed) {
    stb_vorbis* source = Open(packed);
    if (!source) return 0;
    const bool fits = stb_vorbis_get_info(source).sample_rate == AudioClip::Rate;
    const size_t frames = fits ? stb_vorbis_stream_length_in_samples(source) : 0;
    stb_vorbis_close(source);
    return frames;
}

// Position 2.5 drops two frames and becomes 0.5. It must not be negative; the mixer delays only
// clips without a stream. The returned span points into m_Part and holds until the next call.
std::span<const int16_t> AudioStream::Continue(double& position, size_t frames, bool loop) {
    const size_t passed = std::min(static_cast<size_t>(position), m_Part.size() / 2);
    m_Part.erase(m_Part.begin(), m_Part.begin() + static_cast<std::ptrdiff_t>(passed * 2));
    position -= static_cast<double>(passed);

    for (bool isAtStart = false; m_Part.size() < frames * 2;) {
        const size_t before = m_Part.size();
        m_Part.resize(frames * 2);
        // Takes the room in samples but returns frames, hence the doubling below.
        const int read = stb_vorbis_get_samples_short_interleaved(m_Source, 2, &m_Part[before],
                                                                  static_cast<int>(m_Part.size() - before));
        m_Part.resize(before + static_cast<size_t>(read) * 2);
        if (read > 0) continue;
        // A second empty read within one call ends the loop, so a clip that yields nothing can't
        // rewind forever.
        if (!loop || std::exchange(isAtStart, true)) break;
        stb_vorbis_seek_start(m_Source);
    }
    return m_Part;
}

} // namespace Engine
