#pragma once

#include "engine/scene/Object.h"

// What the campaign's curve expects of a level and of whoever comes to it, having won all before it at silver.
struct Expected {
    int Level;
    int Crowd;                    // the defenders, counted in policemen; bosses come on top
    int Body, Mind, Base, Zombie; // upgrades of each kind, and the level of the ordinary zombie
};

// A level beside the campaign is met by whoever has won the one that opens it. None for levels that nobody expects.
const Expected* FindExpected(int level);

void GrowPlayer(int level);        // a new one, who buys the cheapest first
void GiveTeam(int level);          // the last five zombies won before it, unless there are others already
void GrowPlayerForHard(int level); // hard mode is for later: for somebody who is two chapters on, or owns everything

float CountCrowd(const Engine::Object& scene); // the defenders who are there at the start, as its template has them
