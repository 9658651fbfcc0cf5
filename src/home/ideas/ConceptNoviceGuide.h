#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Dusktide {

using namespace Engine;

class ConceptGameDialog;

// Explains the duel before the first one, with the machine itself.
class ConceptNoviceGuide final : public Component {
public:
    std::vector<Ref<Object>> RegionalTips; // one for each step: a frame around what it is about
    Ref<Text> TipText;
    Ref<Button> ClickBtn;

    void UseGuide(ConceptGameDialog& game);

private:
    void Next();
    void Demonstrate(size_t step);

    Ref<ConceptGameDialog> m_Game;
    size_t m_FlowChatIndex = 0; // the next step
    Tween m_Typing;
};
REFLECT_DERIVED(ConceptNoviceGuide, Component, RegionalTips, TipText, ClickBtn)

} // namespace Dusktide
