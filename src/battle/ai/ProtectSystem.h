#pragma once

#include "battle/ai/ProtectEvaluate.h"
#include "engine/ecs/MultiMap.h"
#include "engine/ecs/System.h"

namespace Dusktide {

struct ProtectQuadrantData {
    Engine::Entity Entity;
    Float3 Pos;
    int TeamId;
    float ProtectWeight, ProtectDistance;
};

// Lists the targets that still want protectors.
class ProtectTargetQuadrantSystem final : public System {
public:
    static inline MultiMap<int, ProtectQuadrantData> NeedProtectEntityHashMap; // by coarse cells

private:
    void OnUpdate() override;
    void OnDestroy() override { NeedProtectEntityHashMap.Clear(); }
};

} // namespace Dusktide
