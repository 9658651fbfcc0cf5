#pragma once

#include "workshop/Render.h"
#include "workshop/Shapes.h"

#include <filesystem>
#include <string>
#include <vector>

namespace Workshop {

// A short effect of the battle, made of copies of shapes that fly apart:
//
//     <particle name="Smoke1" frames="8" interval="0.08" life="0.64" loop="false">
//       <emit shape="effect/puff" count="6" angle="180~360" far="4>30" scale=".4>1.2" fade="1>0" color="#888899"/>
//     </particle>
//
// a~b is drawn at random for each copy, a>b changes over its time, a>b>c twice. x and y say where a copy is (0,0 is the
// middle of the lower edge, up is negative), angle and far move it from there (0 is right, 270 up), spin is how far it
// goes round on the way, flat lays its circle on the ground (0.4), turn spins the copy itself, start and lasts are its
// part of the whole, from 0 to 1. Other attributes are values of the shape.
//
// like="Smoke1" takes everything that a particle doesn't say itself from another one; size="1.5" enlarges it, color
// counts for all that is emitted without one. sound="Sound_Boom" is heard when it appears. What loops lives until
// someone ends it, unless life says how long. sharp="1" gives it all pixels that figures have, for what stays long
// enough to be looked at; more is for what the battle enlarges.
struct Particle {
    std::string Name;
    float Interval = 0.08f, Life = -1; // seconds: of a frame, and of all; -1 lasts until someone ends it
    bool Loop = false;
    std::string Sound;               // its AudioEnum
    float Sharp = 0.5f;              // most effects are large and soon gone, and make do with fewer pixels
    bool IsRare = false;             // only a boss or a special unit shows it: it lies apart from what all battles load
    std::vector<std::string> Frames; // SVG elements
};
std::vector<Particle> ReadParticles(const std::filesystem::path& file, const Shapes& shapes);

} // namespace Workshop
