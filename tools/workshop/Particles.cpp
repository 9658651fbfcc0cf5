#include "workshop/Particles.h"

#include "engine/core/Math.h"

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
    Spread(int copy, int emit) : m_Copy(static_cast<float>(copy + 1)), m_Shift(static_cast<float>(emit) * 0.37f) {}
    float Next() {
        constexpr float steps[] = {0.7549f, 0.5698f, 0.6180f, 0.4142f, 0.7321f, 0.2361f, 0.3166f, 0.8730f};
        const float value = m_Copy * steps[m_Count++ % std::size(steps)] + m_Shift;
        return value - std::floor(value);
    }

private:
    float m_Copy, m_Shift;
    size_t m_Count = 0;
};

// "4", "2~6", "0>10" or "0~3>8~12" at the time u of one copy.
float Value(const std::string& text, float u, Spread& spread) {
    const auto end = [&](const std::string& part) {
        const size_t range = part.find('~');
        const float low = std::strtof(part.c_str(), nullptr);
        return range == part.npos ? low : low + (std::strtof(part.c_str() + range + 1, nullptr) - low) * spread.Next();
    };
    const size_t change = text.find('>');
    const float from = end(text.substr(0, change));
    return change == text.npos ? from : from + (end(text.substr(change + 1)) - from) * u;
}

std::string Emit(const pugi::xml_node& node, const Shapes& shapes, float time, bool loop, int number) {
    const auto attribute = [&](const char* name, const char* otherwise) {
        const pugi::xml_attribute found = node.attribute(name);
        return std::string(found ? found.value() : otherwise);
    };
    Values values{{"line", Outline}};
    for (const pugi::xml_attribute extra : node.attributes()) values[extra.name()] = extra.value();

    std::ostringstream svg;
    const int count = node.attribute("count").as_int(1);
    for (int i = 0; i < count; i++) {
        Spread spread(i, number);
        const float start = Value(attribute("start", "0"), 0, spread),
                    lasts = Value(attribute("lasts", "1"), 0, spread);
        float u = (time - start) / lasts;
        if (loop) u = (time - start - std::floor(time - start)) / lasts;
        const float eased = 1 - (1 - u) * (1 - u); // things burst out and slow down
        const float x = Value(attribute("x", "0"), eased, spread), y = Value(attribute("y", "0"), eased, spread);
        const float angle = Value(attribute("angle", "0"), u, spread) * Pi / 180;
        const float far = Value(attribute("far", "0"), eased, spread),
                    turn = Value(attribute("turn", "0"), eased, spread);
        const float scale = Value(attribute("scale", "1"), eased, spread),
                    fade = Value(attribute("fade", "1"), u, spread);
        if (u < 0 || u > 1 || fade <= 0.01f || scale <= 0.01f) continue;
        svg << "<g opacity=\"" << std::min(fade, 1.0f) << "\" transform=\"translate(" << x + far * std::cos(angle)
            << " " << y + far * std::sin(angle) << ") rotate(" << turn << ") scale(" << scale << ")\">"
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
        Particle particle{node.attribute("name").value(),
                          node.attribute("interval").as_float(0.08f),
                          node.attribute("life").as_float(-1),
                          node.attribute("loop").as_bool(),
                          {}};
        const int frames = node.attribute("frames").as_int(1);
        const bool once = !particle.Loop && !node.attribute("life");
        if (once) particle.Life = particle.Interval * static_cast<float>(frames);
        for (int frame = 0; frame < frames; frame++) {
            const float time = (static_cast<float>(frame) + (particle.Loop ? 0 : 0.5f)) / static_cast<float>(frames);
            std::string& drawing = particle.Frames.emplace_back();
            int number = 0;
            try {
                for (const pugi::xml_node emit : node.children("emit"))
                    drawing += Emit(emit, shapes, time, particle.Loop, number++);
            } catch (const std::exception& error) {
                throw std::runtime_error(file.string() + ": " + particle.Name + ": " + error.what());
            }
        }
        particles.push_back(std::move(particle));
    }
    return particles;
}

} // namespace Workshop
