/*
 * Paints a map of four columns, draws it in a view 100 units wide and samples the borders of the
 * picture: the blue on the left and the green on the right must carry on that far.
 */
#include "levels/scene/GroundPainter.h"

#include "engine/draw/Surface.h"

namespace Dusktide {
namespace {

struct GroundPainterTest : Surface {};

TEST_F(GroundPainterTest, GoesOnToTheEdgesOfWideWindows) {
    const MapData map = MapData::Read("-2,-2\n~ #0000FF #0000FF\n, #00FF00\n\n~~~,\n~~~,\n~~~,\n~~~,");
    Ground ground;
    GroundPainter(map, ground).Paint();
    ground.Draw(Float4x4::Orthographic(-50, 50, -50, 50, -1, 1));
    const Picture shown = Target->Read();
    for (const int y : {0, 50, 99}) {
        EXPECT_EQ(shown.At(0, y), Blue);
        EXPECT_EQ(shown.At(99, y), Green);
    }
}

} // namespace
} // namespace Dusktide
