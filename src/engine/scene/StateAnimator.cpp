/*
 * Plays named animation states by writing the values of their keys into fields of scene objects.
 * Play looks up the state and makes a Channel for each track whose field is found and whose keys
 * fit; OnUpdate moves the time on, raises the events it has passed and lets Pose set the channels.
 * Event listeners, Finished listeners and switched objects can call Play in the middle of this. So
 * m_Plays counts the calls, and code that has just run one of them compares the count with its own
 * copy before it goes on.
 */
#include "engine/scene/StateAnimator.h"

#include "engine/assets/Asset.h"
#include "engine/assets/ValueMarkup.h"
#include "engine/core/Time.h"

#include <algorithm>
#include <array>

namespace Engine {
namespace {

struct Place {
    Ref<Tracked> Holder;
    void* Value = nullptr;
    const Type* Of = nullptr; // none: the object's active flag
    bool IsRotation = false;
    size_t First = 0, Numbers = 0; // 0: nothing that could glide

    template <class T> static Place At(Tracked& holder, T& value) { return {&holder, &value, &TypeOf<T>()}; }
};

// "color" is the field Color.
Place FindField(Object& object, std::string name) {
    name[0] = static_cast<char>(std::toupper(name[0]));
    for (Component* component : object.Components()) {
        const Type* type = FindType(typeid(*component));
        const Field* field = type ? type->FindField(name) : nullptr;
        // The offset counts from the start of the most derived object, which is what dynamic_cast
        // to void* gives. The first component with such a field is taken.
        if (field)
            return {component, static_cast<char*>(dynamic_cast<void*>(component)) + field->Offset, &field->Type()};
    }
    return {};
}

Place FindPlace(Object& object, const std::string& field) {
    // A letter after a dot picks one number: "position.y" becomes the name "position" with First 1
    // and Numbers 1. A letter the field has no number for gives an empty Place, which Play
    // reports.
    const size_t dot = field.size() > 2 && field[field.size() - 2] == '.' ? field.size() - 2 : field.size();
    const std::string name = field.substr(0, dot);
    Place place;
    if (name == "position")
        place = Place::At(object, object.LocalPosition);
    else if (name == "scale")
        place = Place::At(object, object.LocalScale);
    else if (name == "rotation")
        place = Place::At(object, object.LocalRotation);
    else if (name == "active")
        return {&object};
    else
        place = FindField(object, name);
    if (!place.Value) return place;

    place.IsRotation = name == "rotation";
    if (place.Of->Kind == Kind::Float) place.Numbers = 1;
    if (place.Of->Kind == Kind::Vector) place.Numbers = place.Of->Count;
    if (dot == field.size()) return place;
    place.First = std::string_view("xyzw").find(field.back());
    if (place.First >= place.Numbers) return {};
    place.Numbers = 1;
    return place;
}

bool Change(const Place& place, const std::string& text) {
    if (!place.Of) {
        static_cast<Object*>(place.Holder.Get())->SetActive(text != "false");
        return true;
    }
    if (place.Of->Kind == Kind::Asset) return AssetStore::Assign(*place.Of, place.Value, text);
    return ReadMarkup(*place.Of, place.Value, text);
}

} // namespace

struct StateAnimator::Channel {
    const AnimationStates::Track& Track;
    Place Target;
    std::vector<std::array<float, 4>> Numbers{}; // of the keys, where they glide
    size_t Width = 0;
    const AnimationStates::Key* Last = nullptr;

    // False when a key doesn't fit the field.
    bool Prepare() {
        if (Target.Numbers == 0) return true;
        for (const AnimationStates::Key& key : Track.Keys) {
            const std::vector<float> read = ParseNumbers(key.Value);
            if (read.empty() || read.size() > std::min<size_t>(Target.Numbers, 4)) return false;
            auto& numbers = Numbers.emplace_back();
            std::ranges::copy(read, numbers.begin());
            Width = read.size();
            // One number scales evenly: "2" becomes 2, 2, 2.
            if (Track.Field == "scale" && Width == 1) numbers = {read[0], read[0], read[0]}, Width = 3;
        }
        return true;
    }

