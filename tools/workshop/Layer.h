#pragma once

#include "workshop/Lines.h"
#include "workshop/Oscillator.h"
#include "workshop/Wave.h"

#include <array>
#include <optional>
#include <string>

namespace Workshop {

// One voice of a sound, a line of a recipe: a source and how it is shaped.
//
//     noise decay 0.05 low 2500>400   a thud
//
//     sine triangle saw square        tones
//     fm ratio 2 index 3>0            a tone that another one bends: bells, keys
//     ring wood                       struck wood, metal, glass or skin
//     pluck                           a string
//     voice vowel u>a rough 0.4       a throat; breath adds air, throat 1.1 is a bigger one
//     noise                           hiss; crackle density 200: single ticks, so many a second
//
//     pitch 90>60                     hertz; in an instrument, multiples of the note
//     at, for                         seconds: its start and length; attack, decay and release shape it
//     gain -6, pan                    decibels; -1 is left, 1 right
//     low, high, band                 hertz, where a filter cuts; q sharpens it
//     drive 3                         presses it together and makes it rough
//     vibrato 0.3 rate 5, wobble 0.5  semitones up and down; louder and quieter
//     wide 8                          two of it, left and right, so many cents apart
//     times 5 every 0.06~0.1          again and again
//
// "800>200" slides while it sounds, early where it fades. "700~900" is drawn anew each time.
class Layer {
public:
    explicit Layer(const Line& line);

    // Adds itself to the wave, which grows as needed. `hold` is the length of a note in music.
    void Play(Wave& wave, float at, float note, float hold, float gain, Engine::Random& random) const;

private:
    struct Range {
        float From[2], To[2];
        bool Slides;
        Slide Draw(Engine::Random& random) const;
    };
    static Range ReadRange(const Line& line, Quality quality, const std::string& text);
    float Draw(Quality quality, float otherwise, Engine::Random& random) const;
    void PlayOnce(Wave& wave, float at, float note, float hold, float gain, Engine::Random& random) const;

    Workshop::Source m_Source;
    const Material* m_Material = nullptr;
    std::array<std::optional<Range>, QualityCount> m_Ranges;
};

} // namespace Workshop
