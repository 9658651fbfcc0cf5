#pragma once

#include "engine/core/Math.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace Workshop {

using Engine::Float2;

// Where a drawing that was made for the standing figure goes.
struct Placement {
    Float2 X{1, 0}, Y{0, 1}, At;

    Float2 Turn(Float2 v) const { return X * v.X + Y * v.Y; }
    Float2 operator()(Float2 v) const { return At + Turn(v); }
    std::string Svg() const; // as a transform attribute
};

// How figures of one kind are built, from content/art/rigs/: bones, limbs that find their own bend between a joint and
// what they reach for, and the order in which things are drawn. All in the units and places of the standing figure.
struct Rig {
    struct Bone {
        std::string Name, Parent;
        Float2 Pivot;
    };
    struct Limb {
        std::string Name, From, To; // the bones that carry its two ends
        Float2 Start, End;
        float Length = 0, Bend = 1; // Bend: to which side the joint gives
        bool Foot = false;          // stays flat where a hand follows the arm
    };
    struct Slot {
        std::string Name, On; // On: a bone, a limb, or "limb.end"
        bool Far = false;     // on the side turned away, a little darker
    };
    std::vector<Bone> Bones; // parents first
    std::vector<Limb> Limbs;
    std::vector<Slot> Slots; // back to front
};
Rig ReadRig(const std::filesystem::path& file);

// One movement, from content/art/motions/: a table with a row for each thing that moves and a column for each frame.
//
//     rate 10                            frames a second
//     loop                               else it stops on the last frame
//     chest.turn     4   .   .   8       degrees; "." moves smoothly from one number to the next, "-" evenly
//     nearLeg.x    -13   -   -  13
//     face        hurt   .   .   .       another drawing for a slot, kept until the next word
struct Motion {
    int Rate = 10, Frames = 0;
    bool Loop = false;
    bool Walk = false; // its steps fit the ground: they keep their length when a figure is larger
    std::map<std::string, std::vector<float>> Tracks;
    std::map<std::string, std::vector<std::string>> Variants;

    float At(const std::string& track, int frame, float otherwise = 0) const;
};
Motion ReadMotion(const std::filesystem::path& file);

struct LimbPose {
    Float2 Start, Joint, End;
    Placement Tip; // of what is drawn at its end: a hand reaching left from 0,0, a foot standing there
};
struct Pose {
    std::map<std::string, Placement> Bones;
    std::map<std::string, LimbPose> Limbs;
};

// Grow stretches what a bone carries, and moves what hangs on it, without stretching that too.
Pose MakePose(const Rig& rig, const std::map<std::string, Float2>& grow, const Motion& motion, int frame, float stride);

} // namespace Workshop
