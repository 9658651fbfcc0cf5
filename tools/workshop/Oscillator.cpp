/*
 * Makes the raw samples of a voice: tones from a running phase, struck things from partials,
 * strings from a loop of noise, a throat from pulses through three filters, and noise from chance.
 * Steer has to run before the first Next, because it turns the slides into the step and the other
 * values that Next uses until the following Steer. The step starts at 0, and Speak divides by it.
 * Phases count whole turns from 0 to 1, not radians.
 */
#include "workshop/Oscillator.h"

#include "engine/core/Math.h"

#include <algorithm>

namespace Workshop {
namespace {

constexpr float Tau = 2 * Engine::Pi;

float Sine(float phase) { return std::sin(phase * Tau); }

// Rounds the corner of a jump in a wave, which would otherwise ring at wrong frequencies.
float Corner(float phase, float step) {
    // `step` is the phase that one sample covers, and only samples within one step of the jump
    // change. The correction runs from -1 at phase 0 to 0 at `step`, and from 0 to 1 before the
    // end, so a saw passes through 0 where it would jump.
    if (phase < step) return phase / step * (2 - phase / step) - 1;
    if (phase > 1 - step) return (phase - 1) / step * ((phase - 1) / step + 2) + 1;
    return 0;
}

const Material Materials[] = {
    {"wood", {1, 2.57f, 4.11f, 6.85f}, 1.4f},
    {"metal", {1, 1.48f, 2.09f, 2.76f, 3.53f, 4.61f, 5.83f, 7.19f}, 0.5f},
    {"glass", {1, 2.32f, 4.25f, 6.63f, 9.38f}, 0.7f},
    {"skin", {1, 1.59f, 2.14f, 2.3f, 2.65f, 2.92f}, 1.1f},
};

// Where the throat resonates, in the order of Vowels.
constexpr float Formants[][3] = {{730, 1150, 2450}, {530, 1800, 2480}, {290, 2200, 2950},
                                 {500, 850, 2400},  {310, 800, 2250},  {240, 950, 2100}};

} // namespace

float Slide::At(float way) const {
    if (From == To) return From;
    // Equal ratios in equal times: from 100 to 400, halfway is 200 and not 250. An end at or below
    // 0 has no such ratio and gets a straight line.
    if (From > 0 && To > 0) return From * std::pow(To / From, way);
    return From + (To - From) * way;
}

const Material* Material::Find(std::string_view name) {
    for (const Material& material : Materials)
        if (material.Name == name) return &material;
    return nullptr;
}

void Filter::Set(float frequency, float q) {
    // The clamp keeps the tangent away from half the sample rate, where it has no bound.
    m_G = std::tan(Engine::Pi * std::clamp(frequency, 10.0f, SampleRate * 0.45f) / SampleRate);
    m_K = 1 / q;
}

// Solves the feedback for the present sample instead of using the last output, so the filter stays
// steady while its frequency moves. m_Low and m_Band hold the state between samples. Band is
// scaled by m_K, so q narrows it without making its centre louder.
Filter::Parts Filter::Next(float in) {
    const float high = (in - m_Low - m_Band * (m_G + m_K)) / (1 + m_G * (m_G + m_K));
    const float band = m_Band + m_G * high;
    const float low = m_Low + m_G * band;
    m_Band = band + m_G * high;
    m_Low = low + m_G * band;
    return {low, band * m_K, high};
}

Oscillator::Oscillator(const Voice& voice, float cents, Engine::Random& random)
    : m_Voice(voice), m_Random(random), m_Detune(std::exp2(cents / 1200)) {
    // Drums and bells always push the same way first; long tones begin anywhere, so that two don't cancel out.
    if (voice.Source != Source::Sine && voice.Source != Source::Fm) m_Phase = random.Float();
    if (voice.Material)
        for (const float multiple : voice.Material->Partials) {
            const float off = multiple > 1 ? random.Float(0.99f, 1.01f) : 1; // no two strokes ring quite the same
            // Higher partials start quieter: one at 4.11 begins at 0.43 or less.
            m_Rings.push_back({multiple * off, 0, random.Float(0.6f, 1) / std::pow(multiple, 0.6f)});
        }
    if (voice.Source == Source::Pluck) Pluck();
}

void Oscillator::Steer(float way, float time) {
    const float vibrato = m_Voice.Get(Vibrato, way) * Sine(time * m_Voice.Get(Rate, way, 5));
    m_Rough = m_Voice.Get(Rough, way);
    // A random walk that is pulled back to 0 a little on each call, so its speed depends on how
    // often Steer runs.
    m_Drift += (m_Random.Float(-1, 1) * m_Rough * 0.06f - m_Drift) * 0.05f;
    // Note multiplies the pitch, so a voice without a pitch of its own sounds at the note. Vibrato
    // counts semitones, twelve to a doubling.
    const float pitch = m_Voice.Get(Pitch, way, 1) * m_Voice.Note * m_Detune * std::exp2(vibrato / 12 + m_Drift * 4);
    // Below one turn a sample, a single subtraction in Next is enough to wrap the phase.
    m_Step = std::min(pitch / SampleRate, 0.45f);
    m_Density = m_Voice.Get(Density, way, 100) / SampleRate;
    m_Index = m_Voice.Get(Index, way, 1);
    m_Ratio = m_Voice.Get(Ratio, way, 1);
    m_Breath = m_Voice.Get(Breath, way, 0.1f);
    if (m_Voice.Source == Source::Voice) Shape(way);
}

float Oscillator::Next() {
    const float phase = m_Phase;
    m_Phase += m_Step;
    // Changes with every wave; Speak weakens the pulses for which it is set.
    if (m_Phase >= 1) m_Phase -= 1, m_Weak = !m_Weak;
    switch (m_Voice.Source) {
    case Source::Sine:
        return Sine(phase);
    case Source::Triangle:
        return 4 * std::fabs(phase - 0.5f) - 1;
    case Source::Saw:
        return 2 * phase - 1 - Corner(phase, m_Step);
    case Source::Square:
        return Square(phase);
    case Source::Fm:
        return Fm(phase);
    case Source::Ring:
        return Ring();
    case Source::Pluck:
        return NextOfString();
    case Source::Voice:
        return Speak(phase);
    case Source::Noise:
        return m_Random.Float(-1, 1);
    case Source::Crackle:
        return m_Random.Float() < m_Density ? m_Random.Float(-3, 3) : 0;
    }
    return 0;
}

float Oscillator::Square(float phase) const {
    // A square jumps twice in a wave. `half` is the phase seen from the second jump, whose
    // correction has the opposite sign.
    const float half = phase < 0.5f ? phase + 0.5f : phase - 0.5f;
    return (phase < 0.5f ? 1.0f : -1.0f) + Corner(phase, m_Step) - Corner(half, m_Step);
}

float Oscillator::Fm(float phase) {
    m_Bend += m_Step * m_Ratio;
    m_Bend -= std::floor(m_Bend);
    // The index is in radians, hence the division by Tau.
    return Sine(phase + m_Index * Sine(m_Bend) / Tau);
}

// The voice's envelope lets the lowest tone fade; the others go earlier.
float Oscillator::Ring() {
    // The fading grows with the distance from 1, so the lowest partial keeps its height here.
    const float fading = 2.8f * m_Voice.Material->Damping / (m_Voice.Get(Decay, 0, 0.3f) * SampleRate);
    float sum = 0;
    for (Partial& partial : m_Rings) {
        const float step = m_Step * partial.Multiple;
        // A partial this high would fold back as a wrong tone. While left out it neither moves nor
        // fades.
        if (step > 0.45f) continue;
        partial.Phase += step;
        partial.Phase -= std::floor(partial.Phase);
        sum += Sine(partial.Phase) * partial.Height;
        partial.Height *= 1 - fading * (partial.Multiple - 1);
    }
    return sum * 0.5f;
}

// A burst of noise runs round a loop as long as one wave and loses its edge on the way. The loop has whole samples, so
// it is read a little faster or slower to be in tune.
void Oscillator::Pluck() {
    // The loop is measured once, so slides of pitch and vibrato don't reach a string.
    const float wave = SampleRate / (m_Voice.Get(Pitch, 0, 1) * m_Voice.Note * m_Detune);
    m_String.resize(static_cast<std::size_t>(std::clamp(wave, 4.0f, 4000.0f)));
    // Averaging with the following sample shortens each round by half a sample. A wave of 100.7
    // samples gets a loop of 100, read at 99.5 / 100.7 = 0.988.
    m_Speed = (static_cast<float>(m_String.size()) - 0.5f) / wave;
    float soft = 0;
    for (float& sample : m_String) sample = soft += (m_Random.Float(-1, 1) - soft) * 0.5f;
}

float Oscillator::NextOfString() {
    // Takes as many whole steps as the speed demands, perhaps none, and m_Between keeps the rest
    // for blending two neighbours.
    for (m_Between += m_Speed; m_Between >= 1; m_Between -= 1) {
        const std::size_t next = (m_At + 1) % m_String.size();
        m_Last = m_String[m_At];
        // Averaging wears down quick changes first, and 0.499 instead of 0.5 lets the slow ones
        // fade too.
        m_String[m_At] = (m_Last + m_String[next]) * 0.499f;
        m_At = next;
    }
    return m_Last + (m_String[m_At] - m_Last) * m_Between;
}

void Oscillator::Shape(float way) {
    // The values are rows of Formants, so the resonances are blended and not the row numbers.
    // Halfway from u to a, the first lies at (310 + 730) / 2 = 520 hertz. Without a vowel it is
    // row 0, and a bigger throat lowers all three.
    const Slide vowel = m_Voice.Slides[Vowel].value_or(Slide{});
    const auto& from = Formants[static_cast<std::size_t>(vowel.From)];
    const auto& to = Formants[static_cast<std::size_t>(vowel.To)];
    const float size = m_Voice.Get(Throat, way, 1);
    for (std::size_t i = 0; i < 3; ++i)
        m_Throat[i].Set((from[i] + (to[i] - from[i]) * way) / size, 5 + 2 * static_cast<float>(i));
}

// The folds of the throat open slowly and close at once; a rough voice drops every second beat.
float Oscillator::Speak(float phase) {
    const float open = phase < 0.6f ? std::sin(phase / 0.6f * Engine::Pi) * phase / 0.6f : 0;
    // With a roughness of 0.4, every second pulse has 1 - 0.28 = 0.72 of its height.
    const float flow = open * (m_Weak ? 1 - std::min(m_Rough, 1.0f) * 0.7f : 1);
    // The change of the flow, not the flow itself, drives the filters. Dividing by the step keeps
    // its strength alike at every pitch.
    const float pressure = (flow - m_Last) / m_Step * 0.35f;
    m_Last = flow;
    const float air = m_Random.Float(-1, 1) * m_Breath * (0.4f + open);
    constexpr float heights[] = {1, 0.6f, 0.3f};
    float sum = 0;
    for (std::size_t i = 0; i < 3; ++i) sum += m_Throat[i].Next(pressure + air).Band * heights[i];
    return sum;
}

} // namespace Workshop