    void Set(float time) {
        if (!Target.Holder) return;
        const auto& keys = Track.Keys;
        // Finds the first key later than time, so the keys must be sorted. With keys at 0, 1 and
        // 2, time 1 finds the last one and from is 1. Before the first key, that key's value
        // already holds.
        const auto next = std::ranges::upper_bound(keys, time, {}, &AnimationStates::Key::Time);
        const size_t from = next == keys.begin() ? 0 : static_cast<size_t>(next - keys.begin()) - 1;
        if (Target.Numbers == 0) {
            // Written only when another key takes over, so an object isn't switched again every
            // frame.
            if (std::exchange(Last, &keys[from]) != &keys[from]) Change(Target, keys[from].Value);
            return;
        }
        std::array<float, 4> numbers = Numbers[from];
        if (next != keys.begin() && next != keys.end()) {
            // The later key's Ease shapes the way to it. The divisor can't be zero even when keys
            // share a time, since next is later than time and keys[from] is not.
            const float way = EaseValue(next->Ease, (time - keys[from].Time) / (next->Time - keys[from].Time));
            for (size_t i = 0; i < Width; ++i) numbers[i] = Lerp(numbers[i], Numbers[from + 1][i], way);
        }
        // Degrees are blended, not quaternions, so going from 0 to 360 makes a full turn. A single
        // number turns about z.
        if (Target.IsRotation) {
            const Float3 degrees = Width == 1 ? Float3{0, 0, numbers[0]} : Float3{numbers[0], numbers[1], numbers[2]};
            *static_cast<Quaternion*>(Target.Value) = Quaternion::Euler(degrees * (Pi / 180));
            return;
        }
        std::copy_n(numbers.begin(), Width, static_cast<float*>(Target.Value) + Target.First);
    }
};

void StateAnimator::Play(const std::string& state, float at) {
    const int play = ++m_Plays;
    Finish();
    if (play != m_Plays) return; // whoever heard of the end has played something else
    const AnimationStates::State* found = States ? States->Find(state) : nullptr;
    if (!found) EngineLog::Warning(Owner().Path() + " has no animation \"" + state + "\".");
    // Playing the same state again keeps the channels; another States rebuilds them, because they
    // refer to its tracks.
    if (found != m_State || m_Held != States) {
        m_Channels.clear();
        for (size_t i = 0; found && i < found->Tracks.size(); ++i) {
            const AnimationStates::Track& track = found->Tracks[i];
            Object* object = track.Object.empty() ? &Owner() : Owner().Find(track.Object);
            auto channel = std::make_shared<Channel>(track, object ? FindPlace(*object, track.Field) : Place());
            if (channel->Target.Holder && channel->Prepare())
                m_Channels.push_back(std::move(channel));
            else
                EngineLog::Warning(Owner().Path() + ": the animation \"" + state + "\" can't move \"" + track.Field +
                                   "\" of \"" + track.Object + "\".");
        }
    }
    m_Held = States;
    m_State = found;
    m_Name = state;
    // The start is given as a share of the length: 0.5 of 2 seconds is 1, and events up to that
    // time are skipped. From the beginning, m_Told is -1, because RaiseEvents leaves out its lower
    // bound and would miss an event at 0.
    m_Time = found ? at * found->Seconds : 0;
    m_Told = m_Time > 0 ? m_Time : -1;
    // Set even when no state was found, so that OnUpdate still raises Finished for it.
    m_Running = true;
    Pose();
}

void StateAnimator::Finish() {
    if (!std::exchange(m_Running, false)) return;
    // Copied, because a listener may call Play, which overwrites m_Name.
    const std::string name = m_Name;
    Finished.Raise(name);
}

void StateAnimator::Pose() {
    const auto channels = m_Channels; // switching an object may play something else
    for (const auto& channel : channels) channel->Set(m_Time);
}

void StateAnimator::RaiseEvents(float from, float to) {
    const auto held = m_Held;
    const AnimationStates::State& state = *m_State;
    const int play = m_Plays;
    for (const AnimationStates::Event& event : state.Events) {
        if (event.Time <= from || event.Time > to) continue;
        for (Component* component : Owner().Components())
            if (auto* listener = dynamic_cast<AnimationListener*>(component))
                Guard(event.Call, [&] { listener->OnAnimationEvent(event.Call, event.With); });
        if (play != m_Plays) return;
    }
}

void StateAnimator::OnEnable() {
    if (!m_Running && !DefaultState.empty()) Play(DefaultState);
}

void StateAnimator::OnDisable() { Finish(); }

void StateAnimator::OnUpdate() {
    if (!m_Running || Speed <= 0) return;
    if (!m_State) return Finish(); // it was asked for, but there is no such state
    m_Time += (RealTime ? Time::RealDelta() : Time::Delta()) * Speed;
    const int play = m_Plays;
    const bool ends = m_Time >= m_State->Seconds;
    const float told = std::exchange(m_Told, m_Time);
    RaiseEvents(told, ends ? m_State->Seconds : m_Time);
    if (play != m_Plays) return;

    // With a length of 2, a time of 2.3 has raised the events up to 2 above; it now wraps to 0.3
    // and raises those from 0 to 0.3. A length of 0 is kept out, as fmod has no result for it.
    if (ends && m_State->Loop && m_State->Seconds > 0) {
        m_Time = std::fmod(m_Time, m_State->Seconds);
        RaiseEvents(-1, m_Told = m_Time);
        if (play == m_Plays) Pose();
        return;
    }
    m_Time = std::min(m_Time, m_State->Seconds);
    Pose();
    if (!ends || play != m_Plays) return;
    // Taken before Finish, since a listener may change m_State through Play; what it plays then
    // wins over Next.
    const std::string next = m_State->Next;
    Finish();
    if (play == m_Plays && !next.empty()) Play(next);
}

} // namespace Engine
