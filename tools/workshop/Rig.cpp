/*
 * Reads rigs and motions from text files and works out where the bones and limbs of a figure are
 * in one frame. ReadRig gives the build in the places of the standing figure, ReadMotion turns a
 * table into one entry a frame for its rows, and MakePose joins the two. Bones are placed first,
 * parents before children; limbs follow, as both their ends hang on finished bones.
 */
#include "workshop/Rig.h"

#include "workshop/Lines.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace Workshop {
namespace {

using Engine::Pi;

// A positive angle takes the x axis towards the y axis. As y grows downwards in a drawing, that
// looks clockwise.
Float2 Rotate(Float2 v, float degrees) {
    const float s = std::sin(degrees * Pi / 180), c = std::cos(degrees * Pi / 180);
    return {v.X * c - v.Y * s, v.X * s + v.Y * c};
}

// Fills the dots between the numbers of a row. In a loop the row goes on at its beginning.
std::vector<float> InBetween(const Line& line, bool loop) {
    // The first word names the row, so frame i stands in word i + 1.
    const int frames = static_cast<int>(line.Words.size()) - 1;
    std::vector<int> keys;
    for (int i = 0; i < frames; i++)
        if (line[i + 1] != "." && line[i + 1] != "-") keys.push_back(i);
    if (keys.empty() || keys.front() != 0) line.Fail("a row starts with a number");

    std::vector<float> values(frames);
    for (size_t k = 0; k < keys.size(); k++) {
        const int from = keys[k];
        const bool last = k + 1 == keys.size();
        const int to = last ? frames : keys[k + 1];
        const float start = line.Float(from + 1);
        // After the last number a loop heads back to the first one, which it would reach one frame
        // after the end. Other rows hold their last number.
        const float end = !last ? line.Float(to + 1) : loop ? line.Float(1) : start;
        for (int i = from; i < to; i++) {
            float t = static_cast<float>(i - from) / static_cast<float>(to - from);
            // Each frame goes by its own mark. In "4 . . 8" frame 1 has t = 1/3, eased to 0.26,
            // and gets 5.04; with "-" it would get 5.33.
            if (i > from && line[i + 1] == ".") t = t * t * (3 - 2 * t);
            values[i] = start + (end - start) * t;
        }
    }
    return values;
}

// The joint between two equal halves. What lies out of reach stretches the limb.
Float2 Joint(Float2 start, Float2 end, float length, float bend) {
    const Float2 across = end - start;
    const float distance = Engine::Length(across), half = length / 2;
    // Both cases would break the lines below: ends that coincide divide by zero, ends too far
    // apart need the root of a negative number.
    if (distance < 0.01f || distance >= length) return start + across * 0.5f;
    // Pythagoras in one half of the limb: length 10 and distance 6 give sides of 5 and 3, so the
    // joint stands 4 off the middle.
    const float height = std::sqrt(half * half - distance * distance / 4);
    return start + across * 0.5f + Float2{-across.Y, across.X} * (bend * height / distance);
}

} // namespace

std::string Placement::Svg() const {
    std::ostringstream text;
    text.precision(4);
    text << "matrix(" << X.X << " " << X.Y << " " << Y.X << " " << Y.Y << " " << At.X << " " << At.Y << ")";
    return text.str();
}

Rig ReadRig(const std::filesystem::path& file) {
    Rig rig;
    for (const Line& line : ReadLines(file)) {
        // The words of a limb keep each bone beside its point: name, from, its x y, to, its x y,
        // length, bend, "foot". The struct has them in another order.
        if (line[0] == "bone")
            rig.Bones.push_back({line[1], line[2], {line.Float(3), line.Float(4)}});
        else if (line[0] == "limb")
            rig.Limbs.push_back({line[1],
                                 line[2],
                                 line[5],
                                 {line.Float(3), line.Float(4)},
                                 {line.Float(6), line.Float(7)},
                                 line.Float(8),
                                 line.Float(9),
                                 line[10] == "foot"});
        else if (line[0] == "draw")
            rig.Slots.push_back({line[1], line[2], line.Words.size() > 3 && line[3] == "far"});
        else
            line.Fail("expected bone, limb or draw");
    }
    return rig;
}

