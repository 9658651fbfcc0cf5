/*
 * Runs the countdown of each ChangeUv and lowers the picture's opacity with it. When the time is
 * up, the picture for the requested state is shown at full opacity and the ChangeUv is taken off.
 */
#include "battle/render/SceneUvSystem.h"

#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"

#include <stdexcept>

namespace Dusktide {

int SceneUvSystem::GetSpriteId(const SceneUvGroup& group, SceneUvType type) {
    switch (type) {
    case SceneUvType::Prefect:
        return group.PrefectStateId;
    case SceneUvType::Unstable:
        return group.UnstableStateId;
    case SceneUvType::Critical:
        return group.CriticalStateId;
    }
    throw std::out_of_range("sceneUvType");
}

void SceneUvSystem::OnUpdate() {
    const float dt = TimeSystem::DeltaTime();
    ForEach([=](Entity entity, SpriteUv& sprite, ChangeUv& change, SpriteColor& color, const SceneUvGroup& group) {
        change.CostTime -= dt;
        // With 1 second left this gives 1, with half a second 0.7, and it nears 0.4 at the end.
        color.Value.W = change.CostTime * 0.6f + 0.4f;
        if (change.CostTime > 0) return;
        const auto& pictures = ReadOnlySpriteData::StaticUnitSpriteUvScaleHashMap;
        const auto id = static_cast<size_t>(GetSpriteId(group, change.SceneUvType));
        // A negative number becomes huge as size_t, so it fails here too and the old picture
        // stays.
        if (id < pictures.size()) sprite = pictures[id];
        color.Value.W = 1;
        Commands().Remove<ChangeUv>(entity);
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::SceneUvSystem)
