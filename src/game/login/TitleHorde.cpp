/*
 * Fills the title view with walking sprites that have no battle behind them. After a frame's wait
 * a routine gathers the looks of the walking units and creates Count entities at random places on
 * the strip between Near and Far. OnUpdate then moves them all left and brings those that leave
 * the view in again on the right, so the crowd keeps its size. The entities belong to the shared
 * World rather than to this component, so their handles are kept to destroy them with it.
 */
#include "game/login/TitleHorde.h"

#include "battle/render/CameraControl.h"
#include "battle/render/SpriteSheetAnimationSystem.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Transform.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <algorithm>

namespace Dusktide {
namespace {

struct TitleWalker {
    float Speed;
};

// The looks of all that walk: a nest on its way through the town would be odd. Ordinary zombies make the crowd.
std::vector<const SpriteSheetAnimator*> AllWalkers() {
    std::vector<const SpriteSheetAnimator*> all;
    constexpr float slowest = 0.5f;
    const auto* sprites = ConfigComponent::Get<SpriteSheetDatabase>();
    for (const UnitSkinDataConfig& unit : ConfigComponent::Get<UnitSkinDatabase>()->ZombieUnitSkinDataConfigs) {
        const UnitDataConfig* data = ConfigComponent::Get<UnitDatabase>()->FindUnit(unit.UnitId);
        // Units without data are skipped here too, as there is no speed to judge them by.
        if (!data || data->Speed < slowest) continue;
        // The draw in Appear is uniform, so repeats act as weights: one ordinary look beside ten
        // others makes 15 entries, and a third of the crowd is ordinary.
        const size_t share = unit.UnitId == Constant::DefaultZombieUnitId ? 5 : 1;
        for (const std::string& look : unit.UnitSkinSpriteConfigs.at(0).SpriteSheetAnimator)
            if (const SpriteSheetAnimator* animator = sprites->FindAnimator(look))
                all.insert(all.end(), share, animator);
    }
    return all;
}

// Placing and wrapping share this edge, so walkers start spread over just the span they later
// circle in.
float EdgeOfView() { return CameraControl::CameraRectWidth + 1.5f; }

// distance: 0 in front, 1 at the horizon.
Entity AddWalker(World& world, const SpriteSheetAnimator& look, Float2 at, float distance, Random& random) {
    // The animation gets the plain speed and the movement speed times size, so steps fit the
    // ground covered: at 0.6 and size 0.5 a walker moves 0.3 a second.
    const float speed = random.Float(0.45f, 0.8f), size = Lerp(1.15f, 0.5f, distance);
    const Color moonlight = Lerp(Color{0.95f, 0.95f, 1, 1}, Color{0.5f, 0.54f, 0.72f, 1}, distance);
    const Entity walker =
        world.Create(Translation{{at.X, at.Y, at.Y * Constant::YRatio}}, Scale{{size, size, 1}}, LocalToWorld{},
                     SpriteUv{}, SpriteColor{moonlight}, SpriteMatrix{}, TitleWalker{speed * size});
    SpriteSheetAnimationSystem::AddSpriteSheetAnimatorComponent(world, walker, &look);
    SpriteSheetAnimationSystem::PlayAnimRequests.TryAdd(walker, {static_cast<int>(UnitAnimType::Move), speed});
    return walker;
}

} // namespace

// The battle's pictures take a moment to load; the town can be seen meanwhile.
void TitleHorde::OnStart() { Start(Appear()); }

Routine TitleHorde::Appear() {
    co_await EndOfFrame();
    const auto looks = AllWalkers();
    if (looks.empty()) co_return;
    CameraControl::RefreshCameraRect();
    Random& random = Random::Shared();
    for (int i = 0; i < Count; ++i) {
        const auto& look = *looks[static_cast<size_t>(random.Int(0, static_cast<int>(looks.size())))];
        const float distance = random.Float();
        const Float2 at{random.Float(-EdgeOfView(), EdgeOfView()), Lerp(Near, Far, distance)};
        m_Walkers.push_back(AddWalker(World::Current(), look, at, distance, random));
    }
}

void TitleHorde::OnUpdate() {
    const float dt = TimeSystem::DeltaTime(), edge = EdgeOfView();
    World::Current().ForEach([=](Translation& at, const TitleWalker& walker) {
        at.Value.X -= walker.Speed * dt;
        // Adding the whole width keeps the overshoot, and with it the spacing: with an edge of 10,
        // -10.2 becomes 9.8.
        if (at.Value.X < -edge) at.Value.X += 2 * edge;
    });
}

void TitleHorde::OnDestroy() { World::Current().Destroy(m_Walkers); }

} // namespace Dusktide
