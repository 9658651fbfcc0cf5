#pragma once

#include "engine/draw/Atlas.h"
#include "engine/ui/Graphic.h"

#include <optional>

namespace Engine {

enum class ImageType { Simple, Sliced, Tiled, Filled };
ENUM_NAMES(ImageType, Simple, Sliced, Tiled, Filled)
enum class FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 };
ENUM_NAMES(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360)
enum class FillOrigin { Left, Bottom, Right, Top, BottomLeft, BottomRight, TopRight, TopLeft };
ENUM_NAMES(FillOrigin, Left, Bottom, Right, Top, BottomLeft, BottomRight, TopRight, TopLeft)

// A picture, or a plain rectangle when it has none. One without a size takes the size of its picture.
class Image : public Graphic {
public:
    SpritePtr Sprite;
    SpritePtr Override; // shown instead of Sprite; set by controls that look different when pressed or locked
    ImageType Type = ImageType::Sliced; // as Simple for pictures without a border
    bool PreserveAspect = false;

    // Filled images show only a part. Straight fills of a bar keep its rounded ends.
    FillMethod Fill = FillMethod::Horizontal;
    FillOrigin Origin = FillOrigin::Left; // an edge, or for Radial90 a corner
    bool Clockwise = true;
    float FillAmount = 1;

    void SetNativeSize();
    Float2 PreferredSize(float width) const override;

protected:
    void OnCreate() override;
    bool Remake(Mesh& mesh, Rect rect, float pixelsPerUnit) override;

private:
    struct Shape {
        Rect Place;
        SpritePtr Sprite;
        ImageType Type;
        bool PreserveAspect, Clockwise;
        FillMethod Fill;
        FillOrigin Origin;
        float Amount;
        bool operator==(const Shape&) const = default;
    };
    std::optional<Shape> m_Shape;
};
REFLECT_DERIVED(Image, Graphic, Sprite, Type, PreserveAspect, Fill, Origin, Clockwise, FillAmount)

} // namespace Engine
