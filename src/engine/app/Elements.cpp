/*
 * Finds scene objects by path, and tells where they lie on the canvas, whether they can be seen
 * and what text they show. Find looks for the first name at any depth, then follows the rest of
 * the path strictly from child to child. PlaceOf brings everything into canvas coordinates, and
 * both IsVisible and Print build on it. Texts lose their markup in Plain, and Shown then cuts them
 * to the letters that have appeared so far.
 */
#include "engine/app/Elements.h"

#include "engine/app/Screen.h"
#include "engine/core/Utf8.h"
#include "engine/draw/Camera.h"
#include "engine/draw/TextMarkup.h"
#include "engine/scene/Object.h"
#include "engine/ui/CanvasElement.h"
#include "engine/ui/Text.h"

namespace Engine {
namespace {

// Siblings may share a name: every way down counts.
void Follow(Object& from, std::string_view path, std::vector<Object*>& found) {
    // Nothing is left of the path, so this object is where it leads.
    if (path.empty()) return found.push_back(&from);
    // Without a slash the position is clamped to the path's length, so all of it is the name.
    // "Main/Mission" splits at 4 and goes on from 5; for "Main" the second clamp keeps the start
    // at 4, which leaves an empty rest.
    const size_t slash = std::min(path.find('/'), path.size());
    for (Object* child : from.Children())
        if (child->Name == path.substr(0, slash)) Follow(*child, path.substr(std::min(slash + 1, path.size())), found);
}

void FindBelow(const Object& tree, std::string_view name, std::string_view below, std::vector<Object*>& found) {
    for (Object* child : tree.Children()) {
        // The search also goes on below a match, so that objects of the same name inside each
        // other are all found.
        if (child->Name == name) Follow(*child, below, found);
        FindBelow(*child, name, below, found);
    }
}

Float2 OnCanvas(const CanvasElement& element, Float2 point) {
    const Float3 at = TransformPoint(element.ToCanvas, {point.X, point.Y, 0});
    // Elements in the world lie where the main camera shows them. Without a camera their own
    // coordinates are used unchanged.
    const Camera* camera = element.InWorld ? Camera::Main() : nullptr;
    return camera ? camera->WorldToScreen(at) : at.Xy();
}

std::string Plain(const Text& text) {
    if (!text.RichText) return text.Content;
    std::vector<TextSpan> spans;
    ParseMarkup(text.Content, {}, spans);
    std::string plain;
    for (const TextSpan& span : spans) plain += span.Text;
    return plain;
}

std::string Shown(const Text& text) {
    const std::string plain = Plain(text);
    // A negative number means that the whole text shows.
    if (text.VisibleLetters < 0) return plain;

    // Loses one character a turn, and what remains at the end is cut off. Line breaks cost no
    // letter: with 3 visible letters, "ab\ncd" gives "ab\nc".
    std::string_view rest = plain;
    for (int left = text.VisibleLetters; left > 0 && !rest.empty(); TakeCharacter(rest))
        if (rest.front() != '\n') --left;
    return plain.substr(0, plain.size() - rest.size());
}

std::string OnOneLine(const std::string& text) {
    std::string line;
    for (const char letter : text) line += letter == '\n' ? std::string("\\n") : std::string(1, letter);
    return line;
}

void Print(Object& object, std::ostream& out, int depth) {
    out << std::string(static_cast<size_t>(depth) * 2, ' ') << object.Name;
    // Stands before the first type only, then the exchange below makes it a comma. RectTransform
    // and components without a registered type aren't listed.
    const char* separator = "  ";
    for (const Component* component : object.Components())
        if (const Type* type = FindType(typeid(*component)); type && type != &TypeOf<RectTransform>())
            out << std::exchange(separator, ",") << type->Name;
    if (const Text* text = object.Get<Text>()) out << "  \"" << OnOneLine(Shown(*text)) << '"';
    if (!object.IsActive()) {
        out << "  off\n";
        return;
    }
    const Rect place = Elements::PlaceOf(object);
    out << "  " << std::lround(place.X) << ',' << std::lround(place.Y);
    if (object.Rectangle) out << "  " << std::lround(place.Width) << 'x' << std::lround(place.Height);
    out << '\n';
    for (Object* child : object.Children()) Print(*child, out, depth + 1);
}

} // namespace

std::vector<Object*> Elements::Find(std::string_view path) {
    const size_t slash = std::min(path.find('/'), path.size());
    std::vector<Object*> found;
    FindBelow(Object::Root(), path.substr(0, slash), path.substr(std::min(slash + 1, path.size())), found);
    return found;
}

Rect Elements::PlaceOf(Object& object) {
    // An object without a rectangle becomes a point of no size, at the origin when there is no
    // main camera.
    if (!object.Rectangle) {
        const Camera* camera = Camera::Main();
        const Float2 at = camera ? camera->WorldToScreen(object.WorldPosition()) : Float2{};
        return {at.X, at.Y, 0, 0};
    }
    const CanvasElement element = CanvasElement::Of(object);
    const Float2 a = element.Area.Min(), b = element.Area.Max();
    // All four corners are mapped, because two opposite ones don't bound an element that is
    // turned. The result is the upright box around them.
    Float2 min = OnCanvas(element, a), max = min;
    for (const Float2 corner : {Float2{a.X, b.Y}, b, Float2{b.X, a.Y}}) {
        const Float2 at = OnCanvas(element, corner);
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

bool Elements::IsVisible(Object& object) {
    if (!object.IsActiveInHierarchy()) return false;
    if (object.Rectangle && CanvasElement::Of(object).Tint.W <= 0) return false;
    // One awaited rectangle on the way up to the root is enough to hide everything below it.
    for (const Object* around = &object; around; around = around->Parent())
        if (around->Rectangle && around->Rectangle->IsAwaited) return false;
    const Rect place = PlaceOf(object);
    const Float2 screen = Screen::CanvasSize();
    // Touching the canvas is enough: on one 1000 wide, an element 50 wide at X 990 passes and one
    // at 1001 doesn't. Whether something else covers it isn't asked.
    return place.Max().X >= 0 && place.Max().Y >= 0 && place.X <= screen.X && place.Y <= screen.Y;
}

std::string Elements::TextOf(const Object& object) {
    const Text* text = object.GetInChildren<Text>();
    return text ? Shown(*text) : std::string();
}

std::string Elements::WholeTextOf(const Object& object) {
    const Text* text = object.Get<Text>();
    return text ? OnOneLine(Plain(*text)) : std::string();
}

void Elements::Print(Object& tree, std::ostream& out) { Engine::Print(tree, out, 0); }

} // namespace Engine
