#pragma once

#include "engine/ecs/System.h"
#include "tables/sprites/SpriteData.h"

namespace Dusktide {

enum class SceneUvType { Prefect, Unstable, Critical };
ENUM_NAMES(SceneUvType, Prefect, Unstable, Critical)

// The pictures of something that falls to pieces: numbers as in ReadOnlySpriteData::StaticUnitGuidDic.
struct SceneUvGroup {
    int PrefectStateId, UnstableStateId, CriticalStateId;
};

// On such a thing while it changes: it fades, then shows the next picture.
struct ChangeUv {
    using Rare = void; // so that things keep their order
    Dusktide::SceneUvType SceneUvType;
    float CostTime; // seconds until then
};

class SceneUvSystem final : public System {
public:
    static int GetSpriteId(const SceneUvGroup& group, SceneUvType type); // throws for any other type

private:
    void OnUpdate() override;
};

} // namespace Dusktide
