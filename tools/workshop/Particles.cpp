/*
 * Turns an XML list of effects into SVG drawings, one string for each frame, which are left for
 * others to render. ReadParticles settles what a particle says itself and what it borrows, then
 * calls Emit for each emitter at each frame's time. Emit places the copies of one shape by reading
 * every attribute with Value, which takes its random parts from a Spread. A new Spread is made for
 * each copy in each frame from the same two numbers, so a copy draws the same values in all frames
 * and moves smoothly instead of jumping.
 */
#include "workshop/Particles.h"

#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <iterator>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace Workshop {
namespace {

using Engine::Pi;

// Numbers from 0 to 1 that look drawn at random but keep apart from copy to copy: a burst leaves no gaps. The same at
// any time, so that each copy goes its own way.
class Spread {
public:
    // Both numbers start the sequence: copies differ by the factor, and the 0.37 shifts emitters
    // apart, so that the same copy of two emitters doesn't draw the same values. Copies count from
    // 1 here, since a factor of 0 would give copy 0 the same number at every draw.
    Spread(int copy, int emit) : m_Copy(static_cast<float>(copy + 1)), m_Shift(static_cast<float>(emit) * 0.37f) {}
    float Next() {
        // Each draw takes the next factor and keeps the fraction. With emit 0 the first draw is
        // 0.618 for copy 0, 0.236 for copy 1 (1.236) and 0.854 for copy 2 (1.854). After eight
        // draws the factors begin again, so the ninth equals the first.
        constexpr float steps[] = {0.6180f, 0.4142f, 0.7549f, 0.5698f, 0.3166f, 0.8730f, 0.2361f, 0.7321f};
        const float value = m_Copy * steps[m_Count++ % std::size(steps)] + m_Shift;
        return value - std::floor(value);
    }

private:
    float m_Copy, m_Shift;
    size_t m_Count = 0;
};

// "4", "2~6", "0>10", "0>1>0" or "0~3>8~12" at the time u of one copy.
float Value(const std::string& text, float u, Spread& spread) {
    // All steps are worked out, even those that u doesn't reach. So the number of draws depends on
    // the text alone and not on the time, and the attributes read afterwards get the same draws in
    // every frame.
    std::vector<float> steps;
    for (size_t at = 0; at != std::string::npos; at = text.find('>', at)) {
        if (at > 0) at++;
        const std::string step = text.substr(at, text.find('>', at) - at);
        const size_t range = step.find('~');
        // strtof stops at the first character that isn't part of a number, so a range needs no
        // cutting before its "~", and an empty step counts as 0.
        const float low = std::strtof(step.c_str(), nullptr);
        steps.push_back(
            range == step.npos ? low : low + (std::strtof(step.c_str() + range + 1, nullptr) - low) * spread.Next());
    }
    // u becomes a place among the steps: "0>1>0" at 0.75 gives 1.5, halfway from the second to the
    // third, so 0.5. The clamp matters because Emit also asks for times outside a copy's life, and
    // at u = 1 the min below keeps the second index on the last step.
    const float place = std::clamp(u, 0.0f, 1.0f) * static_cast<float>(steps.size() - 1);
    const auto before = static_cast<size_t>(place), after = std::min(before + 1, steps.size() - 1);
    return steps[before] + (steps[after] - steps[before]) * (place - static_cast<float>(before));
}

std::string Emit(const pugi::xml_node& node, const Shapes& shapes, const Values& common, float time, bool loop,
                 int number) {
    const auto attribute = [&](const char* name, const char* otherwise) {
        const pugi::xml_attribute found = node.attribute(name);
        return std::string(found ? found.value() : otherwise);
    };
    Values values = common;
    // Every attribute of the emitter is handed on to the shape and wins over the common values, so
    // its own color replaces the particle's.
    for (const pugi::xml_attribute extra : node.attributes()) values[extra.name()] = extra.value();

    std::ostringstream svg;
    const int count = node.attribute("count").as_int(1);
    for (int i = 0; i < count; i++) {
        Spread spread(i, number);
        // Time 0 picks the first step, so for these two only a number or a range has an effect.
        const float start = Value(attribute("start", "0"), 0, spread),
                    lasts = Value(attribute("lasts", "1"), 0, spread);
        float u = (time - start) / lasts;
        // In a loop the time since the start wraps around: at time 0.1 a copy with start 0.8 is at
        // -0.7, which becomes 0.3, so it carries on from the end of the last round. With lasts 0.5
        // that makes u 0.6.
        if (loop) u = (time - start - std::floor(time - start)) / lasts;
        // At half its time a copy has gone three quarters of its way. Only angle, spin and fade
        // follow the plain u.
        const float eased = 1 - (1 - u) * (1 - u); // things burst out and slow down
        const float x = Value(attribute("x", "0"), eased, spread), y = Value(attribute("y", "0"), eased, spread);
        const float angle =
            (Value(attribute("angle", "0"), u, spread) + Value(attribute("spin", "0"), 0, spread) * u) * Pi / 180;
        const float far = Value(attribute("far", "0"), eased, spread),
                    turn = Value(attribute("turn", "0"), eased, spread);
        const float scale = Value(attribute("scale", "1"), eased, spread),
                    fade = Value(attribute("fade", "1"), u, spread);
        // Left out here are copies not yet begun, already over, or too faint or small to be seen.
        // Skipping before flat is drawn does no harm, because the next copy starts a Spread of its
        // own.
        if (u < 0 || u > 1 || fade <= 0.01f || scale <= 0.01f) continue;
        const float flat = Value(attribute("flat", "1"), 0, spread);
        // A fade above 1 is cut to full opacity, so "2>0" stays solid for the first half and fades
        // in the second.
        svg << "<g opacity=\"" << std::min(fade, 1.0f) << "\" transform=\"translate(" << x + far * std::cos(angle)
            << " " << y + far * std::sin(angle) * flat << ") rotate(" << turn << ") scale(" << scale << ")\">"
            << shapes.Draw(node.attribute("shape").value(), values) << "</g>";
    }
    return svg.str();
}

} // namespace

