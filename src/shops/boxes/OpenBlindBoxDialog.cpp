/*
 * Plays the opening of capsules whose contents are already settled, so it only reads the finds.
 * Present() is a coroutine that takes each find through Close(), Shake() and Open() with a Pause()
 * after each, and ends with ShowAll() if there are several. The buttons merely set flags, which
 * the running Pause() looks at. A skip leaves the loop early but still leads to the view of
 * everything.
 */
#include "shops/boxes/OpenBlindBoxDialog.h"

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "shops/boxes/RewardLook.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/widgets/Sparks.h"

#include <limits>

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

// Added to the current time it stays infinite, so such a pause ends only by a tap or a skip.
constexpr float Forever = std::numeric_limits<float>::infinity();
constexpr float HiddenAt = -120; // the find, over the middle of the capsule

// This relies on the order of the enum: Cover and whatever ranks above it get the longer show.
bool IsRare(const BlindBoxRewardData& find) { return find.BlindBoxRewardType >= BlindBoxRewardType::Cover; }

// The last value is the strength to which Shake() fades the light in.
Color LightOf(BlindBoxRewardType rarity) {
    switch (rarity) {
    case BlindBoxRewardType::Hidden:
        return {0.85f, 0.6f, 1, 0.9f};
    case BlindBoxRewardType::Cover:
        return {1, 0.85f, 0.4f, 0.9f};
    case BlindBoxRewardType::Rare:
        return {0.5f, 0.85f, 1, 0.7f};
    default:
        return {1, 1, 1, 0.45f};
    }
}

// What a skin turns into when the player has it.
std::string CoinsFor(const BlindBoxRewardData& find) {
    return Format(Words("[BlindBoxOpenRewardItem.ChangeBlindBoxCoin]"), static_cast<int>(find.BlindBoxCoin));
}

} // namespace

void OpenBlindBoxDialog::Init(const std::any& userData) {
    // A copy is kept, because the routine goes on reading it long after Init() has returned.
    m_Opened = std::any_cast<const OpenedBoxes&>(userData);
    const std::string& art = m_Opened.Box->Icon;
    const auto draw = [](Image& part, const std::string& sprite) {
        part.Sprite = SpriteAtlas::Find(sprite);
        part.SetNativeSize();
    };
    // The three parts share the icon's name: for an icon "cat" they are "cat_back", "cat_front"
    // and "cat_lid".
    draw(*Box->Find<Image>("Back"), art + "_back");
    draw(*Box->Find<Image>("Front"), art + "_front");
    draw(*Lid->Get<Image>(), art + "_lid");
    Get<Image>()->Color = m_Opened.Box->Color;
    Owner().Find<Text>("Number/Text")->Content = m_Opened.Number;
    const bool areMore = m_Opened.Finds.size() > 1;
    JumpBtn->Owner().SetActive(areMore);
    // The pattern stays as child 0, so the cell of find i is child i + 1. A single capsule gets no
    // cells and no button to skip.
    for (size_t i = 0; areMore && i < m_Opened.Finds.size(); ++i) Opened->Find("Cell")->Clone(*Opened).SetActive(true);
    Screen->Clicked.Add(this, [this] { m_HasTapped = true; });
    JumpBtn->Clicked.Add(this, [this] { m_HasSkipped = true; });
}

void OpenBlindBoxDialog::OnOpen() {
    FadeIn();
    Start(Present());
}

Wait OpenBlindBoxDialog::Pause(float seconds) {
    // A tap made before the pause doesn't count. A skip isn't cleared, so once it is set the
    // remaining pauses end at once.
    m_HasTapped = false;
    // The end is a member because the condition is checked after this method has returned; there
    // can be only one pause at a time.
    m_PauseEnd = Time::Now() + static_cast<double>(seconds);
    return Until([this] { return m_HasTapped || m_HasSkipped || Time::Now() >= m_PauseEnd; });
}

