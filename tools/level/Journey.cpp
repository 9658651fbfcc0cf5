/*
 * Plays the campaign in a hidden window, level after level, and prints how each fight went.
 * PlayUntil is the loop: it fights while a battle runs undisturbed, otherwise lets React answer
 * whatever lies on top, and at home does one errand at a time through Live before Travel goes to
 * the next level. Steps may stop halfway when something comes between, since the next round looks
 * at the screen again. What to do is decided from UserData and the tables, while taps and drags go
 * through Hand.
 */
#include "level/Journey.h"

#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/app/Platform.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/ecs/Loop.h"
#include "game/cheats/LevelJump.h"
#include "home/BuildingCost.h"
#include "home/MotherBaseController.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "home/windows/BuildingWindow.h"
#include "home/windows/StoreWindow.h"
#include "level/Curve.h"
#include "level/Hand.h"
#include "level/LevelPlay.h"
#include "level/SimplePlayer.h"
#include "levels/BattleFlow.h"
#include "levels/LevelSystem.h"
#include "levels/map/LevelScene.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/StoryLock.h"
#include "ui/Windows.h"
#include "ui/hud/HUDComponent.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

using namespace Dusktide;
using Hand::CanTouch;
using Hand::Pause;

namespace {

// What lies over everything else and wants an answer. The first that can be touched gets one.
constexpr const char* Questions[] = {
    "AdVideo/Close",
    "Title/Canvas/Enter",
    "PlacementTipDialog/Exit",
    "SayDialog/Choices/Choice",
    "SayDialog/Tap",
    "GuideHint/Spot",
    "SpeedDoubleAdDialog/Dialog/Free",
    "NewsDialog/Info/Button",
    "NewsDialog/Tap",
    "LevelDialog/Dialog/Attack",
    "LevelFailedHelpDialog/Dialog/Restart",
    "LevelFailedDialog/Dialog/Continue",
    "BulidingDataDialog/Dialog/Construct",
    "OfflineRewardAdDialog/Dialog/Claim",
    "NewSkinDialog/Dialog/Continue",
    "ZombieUpGradeShowDialog/GetNewSkinPanel/EnterBtn",
    "ConceptGameDialog/Reward/Dialog/Enter",
    "ConceptGameDialog/Guide/Click",
    "ConceptGameDialog/Scene/Button",
    "DrawIdeaFragmentBlanketDialog/Dialog/Cards/Girl/Start",
    "TipDialog/Dialog/Buttons/Button",
    "Dialog/Continue", // of announcements
};

// The first chapter with an unfinished campaign level decides, and in it the lowest Order; Order
// is not compared across chapters. Null when the campaign is finished.
const LevelDataConfig* NextLevel() {
    const LevelDataConfig* next = nullptr;
    const UserData& player = UserData::Instance();
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs) {
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.IsOfCampaign() && !player.GetCompleteLevelDetail(level.Id) &&
                (!next || level.Order < next->Order))
                next = &level;
        if (next) break;
    }
    return next;
}

// A kind without an entry counts as 0.
int LevelsOf(UpgradeType type) {
    const auto& levels = UserData::Instance().UpgradeTypeTotalLevel;
    const auto found = levels.find(type);
    return found == levels.end() ? 0 : found->second;
}

// The id must be in the table, since the found entry is dereferenced directly.
const UpgradeEffectConfig& FindUpgrade(int id) {
    return *std::ranges::find(ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs, id,
                              &UpgradeEffectConfig::Id);
}

// Null when nothing of this kind can be bought now, which ends the shopping in BuyStrength. At
// equal prices the earlier entry stays.
const UpgradeEffectConfig* CheapestOf(UpgradeType type) {
    const UpgradeEffectConfig* cheapest = nullptr;
    for (const UpgradeEffectConfig& upgrade : ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs)
        if (upgrade.UpgradeType == type && UpgradeOffer::CanBuy(upgrade) &&
            (!cheapest || UpgradeOffer::PriceOf(upgrade) < UpgradeOffer::PriceOf(*cheapest)))
            cheapest = &upgrade;
    return cheapest;
}

// The base alone is not enough: the story must not hold the interface, and nothing may lie over
// the map button.
bool IsAtHome() {
    return MotherBaseController::Current() && !StoryLock::Holds(StoryLock::Hud) && CanTouch("Menu/Bar/LevelMap");
}

} // namespace

