#include "engine/audio/AudioStream.h"

#define STB_VORBIS_HEADER_ONLY
#include <SDL.h>
#include <stb/stb_vorbis.h>

// The sound library brings its own edition of the decoder, which reads in no other way.
extern "C" stb_vorbis* stb_vorbis_open_rwops(SDL_RWops* source, int closes, int* error, const stb_vorbis_alloc* memory);

namespace Engine {

stb_vorbis* AudioStream::Open(std::string_view packed) {
    int error = 0;
    return stb_vorbis_open_rwops(SDL_RWFromConstMem(packed.data(), static_cast<int>(packed.size())), 1, &error,
                                 nullptr);
}

} // namespace Engine
