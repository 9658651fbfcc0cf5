/*
 * Plays a timed show of the zombie growing, and then goes through the list of new skins.
 * UpDateUpgradeEffect is a routine that starts tweens and waits them out; its last tween calls
 * UpDateNewSkin. From there on the player sets the pace: each press of the panel's button closes
 * the panel and calls UpDateNewSkin again. m_SkinIndex remembers how far the list has been shown,
 * and the dialog disposes of itself at its end.
 */
#include "home/team/ZombieUpGradeShowDialog.h"

#include "engine/core/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/units/UnitSkinDatabase.h"
#include "ui/widgets/Sparks.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
void ZombieUpGradeShowDialog::Init(const std::any& userData) {
    // The caller must pass exactly a ZombieUpGradeShowData, as any_cast throws on any other type.
    m_Data = std::any_cast<ZombieUpGradeShowData>(userData);
    auto& icon = *Owner().Find<Image>("Dialog/Icon");
    icon.Sprite = SpriteAtlas::Find(m_Data.ZombieSprite);
    icon.SetNativeSize();
    Owner().Find<Button>("GetNewSkinPanel/EnterBtn")->Clicked.Add(this, [this] {
        Game::Audio->PlayUISound(AudioEnum::UISound_IronBtn);
        // The next skin is filled in once the panel has shrunk to nothing, so its contents don't
        // change before the player's eyes.
        TweenScale(*Owner().Find("GetNewSkinPanel"), {0, 0, 0}, 0.3f).OnComplete([this] { UpDateNewSkin(); });
    });
}

void ZombieUpGradeShowDialog::OnOpen() {
    FadeIn();
    Start(UpDateUpgradeEffect());
}

Routine ZombieUpGradeShowDialog::UpDateUpgradeEffect() {
    Object& dialog = *Owner().Find("Dialog");
    Object& icon = *dialog.Find("Icon");
    auto& title = *dialog.Find<Text>("Title");
    auto& effect = *Owner().Find<Image>("Effect");
    ShakeRotation(icon, 0.8f, {0, 0, 12}, 12, 90, false);
    TweenScale(icon, {1.7f, 2.1f, 1}, 0.8f).SetEase(Ease::InQuad);
    // As long as the shaking and the growing above, so that the stamp falls when both are done.
    co_await RealSeconds(0.8f);

    Game::Audio->PlayUISound(AudioEnum::UISound_Stamp);
    TweenAlpha(effect, 1, 0.15f).OnComplete([&] { TweenAlpha(effect, 0, 0.4f); });
    co_await RealSeconds(0.15f);
    // Whatever still moves the icon has to stop first, or it would write over the rotation and
    // scale set below.
    KillTweens(&icon);
    icon.LocalRotation = {};
    icon.LocalScale = {2, 2, 1};
    PunchScale(icon, {0.5f, 0.5f, 0}, 0.6f, 4);
    dialog.Find("Rays")->SetActive(true);
    BurstSparks(icon, SpriteAtlas::Find("mark_up_gold"), 16, 420);
    TweenText(title, Format("Lv.{0}  ->  Lv.{1}", m_Data.NowLevel, m_Data.NowLevel + 1), 0.6f).SetEase(Ease::Linear);
    // The punch and the text take 0.6 seconds each, which leaves a full second to read the new
    // level.
    co_await RealSeconds(1.6f);
    TweenScale(dialog, {0, 0, 0}, 0.3f).OnComplete([this] { UpDateNewSkin(); });
}

void ZombieUpGradeShowDialog::UpDateNewSkin() {
    const UnitSkinDataConfig* unit = ConfigComponent::Get<UnitSkinDatabase>()->FindUnitSkin(m_Data.ZombieId);
    if (!unit || m_SkinIndex >= m_Data.UnLockSkinList.size()) return Dispose();
    // The index moves on before the row is looked up, so an id without a row is skipped and not
    // tried for ever. With the ids 3 and 9, of which 9 has no row, skin 3 is shown and the next
    // press ends the dialog.
    const UnitSkinSpriteConfig* skin = unit->FindSkinSpriteConfig(m_Data.UnLockSkinList[m_SkinIndex++]);
    if (!skin) return UpDateNewSkin();
    Object& panel = *Owner().Find("GetNewSkinPanel");
    auto& icon = *panel.Find<Image>("SkinIcon");
    icon.Sprite = skin->UnitSprites.empty() ? nullptr : SpriteAtlas::Find(skin->UnitSprites[0]);
    icon.SetNativeSize();
    panel.Find<Text>("Name")->Content = skin->SkinName;
    panel.Find<Text>("Desc")->Content = skin->Desc;
    panel.SetActive(true);
    // The tween starts from the present scale, so the panel is set to nothing first.
    panel.LocalScale = {0, 0, 0};
    TweenScale(panel, {1, 1, 1}, 0.4f).SetEase(Ease::OutBack);
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperDialogShow);
}

} // namespace Dusktide