Journey::Journey(const std::filesystem::path& player, Int2 pixels, std::filesystem::path pictures)
    : m_Window(Window::Kind::Hidden, pixels), m_Pictures(std::move(pictures)) {
    if (!m_Pictures.empty()) std::filesystem::create_directories(m_Pictures);
    Threads::SetCount(1); // many of them play side by side
    // The player's folder, the clock, the language and the seeds are set before the title scene
    // loads, so that it already starts with them. The seeds are fixed, so each journey begins with
    // the same random state.
    Files::SetDataFolder(player);
    Time::StartScriptClock();
    Platform::SetLanguage(SystemLanguage::English);
    Random::Shared() = Random(1);
    World::Current().Seed(1);
    Assets::LoadScene("Scene/Title.scene");
}

Journey::~Journey() { Application::Close(); }

// Answers questions until the opening is seen, then jumps home. The player is grown only once the
// home can be used.
void Journey::StartBefore(int level) {
    while (!Hand::Sees("Opening")) {
        React();
        Pause(0.5f);
    }
    LevelJump::GoHomeBefore(*ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(level));
    while (!IsAtHome()) Pause(0.5f);
    GrowPlayer(level);
    UserData& player = UserData::Instance();
    // Set after GrowPlayer, so it replaces whatever money was left there.
    player.SetCurrencyValue(CurrencyType::Money, 200); // the rest was spent on all that stands there
    player.Update();
}

// Returns at home, before the wanted level is entered, or when the campaign has no more levels.
// Throws after 60 idle rounds in a row; anything done sets the count back to 0.
void Journey::PlayUntil(int level) {
    constexpr int patience = 60; // seconds without anything to do
    for (int idle = 0; idle < patience;) {
        // A dialog or a guide's spot over the battle goes to React instead, because Fight answers
        // neither.
        if (LevelAttempt::Current().IsLevelStart && Game::HUD->DialogRoot->Children().empty() &&
            !CanTouch("GuideHint/Spot")) {
            Fight();
            idle = 0;
        } else if (React()) {
            idle = 0;
        } else if (IsAtHome()) {
            idle = 0;
            // After an errand the loop starts over, so that React sees first what the errand has
            // opened.
            if (Live()) continue;
            const LevelDataConfig* next = NextLevel();
            // Coming home again after a defeat gives the same next level, which is not printed
            // twice.
            if (next && next->Id != m_Printed) Print(next->Id);
            if (!next || next->Id == level) return;
            Travel(next->Id);
        } else {
            constexpr int glance = 3;
            Pause(1);
            if (++idle % glance == 0) Picture(); // what goes by itself wants to be seen too
        }
    }
    Picture();
    throw std::runtime_error("there is nothing more to do");
}

// Looks again after the wait, since the element may have gone or been covered meanwhile; then
// nothing is tapped and nothing thrown. Callers report something done all the same and the next
// round decides anew.
void Journey::Touch(const std::string& path) {
    Pause(0.7f);
    Picture();
    if (CanTouch(path)) Hand::Tap(path);
}

// Does nothing without a folder. Pictures are numbered from 0001.png on.
void Journey::Picture() {
    if (m_Pictures.empty()) return;
    // Room for the largest int: ten digits, ".png" and the terminator make 15.
    char name[16];
    std::snprintf(name, sizeof name, "%04d.png", ++m_Shots);
    // The quotes keep a path with spaces in one piece.
    Hand::Do("shot \"" + (m_Pictures / name).string() + '"');
}