Routine OpenBlindBoxDialog::Present() {
    for (size_t i = 0; i < m_Opened.Finds.size() && !m_HasSkipped; ++i) {
        const BlindBoxRewardData& find = m_Opened.Finds[i];
        Close();
        Hint->Owner().SetActive(i == 0);
        // The first capsule waits under the hint for a tap. The later ones open by themselves
        // after the quarter second in which they grow to full size.
        co_await Pause(i == 0 ? Forever : 0.25f);
        Hint->Owner().SetActive(false);
        Shake(find);
        // As long as the shaking in Shake(), though a tap opens the capsule sooner.
        co_await Pause(IsRare(find) ? 1.3f : 0.6f);
        Open(i);
        co_await Pause(0.25f); // nobody taps it away before he has seen it
        // Pause() forgets earlier taps, so one made in the quarter second before only leads here,
        // and it takes another to go on.
        co_await Pause(Forever);
    }
    if (m_Opened.Finds.size() > 1) {
        ShowAll();
        // Unlike Pause(), this can't be cut short by a tap, so the cells have time to appear.
        co_await RealSeconds(0.5f);
        // Without this, a skip would end the next pause at once and close the dialog before
        // anything could be read.
        m_HasSkipped = false;
        co_await Pause(Forever);
    }
    Dispose();
}

