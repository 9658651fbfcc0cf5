#pragma once

#include "engine/core/Signal.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"

namespace Engine {

enum class ContentFilter { Anything, WholeNumber, LettersAndDigits };
ENUM_NAMES(ContentFilter, Anything, WholeNumber, LettersAndDigits)

// One line that the player writes. Its child "Text" shows it, its child "Placeholder" stands in while it is empty.
class InputField : public Selectable {
public:
    std::string Content; // as it starts; later SetText
    ContentFilter Filter = ContentFilter::Anything;
    int CharacterLimit = 0; // 0: none
    Signal<std::string> Changed;
    Signal<std::string> Ended; // the player is done with it

    void SetText(std::string text); // tells the listeners when it changes
    void SetTextSilently(std::string text);
    void Type(std::string_view utf8); // at its end; '\b' takes the last character away

    bool Handles(PointerEventKind kind) const override;
    void OnPointer(PointerEventKind kind, PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    std::string Accepted(std::string_view text) const;
    void ShowText();
    Ref<Image> m_Caret;
    double m_BlinkStart = 0;
};
REFLECT_DERIVED(InputField, Selectable, Content, Filter, CharacterLimit)

} // namespace Engine
