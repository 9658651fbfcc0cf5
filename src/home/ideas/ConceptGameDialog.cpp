/*
 * Stages the duel: it builds the rules object from the player's stats and the chosen person, feeds
 * it time and taps, and draws whatever it reports. Each frame runs the rules first, then the
 * display, then looks for an outcome, which ends the duel once, books the fragments and opens the
 * reward panel. While the novice guide is active the rules stand still, and the guide moves the
 * bulb and button through the same public methods.
 */
#include "home/ideas/ConceptGameDialog.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/scene/Tween.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

std::string GameText(const std::string& name) { return Words("[DrawIdeaConceptGameLogic." + name + "]"); }

// Both limits are strict: 0.7 is already state 1 and 0.4 state 2. The number picks the bar colour,
// and for endurance also the face and the spoken line.
int StateOf(float share) { return share > 0.7f ? 0 : share > 0.4f ? 1 : 2; }

void ShowBar(Image& fill, Text& label, float share, int value) {
    constexpr Color colors[] = {{0.5f, 0.82f, 0.86f, 1}, {0.95f, 0.71f, 0.3f, 1}, {0.89f, 0.36f, 0.3f, 1}};
    fill.FillAmount = share;
    fill.Color = colors[StateOf(share)];
    label.Content = std::to_string(value);
}

} // namespace

void ConceptGameDialog::Init(const std::any& userData) {
    m_Game = std::any_cast<ConceptGame>(userData);
    m_Person = ConfigComponent::Get<SoulFragmentDatabase>()->FindSoulFragmentConfig(m_Game.Person);
    UserData& player = UserData::Instance();
    DrawIdeaConceptGameLogic::Setup setup{.Power = player.GetStatValue(StatType::DrawIdeaPower),
                                          .Durable = player.GetStatValue(StatType::DrawIdeaMachineDurable),
                                          .Endure = player.GetStatValue(StatType::DrawIdeaPersonEndure),
                                          .Time = player.GetStatValue(StatType::DrawIdeaGameTime)};
    // Without a config for this person the setup keeps its default attack and interval, and the
    // later uses of m_Person have to check for null.
    if (m_Person) {
        setup.Attack = m_Person->DrawIdeaAtk;
        setup.Interval = m_Person->DrawIdeaInterval;
        Character->Sprite = SpriteAtlas::Find(m_Person->CharacterSprites.front());
        PersonName->Content = m_Person->Name;
    }
    m_Logic.emplace(setup, Random(Random::Shared().Next()));
    GameButton->OnClick.Add(this, [this] { AbsorbBtnClick(); });
    CloseBtn->Clicked.Add(this, [this] { AskToLeave(); });
    EnterBtn->Clicked.Add(this, [this] { Dispose(); });
    // The bulb starts at m_Shown, 0.8, which is also where the rules begin: 100 of 125.
    ShowProgress(m_Shown);
    ShowGame();
    Say(0);
    // The exchange returns the old flag while setting it, so the guide opens for the first duel
    // only, even if the player leaves halfway through.
    if (!std::exchange(player.HasPlayConceptGame, true)) Guide->UseGuide(*this);
}

void ConceptGameDialog::AbsorbBtnClick() {
    const auto [isCritical, wear] = m_Logic->AbsorbBtnClick();
    Game::Audio->PlayUISound(isCritical ? AudioEnum::UISound_MetalCollision : AudioEnum::UISound_SubBtn);
    KillTweens(&Bulb->Owner(), true);
    PunchScale(Bulb->Owner(), isCritical ? Float3{0.6f, 0.6f, 0} : Float3{0.2f, 0.2f, 0}, 0.3f, 3);
    constexpr int rough = 6;
    // A lone tap wears 1. Quick taps in a row wear 2, 2, 6, 6 and then 10, so without a critical
    // pull the scene shakes from the third quick one on.
    if (isCritical || wear >= rough) {
        KillTweens(Scene.Get(), true);
        ShakeRotation(*Scene, 0.3f, {0, 0, isCritical ? 2.5f : 1.0f}, 12);
    }
    if (isCritical && m_Person) BurstSparks(Bulb->Owner(), SpriteAtlas::Find(m_Person->SoulSpriteOrdinary), 14, 240);
}

