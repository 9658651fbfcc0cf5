/*
 * Types out a news item, caption first and then the text, with a typing sound beneath and the
 * confirm button held back until both are done. Init fills in what stands still and wires the two
 * buttons; OnOpen starts a chain of two tweens, and m_Typing holds whichever of them is running. A
 * tap doesn't skip the chain but completes it, so the button and the sound are dealt with in one
 * place.
 */
#include "story/news/NewsDialog.h"

#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/localization/LocalizationComponent.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
void NewsDialog::Init(const std::any& userData) {
    m_NewsConfig = std::any_cast<const NewsConfig&>(userData);
    const bool isSecondDead = UserData::Instance().TagList.contains("Announcer2Dead");
    Announcer2->SetActive(!isSecondDead);
    Announcer3->SetActive(isSecondDead);
    Title->Content = m_NewsConfig.Title;
    Ticker->Content = m_NewsConfig.Ticker;
    Caption->Content.clear();
    Content->Content.clear();

    Confirm->Owner().SetActive(false);
    if (!m_NewsConfig.ConfirmLabel.empty()) Confirm->Owner().Find<Text>("Text")->Content = m_NewsConfig.ConfirmLabel;
    Confirm->Clicked.Add(this, [this] {
        Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
        Dispose();
    });
    Tap->Clicked.Add(this, [this] { Finish(); });
}

void NewsDialog::OnOpen() {
    FadeIn();
    m_Typing = TweenText(*Caption, m_NewsConfig.Type, 0.6f).OnComplete([this] {
        m_Typing = TweenText(*Content, m_NewsConfig.Content, 3).OnComplete([this] {
            Confirm->Owner().SetActive(true);
            StopKeys();
        });
    });
    Game::Audio->PlayUISound(AudioEnum::UISound_InputText, 0, this, [this](SoundAgentHelper& keys) {
        // The sound arrives through a callback, perhaps after the text is finished. StopKeys has
        // then already run, and a loop begun now would go on until the dialog is destroyed.
        if (Confirm->Owner().IsActive()) return; // too late
        keys.Loop = true;
        m_Keys = &keys;
    });
}

void NewsDialog::OnDestroy() {
    StopKeys();
    Dialog::OnDestroy();
}

void NewsDialog::StopKeys() {
    if (m_Keys) m_Keys->Stop(0.1f);
    m_Keys = nullptr;
}

// Completing the caption runs its handler, which puts the content tween into m_Typing; the loop
// therefore goes round a second time and ends with both texts whole.
void NewsDialog::Finish() {
    while (m_Typing.IsRunning()) m_Typing.Complete(); // the headline begins the text
}

} // namespace Dusktide