Motion ReadMotion(const std::filesystem::path& file) {
    Motion motion;
    const std::vector<Line> lines = ReadLines(file);
    // Looked up before the rows are read, since InBetween needs it and "loop" may stand below
    // them.
    motion.Loop = std::ranges::any_of(lines, [](const Line& line) { return line[0] == "loop"; });
    for (const Line& line : lines) {
        if (line[0] == "loop") continue;
        if (line[0] == "walk") {
            motion.Walk = true;
            continue;
        }
        if (line[0] == "rate") {
            motion.Rate = static_cast<int>(line.Float(1));
            continue;
        }
        const int frames = static_cast<int>(line.Words.size()) - 1;
        if (motion.Frames == 0) motion.Frames = frames;
        if (frames != motion.Frames)
            line.Fail("this row has " + std::to_string(frames) + " frames, the first " + std::to_string(motion.Frames));
        // A dot in the name, as in "chest.turn", makes a row of numbers; a name without one makes
        // a row of words.
        if (line[0].find('.') != std::string::npos) {
            motion.Tracks[line[0]] = InBetween(line, motion.Loop);
            continue;
        }
        std::vector<std::string> words(line.Words.begin() + 1, line.Words.end());
        for (int i = 1; i < frames; i++)
            if (words[i] == ".") words[i] = words[i - 1];
        motion.Variants[line[0]] = std::move(words);
    }
    return motion;
}

// A row that the motion lacks gives "otherwise". The frame is not checked and must be from 0 to
// Frames - 1.
float Motion::At(const std::string& track, int frame, float otherwise) const {
    const auto found = Tracks.find(track);
    return found == Tracks.end() ? otherwise : found->second[frame];
}

Pose MakePose(const Rig& rig, const std::map<std::string, Float2>& grow, const Motion& motion, int frame,
              float stride) {
    std::map<std::string, Float2> pivots;
    // Scales a point around the resting pivot of its bone. This only moves what is attached there:
    // the placements in the pose hold no grow, so children don't inherit it.
    const auto grown = [&](const std::string& bone, Float2 point) {
        const auto size = grow.find(bone);
        if (size == grow.end()) return point;
        const Float2 pivot = pivots.at(bone);
        return pivot + (point - pivot) * size->second;
    };

    Pose pose;
    for (const Rig::Bone& bone : rig.Bones) {
        const auto track = [&](const char* axis, float otherwise = 0) {
            return motion.At(bone.Name + axis, frame, otherwise);
        };
        pivots[bone.Name] = bone.Pivot;
        // Throws if the parent has not been placed yet, hence the order of the bones in a rig.
        const Placement parent = bone.Parent == "-" ? Placement{} : pose.Bones.at(bone.Parent);
        const Float2 at = parent(bone.Parent == "-" ? bone.Pivot : grown(bone.Parent, bone.Pivot)) +
                          parent.Turn({track(".x"), track(".y")});
        const float turn = track(".turn");
        // Stretched before it is turned, so "wide" and "high" follow the bone's own axes. Unlike
        // grow, they pass on to its children through parent.Turn.
        Placement placement{
            parent.Turn(Rotate({track(".wide", 1), 0}, turn)), parent.Turn(Rotate({0, track(".high", 1)}, turn)), {}};
        // Makes the placement take the resting pivot exactly to "at". With both at 0,-50 and a
        // turn of 90 degrees, the pivot turns to 50,0, so At becomes -50,-50.
        placement.At = at - placement.Turn(bone.Pivot);
        pose.Bones[bone.Name] = placement;
    }

    for (const Rig::Limb& limb : rig.Limbs) {
        const Placement &from = pose.Bones.at(limb.From), &to = pose.Bones.at(limb.To);
        const Float2 restStart = grown(limb.From, limb.Start), restEnd = grown(limb.To, limb.End);
        const Float2 offset{motion.At(limb.Name + ".x", frame) * (motion.Walk && limb.Foot ? stride : 1),
                            motion.At(limb.Name + ".y", frame)};
        // The offset is added before "to" places the end, so it moves along the axes of that bone,
        // not those of the picture.
        LimbPose result{from(restStart), {}, to(restEnd + offset), {}};

        // Legs grow with what they carry; arms keep their length.
        const float longer = limb.Foot && grow.contains(limb.To) ? grow.at(limb.To).Y : 1;
        result.Joint = Joint(result.Start, result.End, limb.Length * longer, limb.Bend);

        const Float2 forearm = result.End - result.Joint;
        // A foot takes the angle of the bone it hangs on. A hand is drawn reaching left, so its
        // angle is that of the way back to the joint: an arm that points left gives 0.
        const float angle = limb.Foot ? std::atan2(to.X.Y, to.X.X) : std::atan2(-forearm.Y, -forearm.X);
        const float degrees = angle * 180 / Pi + motion.At(limb.Name + ".turn", frame);
        result.Tip = {Rotate({1, 0}, degrees), Rotate({0, 1}, degrees), result.End};
        pose.Limbs[limb.Name] = result;
    }
    return pose;
}

} // namespace Workshop