void OpenBlindBoxDialog::Close() {
    // After a quick tap the lid and the find may still be moving, and their tweens would write
    // over the values set below.
    for (Object* part : {Box.Get(), Lid.Get(), &Icon->Owner()}) KillTweens(part);
    Result->SetActive(false);
    Icon->Owner().SetActive(false);
    Box->Find("Back")->SetActive(false);
    Lid->LocalRotation = Box->LocalRotation = {};
    Lid->Rectangle->AnchoredPosition = {0, 176};
    Light->SetActive(false);
    Box->LocalScale = {0.6f, 0.6f, 1};
    TweenScale(*Box, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    Game::Audio->PlayUISound(AudioEnum::UISound_PutDownWoodBoard);
}

void OpenBlindBoxDialog::Shake(const BlindBoxRewardData& find) {
    ShakeRotation(*Box, IsRare(find) ? 1.3f : 0.6f, {0, 0, 7}, 14, 20, false);
    Light->SetActive(true);
    for (Image* light : Light->GetAllInChildren<Image>()) {
        light->Color = LightOf(find.BlindBoxRewardType);
        // The strength has to be read before the alpha is set to 0, since it is the target of the
        // fade.
        const float strength = light->Color.W;
        light->SetAlpha(0);
        TweenAlpha(*light, strength, IsRare(find) ? 1.2f : 0.5f);
    }
    Game::Audio->PlayUISound(AudioEnum::UISound_PhoneVibrate);
}

void OpenBlindBoxDialog::Open(size_t index) {
    const BlindBoxRewardData& find = m_Opened.Finds[index];
    // A tap may have cut the shaking short, so it is stopped and the box put upright at full size
    // before it is punched.
    KillTweens(Box.Get());
    Box->LocalRotation = {};
    Box->LocalScale = {1, 1, 1};
    Box->Find("Back")->SetActive(true);
    PunchScale(*Box, {0.12f, -0.1f, 0}, 0.4f, 4);
    TweenField(*Lid->Rectangle, &RectTransform::AnchoredPosition, {-1300, 900}, 0.5f);
    // The tween belongs to the lid, so that Close() can stop it together with the others.
    TweenValue(Lid.Get(), 0, 2, 0.5f,
               [lid = Lid.Get()](float turn) { lid->LocalRotation = Quaternion::RotateZ(turn); });

    const RewardLook look = RewardLook::Of(find.Reward);
    Icon->Sprite = look.Large;
    Icon->SetNativeSize();
    // RewardLook falls back to the icon when there is no large sprite. The icon is enlarged more
    // and raised higher to fill the same place.
    const bool isSmall = look.Large == look.Icon;
    Object& figure = Icon->Owner();
    figure.SetActive(true);
    figure.Rectangle->AnchoredPosition = {0, HiddenAt};
    figure.LocalScale = {0.4f, 0.4f, 1};
    const float size = isSmall ? 2.8f : 1.25f, height = isSmall ? 430 : 330;
    TweenScale(figure, {size, size, 1}, 0.45f).SetEase(Ease::OutBack);
    TweenField(*figure.Rectangle, &RectTransform::AnchoredPosition, {0, height}, 0.45f).SetEase(Ease::OutBack);

    Result->SetActive(true);
    Rarity->Content = EnumLabel::GetBlindBoxRewardTypeLabel(find.BlindBoxRewardType);
    const bool isSkin = find.Reward.Type == GoalRewardType::ZombieSkin;
    const char* text = "[OpenBlindBoxDialog.NewLook]";
    // For a skin, the detail is its own name and the name is the unit's, so the skin comes first
    // and the unit goes below. Other rewards show the name and the amount on one line.
    RewardName->Content = isSkin ? look.Detail : Format("{0} {1}", look.Name, look.Detail);
    RewardDetail->Content = find.IsNew ? Format(Words(text), look.Name) : isSkin ? look.Name : "";
    // The pattern is child 0, so the third find, with index 2, fills child 3.
    if (m_Opened.Finds.size() > 1) Opened->Children()[index + 1]->Find<Image>("Icon")->Sprite = look.Icon;
    New->SetActive(find.IsNew);
    New->LocalScale = {};
    // The mark waits until the find has almost finished rising, which takes 0.45 seconds.
    TweenScale(*New, {1, 1, 1}, 0.3f).SetEase(Ease::OutBack).SetDelay(0.35f);
    Changed->SetActive(find.BlindBoxCoin > 0);
    Changed->Find<Text>("Text")->Content = CoinsFor(find);
    for (int paper = 1; paper <= 5; ++paper)
        BurstSparks(*Box, SpriteAtlas::Find(Format("capsule_paper{0}", paper)), IsRare(find) ? 14 : 5, 760);
    Game::Audio->PlayUISound(IsRare(find) ? AudioEnum::UISound_Victory : AudioEnum::UISound_UpgradeBtn);
}

void OpenBlindBoxDialog::ShowAll() {
    Box->SetActive(false);
    Result->SetActive(false);
    Opened->SetActive(false);
    JumpBtn->Owner().SetActive(false);
    RewardView->SetActive(true);
    int place = 0;
    // This goes through all finds, including those whose capsules were skipped.
    for (const BlindBoxRewardData& find : m_Opened.Finds) {
        Object& cell = Item->Clone(*Item->Parent());
        cell.SetActive(true);
        const RewardLook look = RewardLook::Of(find.Reward);
        cell.Find<Image>("Icon")->Sprite = look.Icon;
        // A duplicate skin shows the coins it became in place of its name, over a faded icon.
        cell.Find<Text>("Name")->Content = find.BlindBoxCoin > 0 ? CoinsFor(find) : look.Detail;
        if (find.BlindBoxCoin > 0) cell.Find<Image>("Icon")->SetAlpha(0.4f);
        cell.Find("New")->SetActive(find.IsNew);
        const Color light = LightOf(find.BlindBoxRewardType);
        // The strength from LightOf() is replaced here: the light is full for rare finds and
        // invisible for the rest.
        cell.Find<Image>("Light")->Color = {light.X, light.Y, light.Z, IsRare(find) ? 1.0f : 0.0f};
        cell.LocalScale = {};
        // The cells pop up in turn. The tenth starts after 0.36 seconds and is done at 0.61.
        TweenScale(cell, {1, 1, 1}, 0.25f).SetEase(Ease::OutBack).SetDelay(0.04f * static_cast<float>(place++));
    }
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
