#pragma once

#include "engine/core/Random.h"
#include "workshop/Wave.h"

#include <array>
#include <optional>
#include <string_view>
#include <vector>

namespace Workshop {

enum class Source { Sine, Triangle, Saw, Square, Fm, Ring, Pluck, Voice, Noise, Crackle };
constexpr std::string_view SourceNames[] = {"sine", "triangle", "saw",   "square", "fm",
                                            "ring", "pluck",    "voice", "noise",  "crackle"};

enum Quality {
    Pitch,
    At,
    For,
    Attack,
    Decay,
    Release,
    Gain,
    Pan,
    Low,
    High,
    Band,
    Q,
    Drive,
    Vibrato,
    Wobble,
    Rate,
    Wide,
    Times,
    Every,
    Ratio,
    Index,
    Vowel,
    Rough,
    Breath,
    Throat,
    Density,
    QualityCount
};
constexpr std::string_view QualityNames[QualityCount] = {
    "pitch", "at",    "for",   "attack", "decay",   "release", "gain",   "pan",    "low",
    "high",  "band",  "q",     "drive",  "vibrato", "wobble",  "rate",   "wide",   "times",
    "every", "ratio", "index", "vowel",  "rough",   "breath",  "throat", "density"};
constexpr std::string_view Vowels = "aeioum";

struct Slide {
    float From = 0, To = 0;
    float At(float way) const; // 0 to 1; evenly to the ear where both ends are above 0
};

// What struck things ring at, as multiples of their lowest tone, and how much faster the higher ones fade.
struct Material {
    std::string_view Name;
    std::vector<float> Partials;
    float Damping;

    static const Material* Find(std::string_view name);
};

// One sounding of a layer, all chance drawn.
struct Voice {
    Workshop::Source Source;
    const Workshop::Material* Material;
    float Note;
    std::array<std::optional<Slide>, QualityCount> Slides;

    bool Has(Quality quality) const { return Slides[quality].has_value(); }
    float Get(Quality quality, float way = 0, float otherwise = 0) const {
        return Slides[quality] ? Slides[quality]->At(way) : otherwise;
    }
};

// A filter that may be moved while it sounds.
class Filter {
public:
    struct Parts {
        float Low, Band, High;
    };
    void Set(float frequency, float q);
    Parts Next(float in);

private:
    float m_Low = 0, m_Band = 0, m_G = 0, m_K = 1;
};

// The bare tone or noise of a voice, for one ear.
class Oscillator {
public:
    Oscillator(const Voice& voice, float cents, Engine::Random& random);
    void Steer(float way, float time); // every few samples
    float Next();

private:
    struct Partial {
        float Multiple, Phase, Height;
    };
    float Square(float phase) const;
    float Fm(float phase);
    float Ring();
    void Pluck();
    float NextOfString();
    void Shape(float way);
    float Speak(float phase);

    const Voice& m_Voice;
    Engine::Random& m_Random;
    float m_Detune, m_Phase = 0, m_Step = 0, m_Drift = 0;
    float m_Density = 0, m_Index = 0, m_Ratio = 1, m_Bend = 0, m_Rough = 0, m_Breath = 0;
    bool m_Weak = false;
    std::vector<Partial> m_Rings;
    std::vector<float> m_String;
    std::size_t m_At = 0;
    float m_Last = 0, m_Speed = 1, m_Between = 0;
    std::array<Filter, 3> m_Throat;
};

} // namespace Workshop
