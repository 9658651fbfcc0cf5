#pragma once

#include "battle/ai/AlertIndicator.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "framework/core/KorvaneMonoBehavior.h"
#include "levels/RunTimeGoal.h"
#include "levels/hud/Countdown.h"
#include "levels/hud/Observer.h"
#include "levels/touch/UnitSlot.h"
#include "playerdata/Team.h"
#include "tables/player/Currency.h"
#include "ui/Dialog.h"
#include "ui/RightTip.h"
#include "ui/TopTip.h"
#include "ui/hud/CurrencyUI.h"

namespace Dusktide {

class CurrencyTipUISlot;

// The main screen: counters and buttons that stay for the whole run, and in battle the team, the goals and the time.
class Main final : public KorvaneFramework::Runtime::KorvaneMonoBehavior {
public:
    static inline Ref<UnitSlot> SelectUnitSlot; // whom a tap summons

    Ref<Object> EnergyCounter, TeamPanel;
    std::vector<Ref<CurrencyUI>> CurrencyUis; // energy, blood, brains
    Ref<RectTransform> Field;                 // where nothing covers the battle
    std::vector<Ref<UnitSlot>> Slots;
    Ref<Text> Cost; // of whom a tap summons
    Ref<Button> SettingsButton;

    // Outside of battles
    Ref<Button> SmartPhoneButton, StoreButton, EditTeamButton;
    Ref<Button> LevelMapButton, MotherBaseButton; // ways from the home base to the map and back
    Ref<Object> WindowsRoot, StandbyRoot;         // windows that are open, and those that wait
    Ref<Dusktide::TopTip> TopTip;

    Ref<Object> MissionGameObject; // everything about the level's goals
    Ref<Text> LevelName;
    std::vector<Ref<Text>> StageTimeTips; // gold, silver, copper
    Ref<Object> StageBar;                 // the way through their times
    Ref<Image> StageFill;
    std::vector<Ref<Image>> StageMarkers;
    Ref<Image> StageImage;           // the medal that can be won now, over its marker
    Ref<Text> StageTime, StageLimit; // the second is that of the medal
    Ref<Dusktide::Countdown> Countdown;
    Ref<RectTransform> GoalScrollView; // shows one goal, or all when the player has asked for more
    Ref<Object> GoalList, GoalHUDItemPrefab;
    Ref<Button> More;
    Ref<Text> MoreCount;
    Ref<Object> MoreArrow;
    Ref<Object> GoalIndicatorRoot, GoalIndicatorItem;
    Ref<Object> HeroHpHUDRoot, HeroHpHUDItem; // bosses
    std::vector<Ref<Text>> StatisticsInfo;    // zombies, humans, and who was bitten
    Ref<Dusktide::AlertIndicator> AlertIndicator;
    Ref<Button> SwitchGameSpeedBtn;
    Ref<Text> GameSpeedText, DoubleTime; // the second counts down what is left of the double speed

    Ref<Dusktide::Observer> Observer;
    Ref<Text> BattlePowerText;        // of the enemies, in test builds
    Ref<Text> PlayerBattlePowerText;  // outside of levels
    Ref<Dusktide::RightTip> RightTip; // counters and offers that come and go

    void RefreshTeam(const Team& team);
    void RefreshSelectUnit();
    void RefreshPlayerBattlePower();
    void OpenMenu();
    // Slides in a counter; there is one for each currency. onLoad gets nothing when it can't be shown.
    void ShowCurrency(CurrencyType type, const Tracked* owner, std::function<void(CurrencyTipUISlot*)> onLoad);
    void SwitchGameSpeed();

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;
    void OnDestroy() override;

private:
    Routine ManualUpdate();
    void CheckHasNewVersion();
    void Select(UnitSlot& slot);
    void HangCostTag();
    void RefreshPhoneState();
    void PauseBattle();

    void ListenToGoals();
    void AddMission(const RunTimeGoalPtr& goal);
    void AddIndicatorLogic(const RunTimeGoalPtr& goal, const GoalBindDataPtr& subGoal, Entity target);
    void RefreshMission();
    void RefreshMissionScrollRect();
    void RefreshStage();
    void RefreshLevelName();
    void RefreshStatistics();
    void PlaceStages();
    void DestroyAllMission();

    DialogHandle m_Menu;
    bool m_IsMissionOpen = false; // all goals are shown
};
REFLECT_DERIVED(Main, KorvaneFramework::Runtime::KorvaneMonoBehavior, EnergyCounter, CurrencyUis, TeamPanel, Field,
                Slots, Cost, SettingsButton, SmartPhoneButton, StoreButton, EditTeamButton, LevelMapButton,
                MotherBaseButton, WindowsRoot, StandbyRoot, TopTip, MissionGameObject, LevelName, StageTimeTips,
                StageBar, StageFill, StageMarkers, StageImage, StageTime, StageLimit, Countdown, GoalScrollView, More,
                MoreCount, MoreArrow, GoalList, GoalHUDItemPrefab, GoalIndicatorRoot, GoalIndicatorItem, HeroHpHUDRoot,
                HeroHpHUDItem, StatisticsInfo, AlertIndicator, SwitchGameSpeedBtn, GameSpeedText, DoubleTime, Observer,
                RightTip, BattlePowerText, PlayerBattlePowerText)

} // namespace Dusktide
