#pragma once

#include "engine/ecs/System.h"
#include "tables/sprites/SpriteData.h"

namespace EcsSpriteSheetRender {

// Whoever has just been summoned grows out of the ground.
struct Emerging {
    using Rare = void;
    float Seconds = 0;
};

// Places every picture: where its entity stands, as large as its sprite, moved by whatever has shaken it this frame.
class SpriteSheetMatrixSystem final : public System {
public:
    // Steps don't end when pictures are shown. So much of the last one is still to come then: everybody is drawn that
    // far back on his way, or he would walk by fits and starts.
    float Ahead = 0;

private:
    void OnUpdate() override;
    void FollowCarriers();
};

} // namespace EcsSpriteSheetRender
