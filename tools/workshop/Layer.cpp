/*
 * Reads a line of a recipe into ranges and renders it into a stereo wave. The constructor keeps a
 * range for each quality that the line names, and Play calls PlayOnce for every repetition.
 * PlayOnce draws one Voice from the ranges and sends it through a Channel, or through two for a
 * wide sound. A Channel takes samples from its Oscillator through filters, envelope and drive.
 * Channel and Oscillator only refer to the Voice, so it has to outlive both.
 */
#include "workshop/Layer.h"

#include "engine/core/Math.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace Workshop {
namespace {

constexpr std::size_t Control = 24; // samples between two looks at what moves

float FromDecibels(float value) { return std::pow(10.0f, value / 20); }

// Gives the length of the list for an unknown word; the callers test for that and fail.
template <class Names> std::size_t Find(const Names& names, std::string_view word) {
    return static_cast<std::size_t>(std::find(std::begin(names), std::end(names), word) - std::begin(names));
}

// A voice from its first sample to its last.
class Channel {
public:
    Channel(const Voice& voice, float cents, float length, float release, Engine::Random& random)
        : m_Voice(voice), m_Oscillator(voice, cents, random), m_Length(length), m_Release(release),
          m_Attack(std::max(voice.Get(Attack, 0, 0.002f), 0.0005f)) {
        // exp(-6.9) is about 0.001, so after `decay` seconds the sound is down to a thousandth, or
        // 60 decibels lower. Without a decay the factor stays 1.
        if (const float decay = voice.Get(Decay)) m_Fading = std::exp(-6.9f / (decay * SampleRate));
    }

    float Next() {
        const float time = static_cast<float>(m_Frame) / SampleRate;
        // Frame 0 steers too, so pitch and filters are set before the first sample is drawn.
        if (m_Frame++ % Control == 0) Steer(time);
        float sample = m_Oscillator.Next();
        if (m_Voice.Has(Band)) sample = m_BandFilter.Next(sample).Band;
        if (m_Voice.Has(High)) sample = m_HighFilter.Next(sample).High;
        if (m_Voice.Has(Low)) sample = m_LowFilter.Next(sample).Low;
        sample *= Envelope(time);
        // The divisor keeps a full sample at 1 when drive is 1 or more. Below that it stays
        // tanh(1), so a drive of 0.5 brings a full sample to about 0.61. The envelope comes first,
        // so a fading sound also loses its roughness.
        return m_Drive > 0 ? std::tanh(sample * m_Drive) / std::tanh(std::max(m_Drive, 1.0f)) : sample;
    }

private:
    void Steer(float time) {
        const float left = std::max(1 - time / (m_Length + m_Release), 0.0f);
        // Halfway through, a steady sound has way 0.5, but one with a decay has 1 - 0.125 = 0.875.
        const float way = 1 - (m_Fading < 1 ? left * left * left : left); // what fades moves while it can be heard
        m_Oscillator.Steer(way, time);
        const float q = m_Voice.Get(Q, way, 0.7f);
        if (m_Voice.Has(Low)) m_LowFilter.Set(m_Voice.Get(Low, way), q);
        if (m_Voice.Has(High)) m_HighFilter.Set(m_Voice.Get(High, way), q);
        if (m_Voice.Has(Band)) m_BandFilter.Set(m_Voice.Get(Band, way), q);
        m_Drive = m_Voice.Get(Drive, way);
        // A wobble of 0.5 swings the volume between 0.5 and 1.
        m_Wobble =
            1 - m_Voice.Get(Wobble, way) * (0.5f + 0.5f * std::sin(time * m_Voice.Get(Rate, way, 5) * 2 * Engine::Pi));
    }

    float Envelope(float time) {
        // Fading waits for the end of the attack. The release is squared, so halfway through it a
        // quarter of the volume is left.
        if (time > m_Attack) m_Fade *= m_Fading;
        const float closing = time > m_Length ? std::max(1 - (time - m_Length) / m_Release, 0.0f) : 1;
        return std::min(time / m_Attack, 1.0f) * m_Fade * m_Wobble * closing * closing;
    }

    const Voice& m_Voice;
    Oscillator m_Oscillator;
    Filter m_LowFilter, m_HighFilter, m_BandFilter;
    float m_Length, m_Release, m_Attack, m_Fading = 1, m_Fade = 1, m_Drive = 0, m_Wobble = 1;
    std::size_t m_Frame = 0;
};

} // namespace