void ConceptGameDialog::OnUpdate() {
    Rays->Owner().LocalRotation = Quaternion::RotateZ(static_cast<float>(Time::Now()) * 0.07f);
    // The guide shows its own progress on the bulb; running ShowGame at the same time would
    // overwrite it.
    if (m_IsOver || Guide->Owner().IsActive()) return;
    const float seconds = Time::Delta();
    // The first time is scaled and drives the clock of the duel, the second is real and drives the
    // pushes, cooldown and critical window.
    m_Logic->Update(seconds * TimeSystem::GameTimeScale(), seconds, GameButton->IsHeld());
    ShowGame();
    // The check comes after ShowGame, so the bars and the timer show the final values behind the
    // reward.
    if (m_Logic->Award() != ConceptGameOverAward::Normal) Finish();
}

void ConceptGameDialog::ShowGame() {
    constexpr float haste = 14;
    // The bulb covers a part of the remaining gap each frame: at 60 frames a second about 0.23 of
    // it. The cap keeps a frame longer than 1/14 s from overshooting.
    const float way = std::min(Time::Delta() * haste, 1.0f);
    ShowProgress(m_Shown + (m_Logic->Progress() - m_Shown) * way);
    GameButton->Interactable = m_Logic->CanTap();
    ShowButton(m_Logic->Style());
    Triple->SetActive(m_Logic->IsCritical());
    ShowBar(*DurableFill, *DurableText, m_Logic->DurableShare(), m_Logic->Durable());
    ShowBar(*EndureFill, *EndureText, m_Logic->EndureShare(), m_Logic->Endure());
    // The fraction is cut off, so 75.9 seconds read 01:15, and the last second reads 00:00 while
    // the duel still runs.
    const int left = static_cast<int>(m_Logic->TimeLeft());
    TimerText->Content = Format("{0:D2}:{1:D2}", left / 60, left % 60);
    constexpr int late = 8;
    TimerText->Color = left < late ? Color{1, 0.45f, 0.36f, 1} : Color{1, 0.81f, 0.3f, 1};
    Machine->Color = m_Logic->Durable() > 0 ? White : Color{0.62f, 0.5f, 0.48f, 1};

    if (const int state = StateOf(m_Logic->EndureShare()); state != m_State) ShowState(state);
    // The exchange stores the new count and returns the old one. Several pushes within one frame
    // make the character jump once.
    if (std::exchange(m_Pushes, m_Logic->Pushes()) == m_Logic->Pushes()) return;
    KillTweens(&Character->Owner(), true);
    PunchScale(Character->Owner(), {0.02f, 0.05f, 0}, 0.2f, 1);
}

void ConceptGameDialog::ShowProgress(float progress) {
    m_Shown = std::clamp(progress, 0.0f, 1.0f);
    constexpr float lowerEnd = 70, upperEnd = 90;
    // Both ends keep a margin. In a tube 860 high, progress 0.8 gives 70 + 0.8 * 700 = 630, and
    // the content below is stretched to the same height.
    const float height = lowerEnd + m_Shown * (Tube->Size().Y - lowerEnd - upperEnd);
    Bulb->AnchoredPosition.Y = height;
    Content->Owner().Rectangle->SetSize({Content->Owner().Rectangle->Size().X, height});
}

void ConceptGameDialog::ShowButton(ButtonStyle style) {
    const int countDown = m_Logic->CountDown();
    const char* label = style == ButtonStyle::Yellow ? "Now" : "Pull";
    // While the countdown runs its number replaces the word; at 0 the label comes back.
    GameButton->SetButtonShow(style, countDown > 0 ? std::to_string(countDown) : GameText(label));
}

