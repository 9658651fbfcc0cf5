/*
 * Counts the causes of each kind of sound in a frame and starts at most one sound of a kind from
 * them. Each started sound takes a Slot, which is freed only after the sound has ended and a
 * random rest has passed; the number of slots limits how dense a kind can get. Sounds of particle
 * effects go through the same Hear with a Kind made on the spot. The marks of AudioData are
 * destroyed last, after they have been counted.
 */
#include "battle/effects/EntityAudioSystem.h"

#include "battle/combat/Dead.h"
#include "battle/effects/AudioData.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/core/Time.h"
#include "engine/ecs/Step.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"

#include <algorithm>

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

template <class... T> int Count(World& world) { return world.Count(With<T...>); }
int CountLivingZombies(World& world) { return world.Count(With<ZombieData>, Without<Dead>); }

using enum AudioEnum;
constexpr int NoLimit = 999999;
// After the counter and the two sounds come sounds per cause, most playing, most taken, least
// interval and the two rests. Three bites allow min(3 * 2, 10) = 6 slots, yet only 3 may play
// together.
constexpr EntityAudioSystem::Kind Kinds[EntityAudioSystem::KindCount] = {
    {Count<OnBreakDoor>, Sound_BreakDoor1, Sound_BreakDoor2, 10, 2, 5, 0.01f},
    {Count<AudioData, BulletHitBody>, Sound_BulletHitBody1, Sound_BulletHitBody9, 10, NoLimit, 30, 0.01f},
    {Count<AudioData, FallDown>, Sound_FallDown1, Sound_FallDown3, 1, 2, 10, 0.1f, 4, 10},
    {CountLivingZombies, Sound_Moans_1, Sound_Moans_2, 1, 2, 10, 0.1f, 4, 10},
    {Count<AudioData, HumanGunShot>, Sound_GunShot, Sound_GunShot, 10, NoLimit, 30, 0.01f},
    {Count<AudioData, HumanPunch>, Sound_Punch1, Sound_Punch4, 2, 3, 15, 0.01f},
    {Count<AudioData, ZombieBit>, Sound_Chomp_1, Sound_Chomp_2, 2, 3, 10, 0.01f},
};

} // namespace

int EntityAudioSystem::State::Playing() const {
    // Sounds that are still loading count as playing, because their slots aren't over.
    return static_cast<int>(std::ranges::count(Slots, false, &Slot::IsOver));
}

void EntityAudioSystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    for (size_t i = 0; i < KindCount; ++i) Hear(Kinds[i], m_States[i], Kinds[i].CountCauses(World()), dt);
    HearEffects(dt);
    ForEach(With<AudioData>, [](Entity heard) { DestroyCommands().Destroy(heard); });
}

void EntityAudioSystem::Hear(const Kind& kind, State& state, int causes, float dt) {
    FreeSlots(kind, state);
    // While battle time stands still nothing starts, but slots have been freed above, as rests run
    // on the world's time.
    if (dt == 0) return;
    state.UntilNext -= dt;
    const int allowed = std::min(causes * kind.SoundsPerCause, kind.MostTaken);
    const bool isFree = state.Playing() < kind.MostPlaying && std::ssize(state.Slots) < allowed;
    if (causes > 0 && isFree && state.UntilNext < 0 && state.Frame != Time::Frame()) Start(kind, state);
}

void EntityAudioSystem::HearEffects(float dt) {
    std::map<AudioEnum, int> begun;
    World().ForEachInOrder([&](const EcsParticleSystem::SpriteSheetParticleData& effect) {
        // Holds only in the step in which the effect's time equals this frame's dt, so a lasting
        // effect doesn't ask again and again.
        if (effect.Sound != None && effect.CurrentTime == dt) ++begun[effect.Sound];
    });
    // States stay in the map for good. Callbacks from Start keep references to them, which a
    // std::map leaves valid when others are added.
    for (const auto& [sound, count] : begun) m_Effects.try_emplace(sound);
    for (auto& [sound, state] : m_Effects) {
        const Kind kind{nullptr, sound, sound, 3, 3, 3, 0.12f};
        // Sounds without a new effect are heard too, with 0 causes, so that their slots are freed.
        Hear(kind, state, begun[sound], dt);
    }
}

void EntityAudioSystem::Start(const Kind& kind, State& state) {
    auto* audio = Game::Audio;
    if (!audio) return;
    const int number = ++m_Started;
    // Taken before PlaySound, so that the callback finds its slot even if it is called at once.
    state.Slots.push_back({number});
    state.UntilNext = kind.LeastInterval;
    state.Frame = Time::Frame();
    const auto sound =
        static_cast<AudioEnum>(Generator().Int(static_cast<int>(kind.First), static_cast<int>(kind.Last) + 1));
    audio->PlaySound(SoundModuleType::Sound, sound, 0, this, [&state, number](SoundAgentHelper& agent) {
        // Looked up by number, because slots move in the vector when others are added or erased.
        const auto slot = std::ranges::find(state.Slots, number, &Slot::Number);
        if (slot == state.Slots.end()) return;
        slot->Agent = &agent;
        slot->HasBegun = true;
    });
}

// A sound that couldn't be loaded has begun too, and is over at once.
void EntityAudioSystem::FreeSlots(const Kind& kind, State& state) {
    for (Slot& slot : state.Slots) {
        if (slot.IsOver) {
            slot.Rest -= World().DeltaTime();
        } else if (slot.HasBegun && !(slot.Agent && slot.Agent->IsPlaying())) {
            slot.IsOver = true;
            slot.Rest = Generator().Float(kind.ShortestRest, kind.LongestRest);
        }
    }
    std::erase_if(state.Slots, [](const Slot& slot) { return slot.IsOver && slot.Rest <= 0; });
}

} // namespace Dusktide

SYSTEM(Dusktide::EntityAudioSystem)
