/*
 * Opens a Vorbis decoder directly over the packed bytes, which must outlive it; null when they
 * can't be read.
 */
#include "engine/audio/AudioStream.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

namespace Engine {

stb_vorbis* AudioStream::Open(std::string_view packed) {
    int error = 0;
    return stb_vorbis_open_memory(reinterpret_cast<const unsigned char*>(packed.data()),
                                  static_cast<int>(packed.size()), &error, nullptr);
}

} // namespace Engine
