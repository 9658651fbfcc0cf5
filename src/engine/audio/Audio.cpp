/*
 * Connects the one mixer to whatever takes its sound: the device, whose thread calls FillDevice,
 * or a recording that RecordFrame extends from the game's side. Both pass through Mix, which turns
 * the mixer's floats into 16-bit samples. Decoding needs an open device too, because SDL_mixer
 * converts clips to the device's format, so Decode opens a silent one if there is none, and Open
 * later replaces it. Opening, closing and that decoding share s_DeviceLock.
 */
#include "engine/audio/Audio.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/audio/AudioStream.h"
#include "engine/audio/WaveFile.h"
#include "engine/core/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <optional>
#include <string>
#include <utility>

namespace Engine {
namespace {

std::mutex s_DeviceLock; // clips are decoded on loading threads, into the device's format
bool s_Initialised = false, s_Audible = false, s_Paused = false;
std::optional<std::vector<int16_t>> s_Recorded;

AudioMixer& Mixer() {
    static AudioMixer& mixer = *new AudioMixer; // the device's thread may outlive static objects
    return mixer;
}

// Works in pieces of up to 512 samples, 256 stereo frames, so the buffer can stay on the stack.
// Overwrites what was in the samples. Clamping comes before scaling, as a sum of 1.5 would not fit
// 16 bits; it ends at 32767.
void Mix(std::span<int16_t> samples) {
    std::array<float, 512> part;
    while (!samples.empty()) {
        const std::span<float> mixed(part.data(), std::min(part.size(), samples.size()));
        Mixer().Mix(mixed);
        std::ranges::transform(mixed, samples.begin(), [](float sample) {
            return static_cast<int16_t>(std::clamp(sample, -1.0f, 1.0f) * 32767);
        });
        samples = samples.subspan(mixed.size());
    }
}

void FillDevice(void*, Uint8* bytes, int length) {
    Mix({reinterpret_cast<int16_t*>(bytes), static_cast<size_t>(length) / sizeof(int16_t)});
}

bool OpenDevice(const char* driver, int bufferFrames) {
    // Also over the player's SDL_AUDIODRIVER, which may be what has no device.
    if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    const bool open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                      Mix_OpenAudioDevice(AudioClip::Rate, AUDIO_S16SYS, 2, bufferFrames, nullptr, 0) == 0;
    // Lifts the forced driver again, or a later Open would get the silent one as well.
    if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, nullptr, SDL_HINT_OVERRIDE);
    if (!open) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return s_Initialised = open;
}

void CloseDevice() {
    // Closing twice does nothing, which keeps the calls to SDL paired.
    if (!std::exchange(s_Initialised, false)) return;
    s_Audible = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace

void Audio::Open(int bufferFrames) {
    std::scoped_lock lock(s_DeviceLock);
    if (s_Audible) return;
    // Decode may have opened the silent device already; it must go before the real one is opened.
    CloseDevice();
    if (!OpenDevice(nullptr, bufferFrames))
        return EngineLog::Warning("No sound: " + std::string(SDL_GetError()) + ". The game is silent.");
    s_Audible = true;
    Mix_SetPostMix(FillDevice, nullptr);
}

void Audio::Close() {
    std::scoped_lock lock(s_DeviceLock);
    CloseDevice();
}

void Audio::Play(std::shared_ptr<AudioVoice> voice) {
    if (s_Audible || s_Recorded) Mixer().Play(std::move(voice)); // nobody would ever fetch it from a silent mixer
}

void Audio::SetPaused(bool paused) {
    s_Paused = paused;
    Mixer().SetPaused(paused);
}
bool Audio::IsPaused() { return s_Paused; }
void Audio::SetVolume(AudioGroup group, float volume) { Mixer().SetVolume(group, volume); }

void Audio::Record() { s_Recorded.emplace(); }

void Audio::RecordFrame(float seconds) {
    if (!s_Recorded) return;
    const size_t before = s_Recorded->size();
    // A frame of 1/60 s adds 735 stereo frames, 1470 samples. Mix then fills just this new end.
    s_Recorded->resize(before + static_cast<size_t>(std::lround(seconds * AudioClip::Rate)) * 2);
    Mix(std::span(*s_Recorded).subspan(before));
}

std::string Audio::Recorded() { return WaveFile(s_Recorded.value_or(std::vector<int16_t>()), 2, AudioClip::Rate); }

std::shared_ptr<const AudioClip> AudioClip::Decode(std::string_view bytes) {
    constexpr size_t few = 200'000; // a quarter of a minute
    // CountFrames gives 0 for anything but Ogg Vorbis at the mixer's own rate, so other long
    // sounds are unpacked whole below, where SDL_mixer can convert them. This way needs neither
    // device nor lock.
    if (const size_t frames = bytes.size() > few ? AudioStream::CountFrames(bytes) : 0; frames > 0) {
        auto packed = std::make_shared<AudioClip>();
        packed->Packed = bytes;
        packed->PackedFrames = frames;
        return packed;
    }

    std::scoped_lock lock(s_DeviceLock);
    if (!s_Initialised && !OpenDevice("dummy", 512)) return nullptr;
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    // The 1 makes SDL_mixer close the source, even when loading fails.
    Mix_Chunk* chunk = source ? Mix_LoadWAV_RW(source, 1) : nullptr;
    if (!chunk) return nullptr;
    auto clip = std::make_shared<AudioClip>();
    // Divides to whole stereo frames: 1002 bytes are 501 samples, of which 500 are kept. They are
    // copied because the chunk is freed right after.
    clip->Samples.resize(chunk->alen / sizeof(int16_t) / 2 * 2);
    std::memcpy(clip->Samples.data(), chunk->abuf, clip->Samples.size() * sizeof(int16_t));
    Mix_FreeChunk(chunk);
    return clip;
}

static Asset LoadClip(const std::filesystem::path& file) {
    // A clip without frames is a valid asset that the mixer and AudioSource pass over when asked
    // to play it.
    if (Audio::IsUnwanted) return Asset::Of(std::make_shared<const AudioClip>());
    auto clip = AudioClip::Decode(Files::Read(file).value_or(""));
    if (!clip) throw std::runtime_error("no sound that can be read");
    return Asset::Of(std::move(clip));
}
static const AssetLoader s_Loaders[] = {{".wav", LoadClip}, {".ogg", LoadClip}, {".mp3", LoadClip}};

} // namespace Engine
