#pragma once

#include "engine/core/Ref.h"
#include "engine/ecs/System.h"
#include "framework/audio/SoundAgentHelper.h"

#include <array>
#include <map>

namespace Dusktide {

using namespace Engine;
using KorvaneFramework::Runtime::AudioEnum;
using KorvaneFramework::Runtime::SoundAgentHelper;

// Turns what hundreds of units do into a few sounds: the more causes of a kind there are, the more of its sounds may be
// heard, up to a limit. Effects sound as the table of particles says.
class EntityAudioSystem final : public System, public Tracked {
public:
    struct Kind {
        int (*CountCauses)(Engine::World& world);
        AudioEnum First, Last; // one of these, by chance
        int SoundsPerCause, MostPlaying, MostTaken;
        float LeastInterval;                        // seconds between two starts
        float ShortestRest = 0, LongestRest = 0.1f; // seconds after a sound before another takes its place
    };
    static constexpr int KindCount = 7;

    int Playing(int kind) const { return m_States[static_cast<size_t>(kind)].Playing(); }
    int Taken(int kind) const { return static_cast<int>(m_States[static_cast<size_t>(kind)].Slots.size()); }

private:
    struct Slot { // taken by one sound, until it has played and rested
        int Number;
        Ref<SoundAgentHelper> Agent;
        bool HasBegun = false, IsOver = false;
        float Rest = 0;
    };
    struct State {
        std::vector<Slot> Slots;
        float UntilNext = 0;
        int64_t Frame = -1; // of the last start: two at once would only be louder
        int Playing() const;
    };

    void OnUpdate() override;
    void Hear(const Kind& kind, State& state, int causes, float dt);
    void HearEffects(float dt);
    void FreeSlots(const Kind& kind, State& state);
    void Start(const Kind& kind, State& state);

    std::array<State, KindCount> m_States;
    std::map<AudioEnum, State> m_Effects;
    int m_Started = 0;
};

} // namespace Dusktide
