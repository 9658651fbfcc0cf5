/*
 * Measures a crowd of 5000 walking sprites in two parts: preparing them, which is a world update
 * plus collecting and sorting, and drawing them to a target that nobody sees. The parts take turns
 * for 60 frames, and the shortest time of each is reported. MoveSystem is listed before
 * TransformSystem, so that the matrices to be collected belong to the new positions. Without a
 * device the group ends before it prints a figure.
 */
#include "bench/Bench.h"
#include "engine/draw/Device.h"
#include "engine/draw/SpriteBatch.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"
#include "tables/sprites/SpriteData.h"

#include <cmath>

using namespace Engine;
using EcsSpriteSheetRender::SpriteColor;
using EcsSpriteSheetRender::SpriteUv;

namespace {

constexpr int Many = 5000;
constexpr Int2 Pixels{540, 960};
constexpr Float2 HalfView{12, 21}; // everybody is in sight

struct Velocity {
    Float2 Value;
};

class MoveSystem final : public System {
    void OnUpdate() override {
        const float dt = World().DeltaTime();
        ForEach([=](Translation& at, Velocity& velocity) {
            // Beyond an edge the speed gets the sign that leads back instead of being flipped. At
            // X = 12.1 a speed of 1 becomes -1, and it stays -1 if the walker is still outside in
            // the next frame.
            if (std::abs(at.Value.X) > HalfView.X) velocity.Value.X = std::copysign(velocity.Value.X, -at.Value.X);
            if (std::abs(at.Value.Y) > HalfView.Y) velocity.Value.Y = std::copysign(velocity.Value.Y, -at.Value.Y);
            at.Value += {velocity.Value.X * dt, velocity.Value.Y * dt, 0};
            at.Value.Z = at.Value.Y * 0.1f;
        });
    }
};

// The fixed seed makes the same crowd each time, so that runs can be compared. The coin picks one
// of the two pixels of the atlas: half its width, from 0 or from 0.5.
void CreateWalkers(World& world) {
    Random random(5);
    for (int i = 0; i < Many; ++i)
        world.Create(Translation{{random.Float(-HalfView.X, HalfView.X), random.Float(-HalfView.Y, HalfView.Y), 0}},
                     Velocity{{random.Float(-1, 1), random.Float(-1, 1)}}, LocalToWorld{}, SpriteColor{},
                     SpriteUv{{0.5f, 1, random.Coin() ? 0.5f : 0.0f, 0}, {0.5f, 1, 0}});
}

// Everybody writes to the slot of his own index, so the query may match no more than Many
// entities. The quad's scale goes into the three axes of the matrix; the position in C3 stays as
// it is.
void CollectSprites(World& world, std::vector<SpriteInstance>& sprites) {
    sprites.resize(Many);
    world.ForEach([&](int index, const LocalToWorld& at, const SpriteUv& uv, const SpriteColor& color) {
        const Float4x4& m = at.Value;
        const Float4x4 matrix{m.C0 * uv.QuadScale.X, m.C1 * uv.QuadScale.Y, m.C2 * uv.QuadScale.Z, m.C3};
        sprites[static_cast<size_t>(index)] = {matrix, uv.Value, color.Value, color.WhiteProgress, m.C3.Z};
    });
    SortBackToFront(sprites);
}

} // namespace

BENCH(sprites) {
    if (!Device::StartHidden()) return;
    RenderTarget target(Pixels);
    target.Bind();
    const auto atlas = std::make_shared<Texture>(Int2{2, 1}, 1);
    atlas->SetPixels(0, {0, 0, 2, 1}, std::vector<uint32_t>{0xFF50A060, 0xFF805070});
    const Float4x4 view = Float4x4::Orthographic(-HalfView.X, HalfView.X, -HalfView.Y, HalfView.Y, -1, 1);

    World world(Frame{Step<MoveSystem>(), Step<TransformSystem>()});
    CreateWalkers(world);
    std::vector<SpriteInstance> sprites;
    SpriteBatch batch;
    double prepare = 1e9, draw = 1e9;
    for (int frame = 0; frame < 60; ++frame) {
        prepare = std::min(prepare, Bench::ShortestSeconds(1, [&] {
                               world.Update(1 / 30.0f);
                               CollectSprites(world, sprites);
                           }));
        draw = std::min(draw, Bench::ShortestSeconds(1, [&] {
                            Device::Clear(Pixels, {0, 0, 0, 1});
                            batch.Draw(sprites, atlas, view);
                            (void)Device::Read({1, 1}); // waits until all is drawn
                        }));
    }
    Bench::Figure("sprites.5000.calls", batch.Calls(), "calls");
    Bench::Figure("sprites.5000.prepare_ms", prepare * 1000, "ms");
    Bench::Figure("sprites.5000.draw_ms", draw * 1000, "ms");
}
