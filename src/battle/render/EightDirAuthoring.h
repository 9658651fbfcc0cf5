#pragma once

#include "battle/render/EightDir.h"
#include "engine/ecs/Conversion.h"

namespace Dusktide {

// Lets a vehicle of a scene turn: the guids of its pictures among the cars. What looks right is mirrored.
class EightDirAuthoring final : public Engine::Component, public Engine::ConvertsToEntity {
public:
    std::string UpGuid, DownGuid, LeftGuid, LeftDownGuid, RightUpGuid;

    void Convert(Entity entity, Engine::World& world, const Engine::Conversion& conversion) override;
};
REFLECT_DERIVED(EightDirAuthoring, Component, UpGuid, DownGuid, LeftGuid, LeftDownGuid, RightUpGuid)

} // namespace Dusktide
