/*
 * Reads units from text files and draws them, as animated figures for the battle, as single
 * animations or as portraits. The constructor loads rigs and motions first, because Read checks
 * each puppet against them; after that nothing changes and the drawing methods are const. All of
 * these go through DrawFrame, which poses the rig for one frame and writes the worn shapes as one
 * SVG text. Render and DrawStanding then turn the text into pixels. Since a frame is text before
 * it is a picture, equal frames can be found by comparing strings.
 */
#include "workshop/Puppet.h"

#include "workshop/Bake.h"
#include "workshop/Lines.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <tbb/parallel_for.h>

namespace Workshop {
namespace {

// The first name is the key in puppet files, the second the one the figure carries. Draw adds
// animations in this order and CheckAnimations relies on it, so the order is part of what the
// battle sees.
constexpr std::pair<const char*, const char*> AnimationNames[] = {
    {"idle", "Idle"},           {"move", "Move"},           {"attack", "Attack"},      {"dead", "Dead"},
    {"skill0", "CustomSkill0"}, {"skill1", "CustomSkill1"}, {"skill2", "CustomSkill2"}};

constexpr float Depth = 6;       // how far the shadow reaches below the feet
constexpr Float2 Most{220, 165}; // that a figure of ordinary size may take, arms and all

// Joins the points with straight lines: (1,2) and (3,4) give "M1,2 L3,4 ". Four significant digits
// are kept, so 123.456 becomes 123.5.
std::string Path(std::initializer_list<Float2> points) {
    std::ostringstream text;
    text.precision(4);
    char command = 'M';
    for (const Float2 point : points) {
        text << command << point.X << "," << point.Y << " ";
        command = 'L';
    }
    return text.str();
}

// Stretches what a bone carries around the bone's own joint.
Placement Grow(const Placement& placement, Float2 pivot, Float2 size) {
    // Scaling the axes alone would also move the joint. The offset is therefore chosen so that the
    // pivot lands where it did before: the old place of the pivot less what the stretched axes
    // make of it.
    Placement grown{placement.X * size.X, placement.Y * size.Y, {}};
    grown.At = placement(pivot) - grown.Turn(pivot);
    return grown;
}

// The colours of the puppet and of one part; those on the side turned away are darker.
Values PartValues(const Puppet& puppet, const std::vector<std::string>& colors, bool far) {
    // The part's colours come after the puppet's and replace those of the same name. The first is
    // "color", the second "color2", without a "color1".
    Values values = puppet.Colors;
    for (size_t i = 0; i < colors.size(); i++) values[i == 0 ? "color" : "color" + std::to_string(i + 1)] = colors[i];
    if (far)
        for (auto& [name, color] : values) color = Tint(color, 0.78f);
    // Set after the tinting, so that outlines are equally dark on both sides of the body.
    values["line"] = Outline;
    return values;
}

// Multiplies every stroke-width attribute in the finished text, those inside the shapes included:
// by 0.6, the 3.2 of DrawFrame becomes 1.92. The search goes on from the number just written, so
// no width is scaled twice. A width that doesn't begin with a number makes stof throw.
std::string ScaleStrokes(std::string svg, float by) {
    constexpr std::string_view width = "stroke-width=\"";
    for (size_t at = svg.find(width); at != svg.npos; at = svg.find(width, at)) {
        at += width.size();
        const size_t end = svg.find('"', at);
        svg.replace(at, end - at, std::to_string(std::stof(svg.substr(at, end - at)) * by));
    }
    return svg;
}

// The battle finds animations by their place in the list, so none may be missing in between.
void CheckAnimations(const Puppet& puppet) {
    // Gaps are refused, an early end is not: idle and move alone are fine, but idle, move and dead
    // without attack fail at dead, which would otherwise slip into the place of attack.
    bool complete = true;
    for (const auto& [key, name] : AnimationNames) {
        const bool has = puppet.Motions.contains(key);
        if (has && !complete)
            throw std::runtime_error(puppet.Name + ".puppet: " + key + " comes after a missing animation");
        complete = complete && has;
    }
}

} // namespace

// The puppets must come last. One that another is like may have been read already when its own
// turn comes, and Read then returns at once.
Puppets::Puppets(const std::filesystem::path& art) : m_Art(art), m_Shapes({art / "shapes"}) {
    for (const fs::path& file : FilesBelow(art / "rigs")) m_Rigs[file.stem()] = ReadRig(file);
    for (const fs::path& file : FilesBelow(art / "motions")) m_Motions[file.stem()] = ReadMotion(file);
    for (const fs::path& file : FilesBelow(art / "puppets")) Read(file.stem());
}

// Goes through the lines in order and each works on what the earlier ones left. So "like" belongs
// at the top, since it replaces everything set before it, and "rig" before the parts, which are
// checked against its slots.
void Puppets::Read(const std::string& name) {
    if (m_Puppets.contains(name)) return;
    Puppet puppet;
    for (const Line& line : ReadLines(m_Art / "puppets" / (name + ".puppet"))) {
        const std::string& what = line[0];
        if (what == "like") {
            // Names stay in m_Reading while their model is read. If a is like b and b like a,
            // reading b asks for a again, finds it still waiting and fails here instead of
            // recursing without end.
            if (!m_Reading.insert(name).second) line.Fail("a puppet can't be like itself");
            Read(line[1]);
            m_Reading.erase(name);
            puppet = m_Puppets.at(line[1]);
            // Being early is not inherited, unlike being a portrait: a variant of an early unit
            // has to say so itself.
            puppet.IsEarly = false;
        } else if (what == "portrait") {
            puppet.IsPortrait = true;
        } else if (what == "early") {
            puppet.IsEarly = true;
        } else if (what == "rig") {
            puppet.Rig = line[1];
        } else if (what == "size") {
            puppet.Size = line.Float(1);
        } else if (what == "grow") {
            puppet.Grow[line[1]] = {line.Float(2), line.Float(3)};
        } else if (what == "color") {
            puppet.Colors[line[1]] = line[2];
        } else if (std::ranges::any_of(AnimationNames, [&](const auto& pair) { return what == pair.first; })) {
            if (!m_Motions.contains(line[1])) line.Fail("no motion named " + line[1]);
            puppet.Motions[what] = line[1];
        } else {
            if (!m_Rigs.contains(puppet.Rig)) line.Fail("no rig named " + puppet.Rig);
            if (std::ranges::none_of(m_Rigs.at(puppet.Rig).Slots,
                                     [&](const Rig::Slot& slot) { return slot.Name == what; }))
                line.Fail("a " + puppet.Rig + " has no " + what);
            if (line[1] == "none") {
                // Takes off a part that came with "like"; where there is none, nothing happens.
                puppet.Parts.erase(what);
                continue;
            }
            const std::string shape = what + "/" + line[1];
            if (!m_Shapes.Has(shape)) line.Fail("no shape named " + shape);
            // Replaces the part as a whole. A new shape doesn't keep the colours of the inherited
            // one, so they must be given again.
            puppet.Parts[what] = {shape, {line.Words.begin() + 2, line.Words.end()}};
        }
    }
    puppet.Name = name;
    // The copy made by "like" brings its Kin along, so the first ancestor is passed down: if c is
    // like b and b like a, all three have a.
    if (puppet.Kin.empty()) puppet.Kin = name;
    CheckAnimations(puppet);
    m_Puppets[name] = std::move(puppet);
}

std::vector<std::string> Puppets::Names() const {
    // The map keeps the names sorted, whatever order the files were read in.
    std::vector<std::string> names;
    for (const auto& [name, puppet] : m_Puppets) names.push_back(name);
    return names;
}

const Puppet& Puppets::Get(const std::string& name) const {
    const auto found = m_Puppets.find(name);
    if (found == m_Puppets.end()) throw std::runtime_error("no puppet named " + name);
    return found->second;
}

// Slots are drawn in the order of the rig, and in SVG what comes later covers what came before. A
// slot for which the puppet has no part is skipped, which is also how DrawPortraits gets rid of
// legs.
std::string Puppets::DrawFrame(const Puppet& puppet, const Motion& motion, int frame, bool shadow) const {
    const Rig& rig = m_Rigs.at(puppet.Rig);
    const Pose pose = MakePose(rig, puppet.Grow, motion, frame, 1 / puppet.Size);
    std::ostringstream svg;
    svg << "<g transform=\"scale(" << puppet.Size << ")\" stroke=\"" << Outline << "\" stroke-width=\"3.2\">";
    for (const Rig::Slot& slot : rig.Slots) {
        const auto part = puppet.Parts.find(slot.Name);
        if (part == puppet.Parts.end() || (slot.Name == "shadow" && !shadow)) continue;

        Values values = PartValues(puppet, part->second.Colors, slot.Far);
        Placement placement;
        // What a slot hangs on is a limb, the tip of a limb, written with a dot after the limb's
        // name, or a bone. Without a dot the whole text is the name, and if no limb has it, it
        // must be a bone.
        const std::string limbName = slot.On.substr(0, slot.On.find('.'));
        const auto limb = pose.Limbs.find(limbName);
        if (limb == pose.Limbs.end()) {
            placement = pose.Bones.at(slot.On);
            const auto bone = std::ranges::find(rig.Bones, slot.On, &Rig::Bone::Name);
            // Only slots on bones are stretched by "grow"; limbs and what hangs at their tips are
            // left as the pose gives them.
            if (const auto size = puppet.Grow.find(slot.On); size != puppet.Grow.end())
                placement = Grow(placement, bone->Pivot, size->second);
        } else if (slot.On != limbName) {
            placement = limb->second.Tip;
        } else {
            // A limb isn't moved as a whole. Its shape gets the bent line as paths, complete and
            // in halves, and these already hold the coordinates of the pose, so the placement
            // keeps its default.
            const auto& [start, joint, end, tip] = limb->second;
            values["limb"] = Path({start, joint, end});
            values["upper"] = Path({start, joint});
            values["lower"] = Path({joint, end});
        }
        std::string shape = part->second.Shape;
        // A motion can ask for another look of a slot in each frame, such as shape.variant. If the
        // puppet's shape has no such drawing the usual one stays, so one motion serves puppets
        // that lack the variant.
        if (const auto variant = motion.Variants.find(slot.Name); variant != motion.Variants.end()) {
            const std::string other = shape + "." + variant->second[frame];
            if (m_Shapes.Has(other)) shape = other;
        }
        svg << "<g transform=\"" << placement.Svg() << "\">" << m_Shapes.Draw(shape, values) << "</g>";
    }
    svg << "</g>";
    return svg.str();
}

Figure Puppets::Draw(const std::string& name, float pixelsPerUnit) const {
    const Puppet& puppet = Get(name);
    Figure figure;
    std::vector<std::string> drawings;
    // First all frames are written as text and equal ones share an index, also across animations;
    // only then are the different ones rendered. That saves both drawing time and room.
    for (const auto& [key, animationName] : AnimationNames) {
        const auto found = puppet.Motions.find(key);
        if (found == puppet.Motions.end()) continue;
        const Motion& motion = m_Motions.at(found->second);
        Animation animation{animationName, motion.Rate, motion.Loop, {}};
        for (int frame = 0; frame < motion.Frames; frame++) {
            std::string drawing = DrawFrame(puppet, motion, frame, true);
            const auto same = std::ranges::find(drawings, drawing);
            // If the drawing is new, find gives the end, whose distance is just the index that the
            // push below will fill. It has to be taken before the push, which can invalidate the
            // iterator.
            animation.Frames.push_back(static_cast<int>(same - drawings.begin()));
            if (same == drawings.end()) drawings.push_back(std::move(drawing));
        }
        figure.Animations.push_back(std::move(animation));
    }

    // Sized beforehand so that each parallel task writes to an element of its own and the vector
    // never grows meanwhile.
    figure.Frames.resize(drawings.size());
    tbb::parallel_for(size_t{0}, drawings.size(), [&](size_t i) {
        figure.Frames[i] = DrawStanding(drawings[i], Most * puppet.Size, pixelsPerUnit / DrawnPerUnit, Depth);
    });
    return figure;
}

std::vector<Picture> Puppets::DrawAnimation(const std::string& name, const std::string& animation, int count,
                                            float pixelsPerUnit) const {
    const Puppet& puppet = Get(name);
    const auto found = puppet.Motions.find(animation);
    // A name that isn't an animation of this puppet is tried as the name of a motion, so motions
    // that no puppet file assigns can be shown too.
    const std::string& motionName = found == puppet.Motions.end() ? animation : found->second;
    if (!m_Motions.contains(motionName)) throw std::runtime_error(name + " has no animation " + animation);
    const Motion& motion = m_Motions.at(motionName);

    std::vector<Picture> frames;
    Int2 size;
    for (int i = 0; i < count; i++) {
        // Spreads count pictures over the motion: of 8 frames, 4 pictures take 0, 2, 4 and 6. If
        // more are asked for than there are, frames repeat: 6 pictures of 3 frames take 0, 0, 1,
        // 1, 2, 2.
        const std::string drawing = DrawFrame(puppet, motion, i * motion.Frames / count, false);
        const Picture& frame =
            frames.emplace_back(DrawStanding(drawing, Most * puppet.Size, pixelsPerUnit / DrawnPerUnit, Depth));
        size = {std::max(size.X, frame.Size.X), std::max(size.Y, frame.Size.Y)};
    }
    // Each frame was cropped on its own, so they differ in size. Row 0 is the lower edge and the
    // feet are at the middle of an even width, so centring without lifting puts the feet of all
    // frames on the same spot.
    for (Picture& frame : frames) {
        Picture whole(size);
        Paste(whole, frame, {(size.X - frame.Size.X) / 2, 0});
        frame = std::move(whole);
    }
    return frames;
}

std::vector<Picture> Puppets::DrawPortraits(const std::string& name, const std::vector<std::string>& faces,
                                            float pixelsPerUnit) const {
    constexpr float fineness = 0.6f;
    // A copy, because the size and the parts are changed below while the puppet itself must stay
    // as it is for other drawings.
    Puppet puppet = Get(name);
    const bool hasLegs = std::ranges::count(m_Rigs.at(puppet.Rig).Slots, "leg", &Rig::Slot::Name) > 0;
    const float belt = hasLegs ? 34 : 0;
    puppet.Size = std::min(puppet.Size, 1.0f); // who towers over a battlefield still has to fit on the screen
    for (const char* below : {"leg", "foot"}) puppet.Parts.erase(below);
    const float top = Most.Y * puppet.Size, side = Most.X * puppet.Size / 2;
    std::vector<Picture> portraits;
    for (const std::string& face : faces) {
        // Only frame 0 of idle is drawn, so a puppet without idle can't have a portrait and at
        // throws. The face is set for every frame, as DrawFrame looks it up by frame number.
        Motion motion = m_Motions.at(puppet.Motions.at("idle"));
        if (!face.empty()) motion.Variants["face"] = std::vector(static_cast<size_t>(motion.Frames), face);
        const std::string drawing = ScaleStrokes(DrawFrame(puppet, motion, 0, false), fineness);
        // The view ends at the belt instead of the feet. At size 1 it reaches from 165 down to 34
        // units above the ground, 131 high, and 110 to each side.
        portraits.push_back(
            Render(drawing, {-side, -top, side * 2, top - belt * puppet.Size}, pixelsPerUnit / DrawnPerUnit));
    }
    // All cut alike, so that a face can change and nothing else moves.
    const Area seen = Visible(portraits.front());
    // The cut starts at row 0 rather than at the first visible row, so the belt stays at the lower
    // edge. The ordinary face decides for all: what another face shows beyond its bounds is lost.
    for (Picture& portrait : portraits) portrait = Crop(portrait, {seen.X, 0, seen.Width, seen.Y + seen.Height});
    return portraits;
}

} // namespace Workshop
