/*
 * Finishes a stereo wave in place. AddRoom mixes in echoes, Trim removes rumble and tidies the
 * ends, and Level scales the whole to a common loudness. Level relies on Loudness, which filters a
 * copy of each sample and leaves the wave alone. What Level sets holds only for the wave as it is
 * then, so a later change to the samples shifts both loudness and peak.
 */
#include "workshop/Master.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Workshop {
namespace {

constexpr float Peak = 0.89f;      // a decibel is left for what the ogg and mp3 of others would add
constexpr float CommonLevel = -17; // of a sound at 0 decibels

constexpr double PhoneBass = 180; // hertz: below, a phone's loudspeaker gives next to nothing

// A filter of second order that remembers two inputs and two outputs. Its coefficients must
// already be divided by A0. Each side of a wave needs its own, or left would leak into right.
struct Biquad {
    double B0, B1, B2, A1, A2;
    double X1 = 0, X2 = 0, Y1 = 0, Y2 = 0;

    double Next(double x) {
        const double y = B0 * x + B1 * X1 + B2 * X2 - A1 * Y1 - A2 * Y2;
        // The older values move first; otherwise X2 and Y2 would receive the new ones.
        X2 = X1, X1 = x, Y2 = Y1, Y1 = y;
        return y;
    }
};

Biquad HighPass(double frequency, double q) {
    const double k = std::tan(3.141592653589793 * frequency / SampleRate), a = 1 + k / q + k * k;
    // The first three coefficients add up to 0, so a constant offset dies away.
    return {1 / a, -2 / a, 1 / a, 2 * (k * k - 1) / a, (1 - k / q + k * k) / a};
}

// The head lifts what lies above 1.5 kHz by four decibels.
Biquad Head() {
    // The gain is 1 at the bottom and v at the top: 20 * log10(1.585) is the four decibels.
    const double k = std::tan(3.141592653589793 * 1681.97 / SampleRate), q = 0.7071752, v = 1.5848647, b = 1.2587209;
    const double a = 1 + k / q + k * k;
    return {(v + b * k / q + k * k) / a, 2 * (k * k - v) / a, (v - b * k / q + k * k) / a, 2 * (k * k - 1) / a,
            (1 - k / q + k * k) / a};
}

// Eight echoes that feed each other, each losing its brightness on the way.
class Room {
public:
    explicit Room(float seconds) {
        // The lengths are primes, so the echoes rarely fall together.
        constexpr std::array<size_t, 8> lengths{1123, 1361, 1583, 1777, 1999, 2237, 2459, 2687};
        for (size_t i = 0; i < 8; ++i) {
            m_Lines[i].resize(lengths[i]);
            // A line goes round seconds * SampleRate / length times, and the exponents then add up
            // to -3: a thousandth after `seconds`.
            m_Gain[i] = std::pow(10.0f, -3 * static_cast<float>(lengths[i]) / (seconds * SampleRate));
        }
    }
    std::array<float, 2> Next(float left, float right) {
        std::array<float, 8> out;
        float sum = 0;
        for (size_t i = 0; i < 8; ++i) {
            out[i] = m_Lines[i][m_At % m_Lines[i].size()];
            m_Dull[i] += (out[i] - m_Dull[i]) * 0.45f;
            sum += m_Dull[i] * m_Gain[i];
        }
        // This needs the sum of all eight lines, hence the second loop. Taking a quarter of it
        // from each of the eight mixes them without adding energy.
        for (size_t i = 0; i < 8; ++i)
            m_Lines[i][m_At % m_Lines[i].size()] = (i % 2 ? left : right) + m_Dull[i] * m_Gain[i] - sum / 4;
        ++m_At;
        return {(out[0] + out[2] - out[4] + out[6]) * 0.5f, (out[1] - out[3] + out[5] + out[7]) * 0.5f};
    }

private:
    std::array<std::vector<float>, 8> m_Lines;
    std::array<float, 8> m_Gain{}, m_Dull{};
    size_t m_At = 0;
};

} // namespace

