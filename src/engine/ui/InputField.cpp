/*
 * Keeps one line of UTF-8 text that is edited at its end and shows as much of it as fits. Typed
 * text, the starting Content and text handed to the setters all run through Accepted, which
 * filters and limits them, before ShowText refreshes the children. Whether this field is the
 * selected one decides which end of a long text stays visible and whether the caret blinks.
 * Lengths count characters, not bytes.
 */
#include "engine/ui/InputField.h"

#include "engine/core/Time.h"

namespace Engine {
namespace {

// In UTF-8 the bytes after a character's first have the form 10xxxxxx, so a byte without that form
// begins a character.
bool StartsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

void EraseFirst(std::string& text) {
    do text.erase(0, 1);
    while (!text.empty() && !StartsCharacter(text[0]));
}

void EraseLast(std::string& text) {
    while (!text.empty() && !StartsCharacter(text.back())) text.pop_back();
    // What is left at the end now is the character's first byte; an empty text stays empty.
    if (!text.empty()) text.pop_back();
}

char32_t Decode(std::string_view character) {
    const auto first = static_cast<unsigned char>(character[0]);
    if (first < 0x80) return first;
    // The longer the character, the fewer bits of its first byte count: 0xC3 0xA9 keeps 3 of 0xC3,
    // and 3 << 6 | 0x29 gives 0xE9.
    char32_t code = first & (0x3F >> (character.size() - 1));
    for (const char byte : character.substr(1)) code = code << 6 | (byte & 0x3F);
    return code;
}

// Scripts, not the punctuation, symbols and pictures among them.
bool IsLetterOrDigit(char32_t c) {
    if (c < 0x80) return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    const bool sign = c < 0xC0 || c == 0xD7 || c == 0xF7 || (c >= 0x2000 && c < 0x2C00) ||
                      (c >= 0x3000 && c < 0x3040) || (c >= 0xD800 && c < 0xF900) || (c >= 0xFE00 && c < 0xFE70) ||
                      (c >= 0xFF00 && c < 0xFF10) || (c >= 0x1F000 && c < 0x20000);
    return !sign;
}

bool Passes(ContentFilter filter, char32_t c) {
    // Control characters fail under every filter, line breaks among them, which keeps the text on
    // one line.
    if (c < 0x20 || c == 0x7F) return false;
    if (filter == ContentFilter::WholeNumber) return c >= '0' && c <= '9';
    return filter == ContentFilter::Anything || IsLetterOrDigit(c);
}

} // namespace

void InputField::OnCreate() {
    Selectable::OnCreate();
    if (Text* text = Owner().Find<Text>("Text")) {
        text->RichText = text->Wrap = false; // what players write is never markup
        m_Caret = &text->Owner().AddChild("Caret").Add<Image>();
        m_Caret->RaycastTarget = false;
        m_Caret->SetEnabled(false);
    }
    SetTextSilently(Content);
}

std::string InputField::Accepted(std::string_view text) const {
    std::string accepted;
    int count = 0;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t end = at + 1;
        while (end < text.size() && !StartsCharacter(text[end])) end++;
        const std::string_view character = text.substr(at, end - at);
        at = end;
        // Dropped characters do not count towards the limit: with WholeNumber and a limit of 3,
        // "1a2b34" becomes "123".
        if (!StartsCharacter(character[0]) || !Passes(Filter, Decode(character))) continue;
        if (CharacterLimit > 0 && ++count > CharacterLimit) break;
        accepted += character;
    }
    return accepted;
}

void InputField::SetTextSilently(std::string text) {
    Content = Accepted(text);
    ShowText();
}

void InputField::SetText(std::string text) {
    // Compared after filtering, so a rejected character or one beyond the limit raises nothing.
    const std::string before = Content;
    SetTextSilently(std::move(text));
    if (Content != before) Changed.Raise(Content);
}

void InputField::Type(std::string_view utf8) {
    if (!IsInteractable()) return;
    std::string text = Content;
    if (utf8 == "\b")
        EraseLast(text);
    else
        text += utf8;
    m_BlinkStart = Time::RealNow();
    SetText(std::move(text));
}

void InputField::ShowText() {
    if (Text* text = Owner().Find<Text>("Text")) {
        const float room = text->Owner().Rectangle->Size().X;
        text->Content = Content; // when it is too long, its beginning, or its end while it is written
        // Only the shown copy is shortened, a whole character at a time and measured anew after
        // each. Without room it is left alone, as no text but the empty one would fit.
        const auto shorten = EventSystem::Selected() == &Owner() ? EraseFirst : EraseLast;
        while (room > 0 && !text->Content.empty() && text->PreferredSize().X > room) shorten(text->Content);
    }
    if (Object* placeholder = Owner().Find("Placeholder")) placeholder->SetActive(Content.empty());
}

bool InputField::Handles(PointerEventKind kind) const {
    using enum PointerEventKind;
    return kind == Click || kind == Select || kind == Deselect || kind == Submit || Selectable::Handles(kind);
}

void InputField::OnPointer(PointerEventKind kind, PointerEvent& event) {
    using enum PointerEventKind;
    Selectable::OnPointer(kind, event);
    if (kind == Click && IsInteractable()) EventSystem::Select(&Owner());
    // Submit only gives up the selection; Ended is raised with the Deselect event.
    if (kind == Submit) EventSystem::Select(nullptr);
    if (kind == Select) m_BlinkStart = Time::RealNow();
    if (kind == Select || kind == Deselect) ShowText();
    if (kind == Deselect) Ended.Raise(Content);
}

void InputField::OnUpdate() {
    Selectable::OnUpdate();
    Text* text = Owner().Find<Text>("Text");
    if (!text || !m_Caret) return;
    const bool selected = EventSystem::Selected() == &Owner();
    // The caret shows for the first 0.6 of each second, so resetting m_BlinkStart makes it visible
    // at once.
    const double blink = std::fmod(Time::RealNow() - m_BlinkStart, 1.0);
    m_Caret->SetEnabled(selected && blink < 0.6);
    if (!selected) return;

    // Behind the last letter, wherever the alignment puts that.
    const float width = text->Content.empty() ? 0 : text->PreferredSize().X, room = text->Owner().Rectangle->Size().X;
    const int column = static_cast<int>(text->Align) % 3;
    // Left, centre, right: centred text 80 wide in a room of 200 ends at (200 + 80) / 2 = 140,
    // which puts the caret at 144.
    const float end = column == 0 ? width : column == 1 ? (room + width) / 2 : room;
    RectTransform& caret = *m_Caret->Owner().Rectangle;
    caret.AnchorMin = caret.AnchorMax = {0, 0.5f};
    caret.SizeDelta = {4, text->Size * 1.1f};
    caret.AnchoredPosition = {std::min(end + 4, room), 0};
    m_Caret->Color = text->Color;
}

void InputField::OnDisable() {
    if (EventSystem::Selected() == &Owner()) EventSystem::Select(nullptr);
    Selectable::OnDisable();
}

} // namespace Engine