void ConceptGameDialog::ShowState(int state) {
    m_State = state;
    Say(state);
    if (!m_Person) return;
    const SpritePtr face = SpriteAtlas::Find(m_Person->CharacterSprites.at(static_cast<size_t>(state)));
    // The face is swapped at the dimmest point, so the change is less abrupt. It is captured by
    // value because the callback runs after this method has returned.
    TweenAlpha(*Character, 0.7f, 0.3f).OnComplete([this, face] {
        Character->Sprite = face;
        TweenAlpha(*Character, 1, 1);
    });
}

void ConceptGameDialog::Say(int line) {
    Object& bubble = *Speech->Owner().Parent();
    // The old tween has to end before the scale is set to zero, or both would work on the same
    // bubble.
    KillTweens(&bubble, true);
    bubble.LocalScale = {};
    TweenScale(bubble, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    TweenText(*Speech, GameText(Format("{0}.{1}", EnumName(m_Game.Person), line)), 0.6f);
}

void ConceptGameDialog::AskToLeave() {
    // Once the duel is decided this button does nothing, so the reward can't be skipped by way of
    // the question; EnterBtn closes the dialog then.
    if (m_IsOver) return;
    // The hold lasts as long as m_Pause has a value. Declining the question resets it, and Calm
    // puts the other side's attack back to its configured strength.
    m_Pause.emplace();
    Game::Audio->PlayUISound(AudioEnum::UISound_StoreBtn);
    const auto goOn = [this] {
        m_Logic->Calm();
        m_Pause.reset();
    };
    TipDialog::Show({TipType::Warning,
                     GameText("AreYouSureExit"),
                     {{GameText("SureExit"), Bind(this, [this] { Dispose(); })}, {GameText("No"), Bind(this, goOn)}}});
}

// What was won and that the machine has to rest are saved together.
void ConceptGameDialog::Finish() {
    // This stops OnUpdate from advancing the rules or coming here again, so the reward is rolled
    // and booked once.
    m_IsOver = true;
    GameButton->Interactable = false;
    // Rolled a single time and passed on, since a second roll could show another number than the
    // one saved.
    const int fragments = m_Logic->RollFragments();
    UserData& player = UserData::Instance();
    const auto owned = player.DrawIdeaFragments.find(m_Game.Person);
    if (owned != player.DrawIdeaFragments.end()) owned->second += fragments;
    player.UserWorld.IsDrawIdeaCDEnd = false;
    player.AnalyzeData.EventKey("UseDrawIdeas", 1);
    PlayerSave::SaveGame();
    if (m_Game.Action) m_Game.Action(false);
    ShowReward(fragments);
}

void ConceptGameDialog::ShowReward(int fragments) {
    constexpr int wholeThought = 60;
    const std::string outcome{EnumName(m_Logic->Award())};
    RewardTitle->Content = GameText(outcome);
    RewardDesc->Content = GameText(fragments == wholeThought ? "Gold" : outcome + ".Desc");
    RewardValue->Owner().SetActive(fragments > 0);
    // The icon is the person's portrait when nothing was won, the gold sprite for the full 60, and
    // the ordinary one for amounts between.
    if (m_Person)
        RewardIcon->Sprite = SpriteAtlas::Find(fragments == 0              ? m_Person->CharacterSprites.front()
                                               : fragments == wholeThought ? m_Person->SoulSpriteGold
                                                                           : m_Person->SoulSpriteOrdinary);
    ReWardPanel->SetActive(true);
    Object& sheet = *RewardTitle->Owner().Parent()->Parent();
    sheet.LocalScale = {0.3f, 0.3f, 1};
    TweenScale(sheet, {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
    const bool isWon = m_Logic->Award() == ConceptGameOverAward::Winner;
    Game::Audio->PlayUISound(isWon ? AudioEnum::UISound_Inspiration : AudioEnum::UISound_PaperDialogShow);
    // The number counts up from 0 only after 0.3 seconds, when the sheet has grown to full size.
    TweenValue(this, 0, static_cast<float>(fragments), 0.8f, [this](float count) {
        RewardValue->Content = Format("+{0:F0}", count);
    }).SetDelay(0.3f);
    if (isWon) BurstSparks(*Bulb->Owner().Parent(), RewardIcon->Sprite, 20, 420);
}

} // namespace Dusktide
