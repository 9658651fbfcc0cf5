/*
 * Tests puppets against the real art and against small faulty files. The walk is checked by
 * numbers, comparing where a foot stands from frame to frame with the speed of the unit. The
 * drawing is checked by its pixels, and the faulty files by the message that reading them throws.
 */
#include "workshop/Puppet.h"

#include "engine/assets/Files.h"
#include "workshop/Bake.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace Workshop {
namespace {

const fs::path& Art() {
    static const fs::path art = Engine::Files::AuthoredFolder() / "art";
    return art;
}

// A unit moves one world unit in a second while its walk plays at normal speed.
TEST(Puppet, FeetOnTheGroundDoNotSlide) {
    const Puppets puppets(Art());
    for (const std::string& name : puppets.Names()) {
        const Puppet& puppet = puppets.Get(name);
        const Rig rig = ReadRig(Art() / "rigs" / (puppet.Rig + ".rig"));
        const Motion walk = ReadMotion(Art() / "motions" / (puppet.Motions.at("move") + ".motion"));
        if (!walk.Walk) continue; // floats, rolls or crawls
        int steps = 0;
        for (const Rig::Limb& limb : rig.Limbs)
            for (int frame = 0; limb.Foot && frame < walk.Frames; frame++) {
                // The last frame is followed by the first, so the step across the loop's seam is
                // checked too.
                const int next = (frame + 1) % walk.Frames;
                const auto lift = [&](int at) { return walk.At(limb.Name + ".y", at); };
                const auto place = [&](int at) {
                    // A puppet of Size 2 is posed with 0.5 and the result doubled, so that small
                    // and large ones are held to the same distance on the screen.
                    return MakePose(rig, puppet.Grow, walk, at, 1 / puppet.Size).Limbs[limb.Name].End.X * puppet.Size;
                };
                // A foot in the air swings forward at its own speed; only one that is down in both
                // frames must keep pace with the ground.
                if (lift(frame) != 0 || lift(next) != 0) continue;
                // The body stays in place in the picture, so a standing foot has to move back
                // under it. In one second that is DrawnPerUnit, spread over Rate frames.
                EXPECT_NEAR(place(next) - place(frame), DrawnPerUnit / static_cast<float>(walk.Rate), 0.7f)
                    << name << " " << limb.Name << " frame " << frame;
                steps++;
            }
        // Without this, a walk whose feet never touch the ground would pass with nothing compared.
        EXPECT_GE(steps, 4) << name;
    }
}

TEST(Puppet, StandsInTheMiddleOfTheLowerEdgeAndDrawsEqualFramesOnce) {
    const Figure figure = Puppets(Art()).Draw("zombie", 64);
    std::vector<std::string> names;
    for (const Animation& animation : figure.Animations) names.push_back(animation.Name);
    EXPECT_EQ(names, (std::vector<std::string>{"Idle", "Move", "Attack", "Dead"}));
    EXPECT_EQ(figure.Animations[0].Frames[1], figure.Animations[0].Frames[3]); // breathes in and out alike

    // Cut to what is seen, but equally far to both sides, so that a unit turns on the spot.
    const Picture& idle = figure.Frames[0];
    // The highest byte of a pixel is its opacity; a column is seen if any pixel in it isn't fully
    // clear.
    const auto seen = [&](int column) {
        for (int y = 0; y < idle.Size.Y; y++)
            if (idle.At(column, y) >> 24 > 0) return true;
        return false;
    };
    // The picture reaches equally far to both sides, so only the wider side has to touch its edge.
    EXPECT_TRUE(seen(0) || seen(idle.Size.X - 1));
    int left = 0, right = 0; // of the shadow in the lowest rows, which lies around the feet
    for (int x = 0; x < idle.Size.X; x++)
        if (idle.At(x, 3) >> 24 > 0) (x < idle.Size.X / 2 ? left : right)++;
    // Two empty halves would be equal as well, so there must be some shadow to compare.
    EXPECT_GT(left, 10);
    EXPECT_NEAR(left, right, 3);
}

TEST(Puppet, WhatIsWrongIsNamedByFileAndLine) {
    const fs::path art = fs::path(testing::TempDir()) / ("dusktide_puppet_" + std::to_string(getpid()));
    const struct {
        const char *Text, *Error;
    } cases[] = {{"size 1\nhat crown", "new.puppet:2: no shape named hat/crown"},
                 {"# tall\n\nsize much", "new.puppet:3: 'much' is no number"},
                 {"wing bat", "new.puppet:1: a biped has no wing"},
                 {"like new", "new.puppet:1: a puppet can't be like itself"},
                 {"move hover", "new.puppet:1: no motion named hover"}};
    fs::create_directories(art);
    fs::copy(Art() / "rigs", art / "rigs", fs::copy_options::recursive);
    for (const auto& [text, error] : cases) {
        // Each case overwrites the same file, so the folder holds just one puppet and the error
        // can only come from it.
        WriteFile(art / "puppets/new.puppet", text);
        try {
            // The constructor already reads the puppets and has to throw; none is asked for by
            // name.
            Puppets puppets(art);
            ADD_FAILURE() << "accepted: " << text;
        } catch (const std::exception& exception) {
            EXPECT_NE(std::string(exception.what()).find(error), std::string::npos) << exception.what();
        }
    }
    fs::remove_all(art);
}

} // namespace
} // namespace Workshop
