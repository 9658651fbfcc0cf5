/*
 * Walks the player through the configured tip texts, one tap at a time, and plays small
 * demonstrations on the dialog's own bulb and button. When the texts run out it deactivates its
 * object, which lets the dialog start updating the duel.
 */
#include "home/ideas/ConceptNoviceGuide.h"

#include "engine/ui/TweenUi.h"
#include "home/ideas/ConceptGameDialog.h"
#include "tables/ConfigComponent.h"

namespace Dusktide {

void ConceptNoviceGuide::UseGuide(ConceptGameDialog& game) {
    m_Game = &game;
    Owner().SetActive(true);
    ClickBtn->Clicked.Add(this, [this] { Next(); });
    Next();
}

// A tap shows the rest of a text that is still being typed, and then goes on.
void ConceptNoviceGuide::Next() {
    if (m_Typing.Data && m_Typing.IsRunning()) return m_Typing.Complete();
    const std::vector<std::string>& texts = ConfigComponent::Get<SoulFragmentDatabase>()->TipContents;
    const size_t step = m_FlowChatIndex++;
    for (size_t i = 0; i < RegionalTips.size(); ++i) RegionalTips[i]->SetActive(i == step);
    // A demonstration still running from the last step would otherwise move the bulb against the
    // new one.
    KillTweens(this);
    if (step >= texts.size()) return Owner().SetActive(false);
    const bool isAboutButton = step >= 4;
    TipText->Owner().Parent()->Rectangle->AnchoredPosition.Y = isAboutButton ? 640 : 330;
    m_Typing = TweenText(*TipText, texts[step], 1);
    Demonstrate(step);
}

void ConceptNoviceGuide::Demonstrate(size_t step) {
    // Pairs of start and end: step 1 sinks from 0.8 to 0, a win, and step 2 rises from 0 to 1, a
    // loss.
    constexpr float start = 0.8f, ways[][2] = {{start, start}, {start, 0}, {0, 1}, {1, start}};
    if (step < std::size(ways))
        TweenValue(this, ways[step][0], ways[step][1], 1, [this](float progress) { m_Game->ShowProgress(progress); });
    m_Game->ShowButton(step == 4 ? ButtonStyle::White : step == 5 ? ButtonStyle::Yellow : ButtonStyle::Normal);
}

} // namespace Dusktide
