/*
 * Keeps the main screen in step with the game by working out afresh, on every update, which
 * buttons, counters and tips are shown. No state is kept here, so nothing has to be told of a
 * change. The two place buttons exclude each other, and the way to the map can be held up by
 * ProcessLockEvent until a certain building is ordered.
 */
#include "home/HomeMenu.h"

#include "framework/audio/AudioComponent.h"
#include "home/MotherBaseController.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "home/team/EditTeamWindow.h"
#include "home/windows/StoreWindow.h"
#include "levels/LevelSystem.h"
#include "playerdata/UserData.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/TipDialog.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* BloodFirstKey = "[Main.b1c329891addf5ba6d9c44425905d2a2]";

void HomeMenu::OnCreate() {
    LevelMapButton->Clicked.Add(this, [] {
        // True means a tip was shown instead, so the player stays at home.
        if (ProcessLockEvent()) return;
        Game::Audio->PlayUISound(AudioEnum::UISound_OpenMap);
        LevelSystem::ChangePlace("see the map", LoadingStageType::MotherBase, &LevelSystem::LeaveMotherBase);
    });
    MotherBaseButton->Clicked.Add(this, [] {
        Game::Audio->PlayUISound(AudioEnum::UISound_EnterMotherBase);
        LevelSystem::ChangePlace("go home", LoadingStageType::Map, [] { LevelSystem::EnterMotherBase(); });
    });
}

void HomeMenu::OnUpdate() {
    const bool hasHome = UserData::Instance().AnalyzeData.GetBool("HasMotherBase");
    // Only the home scene has a controller, so its presence tells where the player is.
    const bool isAtHome = MotherBaseController::Current();
    const bool isBetweenBattles = !LevelAttempt::Current().IsInLevel;
    Bar->SetActive(hasHome && isBetweenBattles);
    OpenBlindBoxBtn->SetActive(hasHome && isBetweenBattles && !UserData::Instance().PlayerName.empty());
    for (const Ref<Object>& counter : Counters) counter->SetActive(isBetweenBattles);
    LevelMapButton->Owner().SetActive(isAtHome);
    MotherBaseButton->Owner().SetActive(!isAtHome);

    const LevelAttempt& attempt = LevelAttempt::Current();
    const bool isComic = attempt.Difficulty == Difficulty::Challenge; // played with what the player has brought
    StoreInBattle->SetActive(hasHome && attempt.IsLevelStart && !isComic);
    using enum UpgradeType;
    const bool canBuy = StoreWindow::CanBuy(Ability) || StoreWindow::CanBuy(Physique) || StoreWindow::CanBuy(Skill);
    for (const Ref<Object>& tip : StoreTips) tip->SetActive(canBuy);
    TeamTip->SetActive(EditTeamWindow::HasNews());
}

// Holds from the unlocking of level 4 until the Blood building is complete, when FindSite returns
// nothing. Its only caller is the map button, which OnUpdate shows only at home, where Current()
// exists.
bool HomeMenu::ProcessLockEvent() {
    constexpr int firstThatNeedsBlood = 4;
    const UserData& player = UserData::Instance();
    if (!std::ranges::count(player.UnlockLevelIds, firstThatNeedsBlood)) return false;
    MotherBaseEmptyBuilding* site = MotherBaseController::Current()->FindSite(MotherBaseBuildingType::Blood);
    if (!site) return false;
    TipDialog::Show(TipType::Tip, Words(BloodFirstKey), Bind(site, [site] {
                        // The money has to come before the tap, as the dialog that the tap leads
                        // to decides on opening whether its button works.
                        site->MaterialsSupplement();
                        site->Tap();
                    }));
    return true;
}

} // namespace Dusktide
