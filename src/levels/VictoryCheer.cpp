/*
 * After a victory this clears the speech bubbles, swells the sound and makes the living zombies
 * hop on the spot, or turns the camera to a fallen boss before the caller goes on. The horde is
 * gathered once, with the place where each zombie stands, and a routine then moves them each frame
 * from that list. Zombies that appear later don't join in.
 */
#include "levels/VictoryCheer.h"

#include "battle/bosses/Boss.h"
#include "battle/combat/Dead.h"
#include "battle/effects/BubbleSystem.h"
#include "battle/effects/LoudnessSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/LevelAttempt.h"
#include "engine/core/Time.h"
#include "engine/ecs/Transform.h"
#include "framework/utility/Coroutine.h"
#include "levels/touch/SpawnQuad.h"

#include <algorithm>
#include <cmath>

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

struct Cheering {
    Entity Zombie;
    Float3 Ground;
    float Phase; // seconds
};

std::vector<Cheering> Horde() {
    std::vector<Cheering> horde;
    for (const Entity zombie : World::Current().Entities(With<UnitData, ZombieData>, Without<Dead>)) {
        auto* unit = World::Current().Edit<UnitData>(zombie);
        unit->UnitAnimType = UnitAnimType::Idle;
        unit->NeedPlayAnim = true;
        if (auto* hp = World::Current().Edit<HPData>(zombie)) hp->Hp.Reset(); // no bars over this picture
        // Seven different delays, from 0 to 2.22 seconds, keep the horde from hopping in step. The
        // eighth zombie starts together with the first.
        const float phase = 0.37f * static_cast<float>(horde.size() % 7);
        horde.push_back({zombie, World::Current().Get<Translation>(zombie).Value, phase});
    }
    return horde;
}

Routine Hop(Ref<LevelAttempt> attempt, std::vector<Cheering> horde) {
    constexpr float height = 0.45f, hopsPerSecond = 2;
    // The reference is empty once the attempt is gone, and that ends the loop.
    for (float time = 0; attempt; time += Time::Delta()) {
        for (const Cheering& one : horde) {
            auto* at = World::Current().Edit<Translation>(one.Zombie);
            // A zombie that has been destroyed since the list was made has no position any more.
            if (!at) continue;
            // Until its phase has passed, a zombie stays on the ground. Then each half turn of the
            // sine is one hop: 0.25 seconds later way is half of Pi and the zombie is at the top,
            // 0.45 above its ground, and after 0.5 seconds it has landed.
            const float way = std::max(time - one.Phase, 0.0f) * hopsPerSecond * Pi;
            at->Value.Y = one.Ground.Y + height * std::abs(std::sin(way));
        }
        co_await NextFrame();
    }
}

void Later(float seconds, std::function<void()> then) { // in this attempt
    Utility::Coroutine::Run(
        Utility::Coroutine::DelaySecondMethod(seconds, Bind(&LevelAttempt::Current(), std::move(then))));
}

} // namespace

void CheerVictory() {
    World& world = World::Current();
    for (const Entity word : world.Entities(WithAny<BubbleData, EmojiData>)) world.Destroy(word); // the dead are silent
    LoudnessSystem::Swell();
    Utility::Coroutine::Run(Hop(&LevelAttempt::Current(), Horde()));
}

void WatchBossFall(std::function<void()> then) {
    const std::vector<Entity> fallen = World::Current().Entities(With<Hero, Dead, Translation>);
    // With no boss to watch, the caller's next step runs at once, within this call.
    if (fallen.empty()) return then();
    SpawnQuad::Instance().MoveTargetTo(World::Current().Get<Translation>(fallen[0]).Value, 0.25f);
    SpawnQuad::Instance().MoveVirtualCameraOrthographicSizeTo(9, 1.5f);
    Later(2.2f, std::move(then));
}

} // namespace Dusktide
