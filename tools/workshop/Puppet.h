#pragma once

#include "workshop/Render.h"
#include "workshop/Rig.h"
#include "workshop/Shapes.h"

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace Workshop {

constexpr float DrawnPerUnit = 64; // units of the drawings in a unit of the battlefield

struct Animation {
    std::string Name;
    int Samples = 10; // frames a second
    bool Loop = false;
    std::vector<int> Frames; // places in Figure::Frames; equal frames are drawn once
};

// A unit as the battle shows it. Frames reach equally far to both sides of its feet, which stand at the lower edge.
struct Figure {
    std::vector<Picture> Frames;
    std::vector<Animation> Animations; // Idle, Move, Attack, Dead, CustomSkill0 …
};

// A unit is a file of content/art/puppets/: which shapes of content/art/shapes/ it wears, its colours and its motions.
//
//     like zombie               begins as a copy of another one
//     size 1.1                  all of it
//     grow chest 1.4 1          what a bone carries, to the side and upwards
//     color skin #93a865        {skin} in the shapes
//     hat chef #efe9dc          the shape "hat/chef"; its colours are {color}, {color2}; "none" takes it off
//     move shamble              a motion, for idle, move, attack, dead and skill0 to skill2
//     portrait                  speaks on the phone and never sets foot on the battlefield
//     early                     is met in the first battle, which phones begin while other pictures are still coming
struct Puppet {
    std::string Name, Rig = "biped";
    std::string Kin; // the first of those it is like
    float Size = 1;
    bool IsPortrait = false, IsEarly = false;
    std::map<std::string, Float2> Grow;
    Values Colors;
    struct Part {
        std::string Shape;
        std::vector<std::string> Colors;
    };
    std::map<std::string, Part> Parts;          // by slot
    std::map<std::string, std::string> Motions; // by animation
};

class Puppets {
public:
    explicit Puppets(const std::filesystem::path& art);

    std::vector<std::string> Names() const;
    const Puppet& Get(const std::string& name) const;
    Figure Draw(const std::string& name, float pixelsPerUnit) const;
    // Frames of one animation, or of any motion, evenly spread, all of one size and without shadow: for the interface.
    std::vector<Picture> DrawAnimation(const std::string& name, const std::string& animation, int count,
                                       float pixelsPerUnit) const;
    // Who speaks: down to the belt, if there are legs below, and with finer lines, since it is shown large. Of the
    // faces, "" is the ordinary one.
    std::vector<Picture> DrawPortraits(const std::string& name, const std::vector<std::string>& faces,
                                       float pixelsPerUnit) const;

private:
    std::filesystem::path m_Art;
    Shapes m_Shapes;
    std::map<std::string, Rig> m_Rigs;
    std::map<std::string, Motion> m_Motions;
    std::map<std::string, Puppet> m_Puppets;
    std::set<std::string> m_Reading; // those that wait for the one they are like

    void Read(const std::string& name);
    std::string DrawFrame(const Puppet& puppet, const Motion& motion, int frame, bool shadow) const;
};

} // namespace Workshop
