/*
 * Building blocks that the systems of single bosses call for warnings, victims, damage over time
 * and the turn of a fight. They keep nothing between calls: what has to last goes onto the boss or
 * his victim as a component, or is handed in by the caller, like BossTurn.
 */
#include "battle/bosses/Boss.h"

#include "battle/buffs/Buffs.h"
#include "battle/effects/LoudnessSystem.h"
#include "battle/effects/SpriteSheetParticleSystem.h"
#include "battle/map/QuadrantSystem.h"
#include "battle/render/CameraControl.h"
#include "battle/units/UnitLogic.h"
#include "battle/world/LevelAttempt.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/levels/LevelDataConfig.h"
#include "tables/units/UnitType.h"

namespace Dusktide {

bool AreBossesTalking() {
    const LevelAttempt& attempt = LevelAttempt::Current();
    // Without a level there is no talk to wait for, so bosses may begin at once.
    return attempt.Level && !attempt.IsLevelStart;
}

void Announce(Entity boss, const char* intent, float radius, float seconds) {
    Commands().Add(boss, BossIntent{intent});
    MarkDanger(boss, {}, radius, seconds, boss);
}

// The owner is still the boss; only the last argument, whom the circle follows, differs from
// Announce.
void MarkVictim(Entity victim, Entity boss, float seconds) { MarkDanger(boss, {}, 0.6f, seconds, victim); }

bool Turns(BossTurn& turn, const HPData& hp) {
    // With an HpShare of 0.5 and 1000 original life, the first call at 500 or less returns true
    // and later ones false, even after healing.
    if (turn.HasBegun || hp.Hp.CurrentValue > hp.Hp.OriginalValue * turn.HpShare) return false;
    return turn.HasBegun = true;
}

const QuadrantData* FindZombie(Float3 at, float reach) {
    const QuadrantData* found = nullptr;
    QuadrantSystem::VisitNear(at, reach, [&](const QuadrantData& near) {
        if (near.TeamId == Constant::PlayerZombieTeamId) found = &near;
        return !found;
    });
    return found;
}

void Stun(Entity victim, Entity by, float seconds) {
    // Added before the bones are looked for: a victim without them is stunned all the same, just
    // without stars.
    Commands().Add(victim, Dizziness{seconds, by});
    const BoneData* bones = TryGet<BoneData>(victim);
    if (!bones) return;
    SpriteSheetParticleSystem::CreateParticle({.Id = SpriteSheetParticleValue::Stunned,
                                               .Position = bones->HeadPos + Float3{0, -0.3f, -0.02f},
                                               .Parent = victim,
                                               .UseCustomLifeTime = true,
                                               .LifeTime = seconds});
}

float SecondsOfBlow(float time, float dt, float between) {
    constexpr float offBeat = 0.29f; // no usual frame ends just there, where rounding would add or lose a blow
    const auto blows = [between](float until) { return std::floor(until / between + offBeat); };
    // Counts the beats passed within this frame. With 0.25 between blows, going from 0.1 to 0.2
    // lifts the floor from 0 to 1 and returns 0.25; going on to 0.3 returns 0. A long frame from 0
    // to 0.6 holds two blows and returns 0.5.
    return (blows(time) - blows(time - dt)) * between;
}

void BossRoarsEvent::Action() const {
    using namespace KorvaneFramework::Runtime;
    if (CameraControl::HasInstance()) CameraControl::Instance().ShakeCamera(Turns ? 4 : 2, Turns ? 1.2f : 0.6f);
    auto* audio = Game::Audio;
    if (!audio) return;
    audio->PlayUISound(AudioEnum::Sound_BossTurns); // a crowd turns down whatever sounds among its blows
    // The roar at the beginning ends here; only a turn changes the loudness and the music.
    if (!Turns) return;
    LoudnessSystem::Swell();
    const LevelDataConfig* level = LevelAttempt::Current().Level;
    if (!(level && level->IsSilent)) audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BossAngry, 0.3f);
}

} // namespace Dusktide
