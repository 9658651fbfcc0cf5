#pragma once

#include "battle/map/MapData.h"
#include "engine/scene/Component.h"

namespace Dusktide {

// The battlefield of a level scene. Its cells count from the moment the scene is there.
class Map final : public Component {
public:
    Rect Size; // the part of the world that is played on
    std::shared_ptr<const Dusktide::MapData> MapData;
    Float3 CameraStartPos;
    std::vector<Ref<Object>> PoliceCarPoint; // where the alarmed police arrive

protected:
    void OnCreate() override;
};
REFLECT_DERIVED(Map, Component, Size, MapData, CameraStartPos, PoliceCarPoint)

} // namespace Dusktide
