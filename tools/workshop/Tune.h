#pragma once

#include "workshop/Layer.h"

#include <span>

namespace Workshop {

// Music:
//
//     tempo 76 2                   beats a minute, steps a beat; a third number delays every other step (swing)
//     instrument keys              its layers follow
//       fm pitch 1 ratio 2 decay 1.2
//     chord Am A3+C4+E4            a short name for notes
//     part verse                   its rows follow; short rows are repeated
//       keys Am - - - | C4 . E4! .
//     part chorus verse            the verse, but for the rows that follow
//       drum x . x x
//     play verse chorus
//
// A step is a note, several with +, "-" for the last one sounding on, "." for a rest, "x" for a drum. "!" is louder,
// "?" softer; "|" is only there to be seen.
Wave RenderTune(std::span<const Line> lines, bool loop);

} // namespace Workshop