// Does at most one thing and tells whether it did. The special cases come first because a single
// tap from the list of questions would not settle them; closing windows comes last, so an answer
// goes before an exit.
bool Journey::React() {
    if (CanTouch("RegisterAccountDialog/Dialog/Name")) {
        Touch("RegisterAccountDialog/Dialog/Name");
        if (!CanTouch("RegisterAccountDialog/Dialog/Ok")) return true; // it went with the phone
        Hand::Do("type Grue");
        Touch("RegisterAccountDialog/Dialog/Ok");
        return true;
    }
    // This hint wants a card dragged into a slot, which a tap cannot do.
    if (Hand::Sees("EditTeamWindow/GuideHint") && CanTouch("EditTeamWindow/Cards/Viewport/Content/Cell/1")) {
        Touch("EditTeamWindow/Title");
        Hand::Do("drag EditTeamWindow/Cards/Viewport/Content/Cell/1 EditTeamWindow/Slots/1");
        return true;
    }
    // Sees is enough here: CanTouch would probe the centre of the background, while the tap goes
    // to a fixed point near the bottom edge.
    if (Hand::Sees("LevelCompleteDialog/CloseBackground")) {
        Picture();
        Hand::Do("tap 540,150"); // anywhere beside the sheet
        return true;
    }
    for (const char* question : Questions)
        if (CanTouch(question)) return Touch(question), true;
    if (MotherBaseController::Current() && Hand::Sees("Phone/Call") && CanTouch("Menu/Bar/Phone"))
        return Touch("Menu/Bar/Phone"), true;
    // While the story holds the interface, open windows are left alone.
    if (!Windows::WindowsRoot || StoryLock::Holds(StoryLock::Hud)) return false;
    for (const char* close : {"SmartPhoneWindow/Phone/Close", "UnitProfileDialog/Dialog/Close"})
        if (CanTouch(close)) return Touch(close), true;
    // Returns right after the first tap, so the list of windows is not walked further once it may
    // have changed.
    for (const Object* window : Windows::WindowsRoot->Children())
        for (const char* name : {"/ExitButton", "/Exit"})
            if (CanTouch(window->Name + name)) return Touch(window->Name + name), true;
    return false;
}

// One thing to do at home; false when everything is done.
bool Journey::Live() {
    if (UserData::Instance().PlayerName.empty()) return Touch("Menu/Bar/Phone"), true;
    // The order is the priority, and the first errand that finds something to do ends the round:
    // new buildings, then body and mind, then the zombie, then what stands already.
    return Build() || BuyStrength() || RaiseZombie() || UseBuildings();
}

bool Journey::Build() {
    for (const auto& [building, config] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables) {
        const MotherBaseEmptyBuilding* site = MotherBaseController::Current()->FindSite(building);
        // Passes over buildings without a site, sites that are not shown yet and those he cannot
        // pay for.
        if (!site || !site->Owner().IsActiveInHierarchy() || !CanConstruct(config)) continue;
        Hand::Show(site->Owner().WorldPosition().Xy());
        // Only touches the site. The Construct button is among the questions, so React presses it
        // in a following round.
        Touch(site->Owner().Parent()->Name + "/Site");
        Pause(2);
        return true;
    }
    return false;
}

// Not when the story comes between.
bool Journey::Open(const std::string& button, const std::string& window) {
    Touch("Menu/Bar/" + button);
    Pause(1.5f);
    // False is no failure: callers answer true to it, so PlayUntil lets React clear the way and
    // comes back to the errand.
    return CanTouch(window + "/ExitButton");
}

bool Journey::BuyStrength() {
    // Serves one tab per call: after the purchases for the body the window is closed, and the mind
    // waits for a later round.
    for (const auto& [type, tab] :
         {std::pair(UpgradeType::Physique, "Physique"), std::pair(UpgradeType::Ability, "Ability")}) {
        if (!CheapestOf(type)) continue;
        if (!Open("Store", "StoreWindow")) return true;
        Hand::Tap(std::string("StoreWindow/Tabs/") + tab);
        // Asked again after each purchase, since money and prices may have changed.
        while (const UpgradeEffectConfig* upgrade = CheapestOf(type)) {
            Pause(0.4f);
            if (!CanTouch("StoreWindow/ExitButton")) return true; // something is announced
            Hand::TapInList("StoreWindow/Items/Viewport/Content/" + std::to_string(upgrade->Id) + "/UpgradeButton");
        }
        Pause(0.6f);
        Touch("StoreWindow/ExitButton");
        Pause(1);
        return true;
    }
    return false;
}

// Needs a zombie that can be upgraded, a level below the player's maximum, and enough of both
// currencies; otherwise the window is not opened at all.
bool Journey::RaiseZombie() {
    constexpr int ordinary = 10000;
    const ZombieDetailData& zombie = *UserData::Instance().GetZombieDetailData(ordinary);
    const auto [inspiration, stardust] = zombie.GetUpgradeCost();
    const UserData& player = UserData::Instance();
    if (!zombie.CanUpgrade() || zombie.Level >= static_cast<int>(player.GetStatValue(StatType::ZombieMaxLevel)) ||
        !player.CanAfford(CurrencyType::Inspiration, inspiration) ||
        !player.CanAfford(CurrencyType::Stardust, stardust))
        return false;
    if (!Open("EditTeam", "EditTeamWindow")) return true;
    Touch("EditTeamWindow/Cards/Viewport/Content/Cell/0");
    Pause(1);
    Touch("UnitProfileDialog/Dialog/Tabs/Upgrade");
    Touch("UnitProfileDialog/Dialog/UpgradePanel/Button");
    Pause(5);
    Picture();
    // The dialog and the window stay open; React closes them one after the other in the next
    // rounds.
    return true;
}

