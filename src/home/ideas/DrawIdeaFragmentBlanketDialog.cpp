/*
 * Lists the people the player has fragment entries for, one card each, and starts the duel with
 * the one chosen. The cards are cloned from a pattern that is the first child of Cards, and the
 * dialog grows with their number. The action received as data is handed on to the duel.
 */
#include "home/ideas/DrawIdeaFragmentBlanketDialog.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "home/ideas/ConceptGameDialog.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void DrawIdeaFragmentBlanketDialog::Init(const std::any& userData) {
    m_GameAction = std::any_cast<std::function<void(bool)>>(userData);
    Owner().Find<Button>("Dialog/Return")->Clicked.Add(this, [this] { Dispose(); });
    // The pattern must be there before any card is made, and it remains among the children, hence
    // the one subtracted from the count below.
    Object& pattern = **Cards->Children().begin();
    for (const auto& [person, fragments] : UserData::Instance().DrawIdeaFragments)
        if (const auto* config = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(person))
            ShowCard(pattern.Clone(*Cards), person, *config, fragments);
    const auto count = static_cast<float>(Cards->Children().size() - 1);
    constexpr float frame = 320, card = 352;
    // The height never falls below that of one card, 672, which leaves room for the notice shown
    // when there are none; two cards need 1024.
    Owner().Find("Dialog")->Rectangle->SetSize({1020, frame + card * std::max(count, 1.0f)});
    Owner().Find("Dialog/None")->SetActive(count == 0);
}

void DrawIdeaFragmentBlanketDialog::ShowCard(Object& card, DrawIdeaPerson person, const SoulFragmentConfig& config,
                                             int fragments) {
    card.Name = EnumName(person);
    card.SetActive(true);
    card.Find<Image>("Portrait/Face")->Sprite = SpriteAtlas::Find(config.CharacterSprites.front());
    card.Find<Text>("Name")->Content = config.Name;
    const std::string manner = Format("[DrawIdeaFragmentBlanketDialog.{0}]", EnumName(person));
    card.Find<Text>("Manner")->Content = Words(manner);
    card.Find<Image>("Fragments/Icon")->Sprite = SpriteAtlas::Find(config.SoulSpriteOrdinary);
    card.Find<Text>("Fragments/Text")->Content = Format(Words("[DrawIdeaFragmentBlanketDialog.Owned]"), fragments);
    card.Find<Button>("Start")->Clicked.Add(this, [this, person] {
        // The action is copied into the game's data before this dialog goes.
        Dialog::OpenDialog<ConceptGameDialog>(ConceptGame{person, m_GameAction});
        Dispose();
    });
}

void DrawIdeaFragmentBlanketDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_LevelDialogShow);
}

} // namespace Dusktide
