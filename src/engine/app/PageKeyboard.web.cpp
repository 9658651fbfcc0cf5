#include "engine/app/Elements.h"
#include "engine/app/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"

#include <emscripten.h>
#include <nlohmann/json.hpp>

// Phones open their keyboard only for fields of the page, so tools/web/page/keyboard.js lays one over the game's.
namespace Engine {

// Chooses the input field under this point: the touch itself is heard with the next frame, and one may write before.
// Tells where it lies, in fractions of the page from the upper left, and its text.
extern "C" EMSCRIPTEN_KEEPALIVE const char* ChooseField(float x, float y) {
    static std::string answer;
    answer.clear();
    const Float2 canvas = Screen::CanvasSize();
    const std::vector<Object*> touched = EventSystem::ObjectsAt(Float2{x, 1 - y} * canvas);
    Object* object = touched.empty() ? nullptr : EventSystem::HandlerOf(touched.front(), PointerEventKind::Click);
    const InputField* field = object ? object->Get<InputField>() : nullptr;
    if (!field || !field->IsInteractable()) return "";
    EventSystem::Select(object);
    const Rect place = Elements::PlaceOf(*object);
    answer = nlohmann::json{{"left", place.X / canvas.X},
                            {"top", 1 - (place.Y + place.Height) / canvas.Y},
                            {"width", place.Width / canvas.X},
                            {"height", place.Height / canvas.Y},
                            {"text", field->Content}}
                 .dump();
    return answer.c_str();
}

// Answers with what the chosen field makes of it.
extern "C" EMSCRIPTEN_KEEPALIVE const char* WriteField(const char* text) {
    InputField* field = EventSystem::Selected() ? EventSystem::Selected()->Get<InputField>() : nullptr;
    if (!field || !field->IsInteractable()) return text;
    field->SetText(text);
    return field->Content.c_str();
}

extern "C" EMSCRIPTEN_KEEPALIVE void LeaveField(bool submit) {
    if (submit)
        EventSystem::Type("\n");
    else
        EventSystem::Select(nullptr);
}

} // namespace Engine