// What buildings offer, then their next level. Sites that are still waiting for money come first.
bool Journey::UseBuildings() {
    UserData& player = UserData::Instance();
    const MotherBaseController& home = *MotherBaseController::Current();
    // Money set aside for sites that are shown but not built. With sites of 300 and 200 waiting,
    // an upgrade for 100 is bought only from 600 on.
    double savings = 0;
    for (const auto& [type, config] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables)
        if (const auto* site = home.FindSite(type); site && site->Owner().IsActiveInHierarchy())
            for (const auto& [currency, count] : config.ConstructionCurrencyCost)
                if (currency == CurrencyType::Money) savings += static_cast<double>(count);
    const auto canSpend = [&](double money) { return player.GetCurrencyValue(CurrencyType::Money) >= money + savings; };

    for (const MotherBaseBuilding* building : home.Owner().GetAllInChildren<MotherBaseBuilding>()) {
        const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building->BuildingType);
        // Only finished buildings can be visited.
        if (!config || !player.IsBuildingConstructionComplete(building->BuildingType)) continue;
        const std::string window = std::string(EnumName(building->BuildingType)) + "BuildingWindow";
        // Opens the building's window and taps a button in it. If the window does not come up, the
        // tap is skipped and the visit still counts as something done.
        const auto visit = [&](const std::string& button) {
            Hand::Show(building->Owner().WorldPosition().Xy());
            Touch(building->Owner().Parent()->Name + "/Building");
            Pause(1.5f);
            if (CanTouch(window + "/ExitButton")) Hand::TapInList(window + "/" + button);
            Pause(0.5f);
            Picture();
        };
        const int level = player.MotherBaseBuildingLevelDic.at(building->BuildingType);
        for (const MotherBaseBuildingUpgradeConfig& step : config->UpgradeConfigs)
            for (const int id : step.UpgradeItem) {
                const UpgradeEffectConfig& upgrade = FindUpgrade(id);
                // Skips what a later level of the building unlocks, what is at its maximum and
                // what he cannot afford. The savings hold back only upgrades paid in money.
                if (step.Level > level || player.GetUpgradeLevel(id) >= upgrade.MaxLevel ||
                    !UpgradeOffer::CanAfford(upgrade) ||
                    (upgrade.CostCurrencyType == CurrencyType::Money && !canSpend(UpgradeOffer::PriceOf(upgrade))))
                    continue;
                return visit("Items/Viewport/Content/" + std::to_string(id) + "/UpgradeButton"), true;
            }
        // The building's own next level is considered after its items. The first entry of the cost
        // is the one weighed against money and savings, so the list must not be empty and money
        // belongs in front.
        const auto* next = config->NextStep(level);
        if (next && CanAffordAll(next->UpgradeCurrencyCost) &&
            canSpend(static_cast<double>(next->UpgradeCurrencyCost.front().Count)))
            return visit("Upgrade/Button"), true;
    }
    return false;
}

// Tries until a level has been chosen, at most 60 times. It may return without one; PlayUntil then
// goes on from whatever is on the screen.
void Journey::Travel(int level) {
    constexpr int patience = 60;
    const std::string sign = "LevelMap/Map/Level" + std::to_string(level) + "/Sign";
    Touch("Menu/Bar/LevelMap");
    for (int tries = 0; tries < patience && !LevelAttempt::Current().Level; ++tries) {
        Pause(1.5f);
        // React comes first because it also presses Attack in the level's dialog, which finishes
        // the way begun by touching the sign.
        if (React() || StoryLock::Holds(StoryLock::Touch) || !LevelScene::IsLevelMapVisible()) continue;
        const auto point = LevelScene::Current->SignDictionary.find(level); // it may still be loading
        if (point == LevelScene::Current->SignDictionary.end() || !point->second) {
            constexpr int enough = 5; // he left before he was told of it
            // Going home gives PlayUntil a fresh start, in which the map is opened again.
            if (tries > enough && CanTouch("Menu/Bar/MotherBase")) return Touch("Menu/Bar/MotherBase");
            continue;
        }
        Hand::Show(point->second->WorldPosition().Xy());
        Touch(sign);
    }
}

