/*
 * Adds a choice of boosts to the defeat dialog and a button that restarts the level at once.
 * ChildInit offers the boosts that would do something, Choose keeps the selected one in
 * m_SelectAdsTypeIndex, and Restart either begins again directly or, with a boost chosen, goes
 * through SeeAds first.
 */
#include "battle/world/LevelAttempt.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/core/Format.h"
#include "engine/ui/Toggle.h"
#include "framework/audio/AudioComponent.h"
#include "levels/BattleFlow.h"
#include "levels/GoalComponent.h"
#include "levels/dialogs/LevelFailedDialog.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "ui/RewardVideo.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

struct Boost {
    const char* Name; // of its toggle
    void (*Apply)();  // to the battle that begins
};
// The order matters: entry n belongs to choice n + 1, and helps in ChildInit lists its conditions
// in the same order.
constexpr Boost Boosts[] = {
    {"DoubleBlood", [] { LevelAttempt::Current().BloodRatio = 2; }},
    {"DoubleEnergy", [] { LevelAttempt::Current().EnergyRatio = 1.5f; }},
    {"AddCdSpeed", [] { LevelAttempt::Current().SkillColdDownRatio = 0.5f; }},
};
constexpr int HelpOffer = 0;

} // namespace

void LevelFailedHelpDialog::ChildInit() {
    for (int boost = 1; boost <= std::ssize(Boosts); ++boost)
        Group->Find<Toggle>(Boosts[boost - 1].Name)->Changed.Add(this, [=, this](bool isOn) { Choose(boost, isOn); });
    const bool helps[] = {UserDataModifySystem::CanEarn(CurrencyType::Blood),
                          UserDataModifySystem::CanEarn(CurrencyType::Energy),
                          UserData::Instance().EquipCharacterSkill.HasAny()};
    for (size_t boost = 0; boost < std::size(Boosts); ++boost) Group->Find(Boosts[boost].Name)->SetActive(helps[boost]);
    if (!AreFilmsShown() || std::ranges::count(helps, true) == 0) TakeHelpAway();
    UpgradeAdsIcon();
    RestartButton->Clicked.Add(this, [this] { Restart(); });
}

// The paper is as much shorter, and its upper edge stays where it is.
void LevelFailedHelpDialog::TakeHelpAway() {
    // With its pivot in the middle, a paper 900 high around 0 becomes 700 high around 100, and the
    // upper edge stays at 450.
    constexpr float height = 200;
    Group->SetActive(false);
    Owner().Find("Dialog/Help")->SetActive(false);
    RectTransform& paper = *Owner().Find("Dialog")->Rectangle;
    paper.SizeDelta.Y -= height;
    paper.AnchoredPosition.Y += height / 2;
}

void LevelFailedHelpDialog::Choose(int boost, bool isOn) {
    // Any toggle going off clears the choice, so when the second replaces the first, the off has
    // to come before the on: 1, 0, 2. The other way round ends at 0.
    m_SelectAdsTypeIndex = isOn ? boost : 0;
    Group->Find(Boosts[boost - 1].Name)->Find<Image>("Bg")->Sprite =
        SpriteAtlas::Find(Format("button_dieAD_{0}", isOn ? "Active" : "Disabled"));
    UpgradeAdsIcon();
}

void LevelFailedHelpDialog::UpgradeAdsIcon() {
    RestartButton->Owner().Find("Label/AdsIcon")->SetActive(m_SelectAdsTypeIndex != 0);
}

void LevelFailedHelpDialog::Restart() {
    Game::Audio->PlayUISound(AudioEnum::UISound_StoreBtn);
    if (m_SelectAdsTypeIndex != 0) return SeeAds();
    BattleFlow::RestartLevel();
    Dispose();
}

// Bound to the dialog: whoever has left meanwhile isn't called back into the battle.
void LevelFailedHelpDialog::SeeAds() {
    ShowRewardVideo(this, HelpOffer, [this, boost = &Boosts[m_SelectAdsTypeIndex - 1]] {
        // Apply writes to LevelAttempt::Current(), so it is handed over for the new battle and not
        // called here. boost points into the static table and stays valid without the dialog.
        Game::Goal->OnRestartAdsReward = [boost] { boost->Apply(); };
        BattleFlow::RestartLevel();
        Dispose();
    });
}

} // namespace Dusktide
