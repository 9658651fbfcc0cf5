/*
 * Keeps one list of draw callbacks sorted by layer, and each of the two draw calls runs the
 * stretch between a first and a last layer. DrawGround clears the screen before its stretch.
 * Entries whose owner is gone are dropped at the start of either call, even when there is no main
 * camera to draw with.
 */
#include "engine/draw/WorldLayers.h"

#include "engine/app/Screen.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Device.h"

namespace Engine {
namespace {

struct Drawer {
    Ref<const Tracked> Owner;
    WorldLayer Layer;
    std::function<void(const Camera&)> Draw;
};
std::vector<Drawer> s_Drawers;

void DrawLayers(WorldLayer first, WorldLayer last) {
    std::erase_if(s_Drawers, [](const Drawer& drawer) { return !drawer.Owner; });
    const Camera* camera = Camera::Main();
    if (!camera) return;
    for (size_t i = 0; i < s_Drawers.size(); ++i) {
        if (s_Drawers[i].Layer < first || s_Drawers[i].Layer > last) continue;
        const auto draw = s_Drawers[i].Draw; // it may add others
        Guard("drawing the world", [&] { draw(*camera); });
    }
}

} // namespace

void WorldLayers::Add(const Tracked& owner, WorldLayer layer, std::function<void(const Camera&)> draw) {
    // The first entry of a higher layer. Inserting there keeps the order of adding: with layers 0,
    // 0, 2, another 0 goes to position 2.
    const auto above =
        std::find_if(s_Drawers.begin(), s_Drawers.end(), [&](const Drawer& drawer) { return drawer.Layer > layer; });
    s_Drawers.insert(above, {&owner, layer, std::move(draw)});
}

void WorldLayers::DrawGround() {
    const Camera* camera = Camera::Main();
    if (Device::IsReady()) Device::Clear(Screen::Pixels(), camera ? camera->Background : Color{0, 0, 0, 1});
    DrawLayers(WorldLayer::Ground, WorldLayer::Blood);
}

void WorldLayers::DrawSprites() { DrawLayers(WorldLayer::Sprites, WorldLayer::Texts); }

} // namespace Engine