// Called only while a level runs, so LevelAttempt has its Level.
void Journey::Fight() {
    const int level = LevelAttempt::Current().Level->Id;
    if (WinsAtOnce) {
        Pause(1);
        Picture();
        // Asked again after the pause, in which the battle may have ended by itself.
        if (LevelAttempt::Current().IsLevelStart) BattleFlow::BattleSuccess();
        return;
    }
    // Tries are counted for the level fought last; another level starts at 0.
    if (std::exchange(m_Fought, level) != level) m_Tries = 0;
    // Each finished try moves on to the next way, beginning with SaveThenPour and wrapping around
    // at Ways. The try's number is also the seed, so repeated ways do not start with the same one.
    const auto way = static_cast<SimplePlayer::Way>((SimplePlayer::SaveThenPour + m_Tries) % SimplePlayer::Ways);
    SimplePlayer player(way, static_cast<unsigned>(m_Tries));
    const float shots[] = {1, 15, 40, 80, 120};
    const float* shot = shots;
    const auto isFighting = [] {
        return LevelAttempt::Current().IsLevelStart && Game::HUD->DialogRoot->Children().empty();
    };
    for (int frame = 0; isFighting(); ++frame) {
        // Asked once, in frame 30, and only if the speed is still single and some doubled time is
        // left, since the button would otherwise be tapped for nothing.
        if (frame == 30 && TimeSystem::GameSpeed == 1 && UserData::Instance().DoubleSpeedRemaining > 0)
            Hand::Tap("Main/Speed");
        // Measured in the battle's own time; at most one picture is taken per round of the loop.
        if (shot != std::end(shots) && LevelAttempt::Current().LevelAnalyzeData.LevelTime > *shot) {
            Picture();
            ++shot;
        }
        const auto place = player.NextTap();
        if (!place) {
            // Without a tap the battle has to be moved on from here, or it would stand still.
            LevelPlay::Step(false);
            continue;
        }
        // The place may stay out of reach even after Show, at the edge of the map for example;
        // then this tap is dropped.
        if (!Hand::IsInReach(*place)) Hand::Show(*place);
        if (Hand::IsInReach(*place)) Hand::Do("tap world " + std::to_string(place->X) + "," + std::to_string(place->Y));
    }
    // Leaving the loop with the level still running means that a dialog is open. The try is not
    // counted, so the next call goes on with the same way and seed.
    if (LevelAttempt::Current().IsLevelStart) return; // something else wants an answer
    ++m_Tries;
    std::printf("%d: %s with %d killed after %.0f s by the way \"%s\"\n", level,
                UserData::Instance().GetCompleteLevelDetail(level) ? "won" : "lost",
                LevelAttempt::Current().LevelAnalyzeData.KillCount,
                static_cast<double>(LevelAttempt::Current().LevelAnalyzeData.LevelTime), SimplePlayer::Names[way]);
    std::fflush(stdout);
}

void Journey::Print(int level) {
    m_Printed = level;
    const UserData& player = UserData::Instance();
    // Null for levels that nobody expects; zeros are printed then.
    const Expected* expected = FindExpected(level);
    const auto owned = [&](CurrencyType type) { return player.GetCurrencyValue(type); };
    std::printf("before %d: body %d, mind %d, base %d, zombie %d; expected %d, %d, %d, %d; blood %.0f, brains %.0f, "
                "money %.0f, inspiration %.0f, stardust %.0f, tissue %.0f, bricks %.0f\n",
                level, LevelsOf(UpgradeType::Physique), LevelsOf(UpgradeType::Ability), LevelsOf(UpgradeType::Building),
                player.ZombieDetailDic.at(10000).Level, expected ? expected->Body : 0, expected ? expected->Mind : 0,
                expected ? expected->Base : 0, expected ? expected->Zombie : 0, owned(CurrencyType::Blood),
                owned(CurrencyType::Brain), owned(CurrencyType::Money), owned(CurrencyType::Inspiration),
                owned(CurrencyType::Stardust), owned(CurrencyType::BiologicalMaterial),
                owned(CurrencyType::BuildingMaterial));
    std::fflush(stdout);
}