void AddRoom(Wave& wave, float seconds, float share, bool loop) {
    Room room(seconds);
    const size_t frames = wave.Size();
    // The first pass over a loop only fills the room and drops what comes out; the length stays.
    // Otherwise silence is appended for the echo to fade in.
    if (loop) // what still sounds at the end belongs to the beginning
        for (size_t i = 0; i < frames; ++i) room.Next(wave.Left[i], wave.Right[i]);
    else
        wave.Resize(frames + static_cast<size_t>(seconds * SampleRate));
    for (size_t i = 0; i < wave.Size(); ++i) {
        const auto [left, right] = room.Next(wave.Left[i], wave.Right[i]);
        wave.Left[i] += left * share;
        wave.Right[i] += right * share;
    }
}

void Trim(Wave& wave) {
    float peak = 0;
    for (std::vector<float>* side : {&wave.Left, &wave.Right}) {
        Biquad rumble = HighPass(30, 0.7);
        for (float& sample : *side) peak = std::max(peak, std::fabs(sample = static_cast<float>(rumble.Next(sample))));
    }
    size_t end = wave.Size();
    // This is 60 decibels below the peak, measured after the rumble is gone. In a wave of zeros
    // nothing is below it, so the length stays.
    const float silence = peak * 0.001f;
    while (end > 0 && std::fabs(wave.Left[end - 1]) < silence && std::fabs(wave.Right[end - 1]) < silence) --end;
    wave.Resize(end);
    // The start opens over 20 samples and the end closes over 10 milliseconds, or over the whole
    // wave if that is shorter. The outermost samples become 0.
    const size_t in = std::min<size_t>(end, 20), out = std::min<size_t>(end, SampleRate / 100);
    for (std::vector<float>* side : {&wave.Left, &wave.Right}) {
        for (size_t i = 0; i < in; ++i) (*side)[i] *= static_cast<float>(i) / static_cast<float>(in);
        for (size_t i = 0; i < out; ++i) (*side)[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(out);
    }
}

float Loudness(const Wave& wave, float seconds) {
    constexpr size_t step = SampleRate / 50;
    const auto window = static_cast<size_t>(seconds * 50);
    std::vector<double> energy(wave.Size() / step + 1);
    for (const std::vector<float>* side : {&wave.Left, &wave.Right}) {
        Biquad head = Head(), low = HighPass(PhoneBass, 0.7);
        for (size_t i = 0; i < side->size(); ++i) {
            const double heard = low.Next(head.Next((*side)[i]));
            energy[i / step] += heard * heard;
        }
    }
    // Keeps the logarithm finite: silence measures -120 decibels.
    double loudest = 1e-12;
    for (size_t i = 0; i < energy.size(); ++i) {
        double sum = 0;
        for (size_t j = i; j < std::min(i + window, energy.size()); ++j) sum += energy[j];
        // The divisor is the full window even when the wave is shorter, so a steady sound of 0.1
        // seconds measures 3 decibels lower than one of 0.2.
        loudest = std::max(loudest, sum / (window * step * 2));
    }
    return static_cast<float>(10 * std::log10(loudest));
}

void Level(Wave& wave, float decibels, float seconds) {
    float peak = 1e-6f;
    for (size_t i = 0; i < wave.Size(); ++i) peak = std::max({peak, std::fabs(wave.Left[i]), std::fabs(wave.Right[i])});
    // A wave at -23 needs 6 decibels to reach -17, a factor of about 2. If its peak is 0.6, the
    // limit of 0.89 / 0.6 = 1.48 wins. Both sides share the gain, which keeps their balance.
    const float wanted = std::pow(10.0f, (CommonLevel + decibels - Loudness(wave, seconds)) / 20);
    const float gain = std::min(wanted, Peak / peak);
    for (std::vector<float>* side : {&wave.Left, &wave.Right})
        for (float& sample : *side) sample *= gain;
}

} // namespace Workshop
