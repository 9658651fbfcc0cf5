#pragma once

#include "workshop/Wave.h"

namespace Workshop {

// The echo of a room: how long it lasts and how loud it is beside the sound. A loop echoes round its own seam.
void AddRoom(Wave& wave, float seconds, float share, bool loop = false);

// Takes out what only moves the loudspeaker, cuts the silence behind the end and closes both ends softly.
void Trim(Wave& wave);

// As loud to the ear as every other sound, give or take the decibels. What is too short to get there without breaking
// its peaks stays below. The ear judges a sound by its loudest fifth of a second, music by a whole passage.
constexpr float Moment = 0.2f, Passage = 8;
void Level(Wave& wave, float decibels, float seconds = Moment);
float Loudness(const Wave& wave, float seconds = Moment); // of the loudest so many, in decibels below full scale

} // namespace Workshop
