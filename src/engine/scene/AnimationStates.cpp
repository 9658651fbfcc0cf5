/*
 * Parses animation markup into states, each with its tracks and events. Read walks the State
 * elements, ReadTracks makes one track of each attribute, and ReadKey splits the single words into
 * time, value and ease. Errors are thrown as exceptions, and those from tracks get the name of
 * their state on the way out. The loader at the end uses the same path for .anim files.
 */
#include "engine/scene/AnimationStates.h"

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"

#include <algorithm>
#include <fast_float/fast_float.h>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace Engine {
namespace {

// "0.3:1.2:OutBack"
AnimationStates::Key ReadKey(const std::string& word) {
    // For "0.3:1.2:OutBack" Time becomes 0.3 and Value first "1.2:OutBack"; the last colon then
    // splits off the ease and leaves "1.2". With "0.3:1.2" no colon remains and the ease stays
    // Linear. A value that contains a colon itself therefore needs an ease after it.
    AnimationStates::Key key;
    const char* end = word.data() + word.size();
    const auto [rest, error] = fast_float::from_chars(word.data(), end, key.Time);
    if (error != std::errc() || rest == end || *rest != ':') throw std::runtime_error("\"" + word + "\" is no key");
    key.Value = std::string(rest + 1, end);
    const size_t colon = key.Value.rfind(':');
    if (colon == std::string::npos) return key;
    const auto ease = ParseEnum<Ease>(key.Value.substr(colon + 1));
    if (!ease) throw std::runtime_error("\"" + key.Value.substr(colon + 1) + "\" is no ease");
    key.Ease = *ease;
    key.Value.resize(colon);
    return key;
}

void ReadTracks(pugi::xml_node element, AnimationStates::State& state) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        if (std::string_view(attribute.name()) == "object") continue;
        AnimationStates::Track track{element.attribute("object").value(), attribute.name(), {}};
        std::istringstream words(attribute.value());
        // Words are split at white space, so a key's value can't contain any.
        for (std::string word; words >> word;) track.Keys.push_back(ReadKey(word));
        // Whoever plays a track may rely on it having at least one key.
        if (track.Keys.empty()) throw std::runtime_error("\"" + track.Field + "\" has no keys");
        // Stable, so keys with the same time keep the order in which they were written.
        std::ranges::stable_sort(track.Keys, {}, &AnimationStates::Key::Time);
        state.Tracks.push_back(std::move(track));
    }
}

} // namespace

// The first state of that name. The pointer leads into All and is invalid once that vector
// reallocates.
const AnimationStates::State* AnimationStates::Find(std::string_view name) const {
    const auto found = std::ranges::find(All, name, &State::Name);
    return found == All.end() ? nullptr : &*found;
}

AnimationStates AnimationStates::Read(std::string_view markup) {
    pugi::xml_document document;
    const auto result = document.load_buffer(markup.data(), markup.size());
    if (!result) throw std::runtime_error(result.description());
    AnimationStates states;
    for (const pugi::xml_node element : document.document_element().children("State")) {
        State& state = states.All.emplace_back();
        state.Name = element.attribute("name").value();
        state.Next = element.attribute("next").value();
        state.Seconds = element.attribute("seconds").as_float();
        state.Loop = element.attribute("loop").as_bool();
        // Adds the state to the message, as in: state "Open": "scale" has no keys.
        try {
            for (const pugi::xml_node track : element.children("Track")) ReadTracks(track, state);
        } catch (const std::exception& wrong) {
            throw std::runtime_error("state \"" + state.Name + "\": " + wrong.what());
        }
        // Unlike keys, events stay in document order and are not sorted by time.
        for (const pugi::xml_node event : element.children("Event"))
            state.Events.push_back(
                {event.attribute("at").as_float(), event.attribute("call").value(), event.attribute("with").value()});
    }
    return states;
}

static const AssetLoader s_Loader(".anim", [](const std::filesystem::path& file) {
    return Asset::Of(std::make_shared<const AnimationStates>(AnimationStates::Read(Files::Read(file).value_or(""))));
});

} // namespace Engine
