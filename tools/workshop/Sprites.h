#pragma once

#include "workshop/AtlasWriter.h"
#include "workshop/Shapes.h"

namespace Workshop {

enum class Origin { Middle, Foot }; // where 0,0 is: in the middle of the picture or of its lower edge

// Draws all <sprite> elements, each in a frame of its size:
//
//     <sprite name="panel_paper" size="128 128" border="40 52 40 40" outline="7"> … </sprite>
//
// border: left, bottom, right, top of a picture that is stretched; outline: width of the outlines; detail: a share of
// the pixels, for large soft pictures.
AtlasSprite DrawSprite(const Shapes::Sprite& source, float pixelsPerUnit, Origin origin = Origin::Middle);
std::vector<AtlasSprite> DrawSprites(const Shapes& shapes, float pixelsPerUnit, Origin origin = Origin::Middle);

} // namespace Workshop
