#pragma once

#include "engine/draw/Picture.h"

#include <string>

namespace Workshop {

using Engine::Int2;
using Engine::Picture;

struct View {
    float X = 0, Y = 0, Width = 0, Height = 0; // the part of a drawing that a picture shows; y grows downwards
};

// Draws SVG elements (no <svg> around them).
Picture Render(const std::string& elements, View view, float pixelsPerUnit);

// As Render, around the middle of the lower edge: what is empty is cut off, but 0,0 keeps that place. "size" is the
// most that the drawing may take.
Picture DrawStanding(const std::string& elements, Engine::Float2 size, float pixelsPerUnit, float below = 0);

struct Area {
    int X = 0, Y = 0, Width = 0, Height = 0; // whole pixels; X, Y: the lower left corner
};
Area Visible(const Picture& picture); // the smallest area that holds all there is to see
Picture Crop(const Picture& picture, Area area);
void Paste(Picture& onto, const Picture& picture, Int2 at); // blended

} // namespace Workshop