Layer::Layer(const Line& line) {
    const std::size_t source = Find(SourceNames, line[0]);
    if (source == std::size(SourceNames)) line.Fail("'" + line[0] + "' makes no sound");
    m_Source = static_cast<Source>(source);
    std::size_t word = 1;
    if (m_Source == Source::Ring) {
        m_Material = Material::Find(line[word]);
        if (!m_Material) line.Fail("'" + line[word] + "' is no material that rings");
        ++word;
    }
    // The rest is pairs of quality and range. A name without a range fails in line[word + 1], and
    // a quality named twice keeps the later range.
    for (; word < line.Words.size(); word += 2) {
        const std::size_t quality = Find(QualityNames, line[word]);
        if (quality == QualityCount) line.Fail("a sound has no '" + line[word] + "'");
        m_Ranges[quality] = ReadRange(line, static_cast<Quality>(quality), line[word + 1]);
    }
}

// "700~900>200" gives From {700, 900}, To {200, 200} and Slides. Whatever is left over after that
// fails.
Layer::Range Layer::ReadRange(const Line& line, Quality quality, const std::string& text) {
    const char* at = text.c_str();
    const auto number = [&] {
        // A vowel becomes its place in Vowels, so "u>a" runs from 4 to 0.
        if (quality == Vowel && Vowels.find(*at) != Vowels.npos) return static_cast<float>(Vowels.find(*at++));
        char* end = nullptr;
        const float value = std::strtof(at, &end);
        if (end == at || quality == Vowel) line.Fail("'" + text + "' is no " + std::string(QualityNames[quality]));
        at = end;
        return value;
    };
    const auto next = [&](char mark) { return *at == mark && *at++; };

    Range range{};
    range.From[0] = range.From[1] = number();
    if (next('~')) range.From[1] = number();
    range.Slides = next('>');
    if (range.Slides) range.To[0] = range.To[1] = number();
    if (range.Slides && next('~')) range.To[1] = number();
    if (*at) line.Fail("'" + text + "' is no " + std::string(QualityNames[quality]));
    return range;
}

Slide Layer::Range::Draw(Engine::Random& random) const {
    const float from = random.Float(From[0], From[1]);
    // Without a slide both ends share one draw, so the value holds still.
    return {from, Slides ? random.Float(To[0], To[1]) : from};
}

float Layer::Draw(Quality quality, float otherwise, Engine::Random& random) const {
    return m_Ranges[quality] ? m_Ranges[quality]->Draw(random).From : otherwise;
}

void Layer::Play(Wave& wave, float at, float note, float hold, float gain, Engine::Random& random) const {
    at += Draw(At, 0, random);
    // The count is cut to a whole number, so 2.9 plays twice and anything below 1 is silent. The
    // gap is drawn anew after each playing.
    for (int left = static_cast<int>(Draw(Times, 1, random)); left > 0; --left) {
        PlayOnce(wave, at, note, hold, gain, random);
        at += Draw(Every, 0.1f, random);
    }
}

void Layer::PlayOnce(Wave& wave, float at, float note, float hold, float gain, Engine::Random& random) const {
    Voice voice{m_Source, m_Material, note, {}};
    for (std::size_t i = 0; i < QualityCount; ++i)
        if (m_Ranges[i]) voice.Slides[i] = m_Ranges[i]->Draw(random);

    const float decay = voice.Get(Decay);
    // A held note decides the length; otherwise it is `for`, then the decay, then 0.3 seconds.
    const float length = hold > 0 ? hold : voice.Get(For, 0, decay > 0 ? decay : 0.3f);
    const float release = std::max(voice.Get(Release, 0, hold > 0 ? 0.08f : 0.01f), 0.002f);
    const auto first = static_cast<std::size_t>(std::max(at, 0.0f) * SampleRate);
    const auto end = first + static_cast<std::size_t>((length + release) * SampleRate);
    // The wave only grows, and samples are added to it, because other sounds may already lie
    // there.
    if (wave.Size() < end) wave.Resize(end);

    const float level = gain * FromDecibels(voice.Get(Gain));
    const float pan = std::clamp(voice.Get(Pan), -1.0f, 1.0f);
    // Pan lowers the far side and leaves the near one alone: 0.5 gives left half its level and
    // right all of it.
    const float left = level * std::min(1 - pan, 1.0f), right = level * std::min(1 + pan, 1.0f);
    const float wide = voice.Get(Wide);
    Channel one(voice, -wide / 2, length, release, random);
    if (wide == 0) {
        for (std::size_t i = first; i < end; ++i) {
            const float sample = one.Next();
            wave.Left[i] += sample * left;
            wave.Right[i] += sample * right;
        }
        return;
    }
    // Each ear gets its own oscillator: with wide 8, the left is 4 cents flat and the right 4
    // cents sharp.
    Channel other(voice, wide / 2, length, release, random);
    for (std::size_t i = first; i < end; ++i) {
        wave.Left[i] += one.Next() * left;
        wave.Right[i] += other.Next() * right;
    }
}

} // namespace Workshop