std::vector<Particle> ReadParticles(const std::filesystem::path& file, const Shapes& shapes) {
    pugi::xml_document document;
    if (const auto result = document.load_file(file.c_str()); !result)
        throw std::runtime_error(file.string() + ": " + result.description());

    std::vector<Particle> particles;
    for (const pugi::xml_node node : document.document_element().children("particle")) {
        const pugi::xml_attribute like = node.attribute("like");
        // Borrowing goes one level deep: a particle that is like another sees what that one writes
        // itself, not what it borrows in turn. The emitters too come from the source alone, so any
        // under a particle with like are not read.
        const pugi::xml_node source =
            like ? document.document_element().find_child_by_attribute("name", like.value()) : node;
        if (!source) throw std::runtime_error(file.string() + ": no particle named " + like.value());
        const auto attribute = [&](const char* name) {
            const pugi::xml_attribute own = node.attribute(name);
            return own ? own : source.attribute(name);
        };
        Particle particle{node.attribute("name").value(),       attribute("interval").as_float(0.08f),
                          attribute("life").as_float(-1),       attribute("loop").as_bool(),
                          attribute("sound").as_string("None"), attribute("sharp").as_float(0.5f),
                          attribute("rare").as_bool(),          {}};
        const int frames = attribute("frames").as_int(1);
        // Without a loop or a life, own or borrowed, the effect lasts as long as its frames: 8
        // frames of 0.08 give 0.64 seconds. A life of -1 that is written out stays as it is.
        const bool once = !particle.Loop && !attribute("life");
        if (once) particle.Life = particle.Interval * static_cast<float>(frames);
        Values common{{"line", Outline}};
        if (const pugi::xml_attribute color = attribute("color")) common["color"] = color.value();
        for (int frame = 0; frame < frames; frame++) {
            // A single run is drawn at the middle of each frame, with 8 frames from 0.0625 to
            // 0.9375, so neither the bare start nor the vanished end takes up a frame. A loop runs
            // from 0 to 0.875, since a frame at 1 would repeat the first.
            const float time = (static_cast<float>(frame) + (particle.Loop ? 0 : 0.5f)) / static_cast<float>(frames);
            std::string drawing;
            int number = 0;
            try {
                for (const pugi::xml_node emit : source.children("emit"))
                    drawing += Emit(emit, shapes, common, time, particle.Loop, number++);
            } catch (const std::exception& error) {
                throw std::runtime_error(file.string() + ": " + particle.Name + ": " + error.what());
            }
            particle.Frames.push_back("<g stroke=\"" + std::string(Outline) + "\" transform=\"scale(" +
                                      attribute("size").as_string("1") + ")\">" + drawing + "</g>");
        }
        particles.push_back(std::move(particle));
    }
    return particles;
}

} // namespace Workshop
