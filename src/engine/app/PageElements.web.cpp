#include "engine/app/Elements.h"
#include "engine/app/Screen.h"
#include "engine/draw/Camera.h"

#include <emscripten.h>

// For tests that play the page: what is on it, and where, as fractions of its width and height from the upper left.
namespace Engine {
namespace {

const char* OnPage(Float2 canvas) {
    static std::string text;
    const Float2 size = Screen::CanvasSize();
    text = "[" + std::to_string(canvas.X / size.X) + "," + std::to_string(1 - canvas.Y / size.Y) + "]";
    return text.c_str();
}

} // namespace

// "Main/Mission"; empty when there is none to be seen.
extern "C" EMSCRIPTEN_KEEPALIVE const char* PlaceOfElement(const char* path) {
    for (Object* object : Elements::Find(path))
        if (Elements::IsVisible(*object)) return OnPage(Elements::PlaceOf(*object).Center());
    return "";
}

extern "C" EMSCRIPTEN_KEEPALIVE const char* TextOfElement(const char* path) {
    static std::string text;
    text.clear();
    for (Object* object : Elements::Find(path))
        if (text.empty() && Elements::IsVisible(*object)) text = Elements::TextOf(*object);
    return text.c_str();
}

extern "C" EMSCRIPTEN_KEEPALIVE const char* PlaceOfGround(float x, float y) {
    const Camera* camera = Camera::Main();
    return camera ? OnPage(camera->WorldToScreen({x, y, 0})) : "";
}

} // namespace Engine
