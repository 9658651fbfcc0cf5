/*
 * Keeps the lasting part of the main screen in step with the game: what is visible, which unit is
 * chosen and when the settings open. OnCreate publishes the screen as Game::MainHUD and connects
 * the buttons, OnStart adds the listeners for goals, and OnUpdate sets visibility and places from
 * the current LevelAttempt. A choice goes through Select into the static SelectUnitSlot, from
 * where RefreshSelectUnit and HangCostTag read it. OpenMenu serves both the button and the
 * player's return to the app.
 */
#include "levels/hud/Main.h"

#include "battle/combat/EntityBattlePowerSystem.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/net/ServerComponent.h"
#include "framework/utility/Coroutine.h"
#include "levels/BattleFlow.h"
#include "levels/LevelSystem.h"
#include "levels/dialogs/SpeedDoubleAdDialog.h"
#include "levels/hud/PauseMenu.h"
#include "levels/map/LevelScene.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/units/UnitDatabase.h"
#include "ui/StoryLock.h"
#include "ui/Windows.h"
#include "ui/hud/CurrencyTipUISlot.h"
#include "ui/hud/HUDComponent.h"
#include "ui/settings/SettingDialog.h"

// What the main screen always shows, and the team. MainBattle.cpp has the rest of the battle.

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

// From the tap on: a slow phone still has to load the menu.
Routine HoldBattleFor(DialogHandle menu) {
    // As a local of the coroutine it lives across the wait and ends when the menu has closed.
    const TimeSystem::Hold hold;
    co_await Closed(menu);
}

} // namespace

void Main::OnCreate() {
    Game::MainHUD = this;
    Windows::WindowsRoot = WindowsRoot;
    Windows::StandbyRoot = StandbyRoot;
    const auto obey = [this] { Get<CanvasGroup>()->Interactable = !StoryLock::Holds(StoryLock::Hud); };
    StoryLock::OnChanged.Add(this, obey);
    // Called once by hand, for a lock that is already held when the screen is made.
    obey();
    CheckHasNewVersion();
    Application::PlayerIsBack.Add(this, [this] { PauseBattle(); });
    SettingsButton->Clicked.Add(this, [this] { OpenMenu(); });
    SwitchGameSpeedBtn->Clicked.Add(this, [this] { SwitchGameSpeed(); });
    More->Clicked.Add(this, [this] {
        m_IsMissionOpen = !m_IsMissionOpen;
        RefreshMissionScrollRect();
    });
    for (const Ref<UnitSlot>& slot : Slots)
        slot->Toggle->Changed.Add(this, [this, slot](bool isOn) {
            if (isOn) Select(*slot);
        });
}

// The settings offer it. Whatever else a server or a hotel's login page says is no version.
void Main::CheckHasNewVersion() {
    if (!Game::Server) return;
    const auto platform = EnumName(BuildConfiguration::Instance().MarketPlatform);
    const HttpRequest request = Game::Server->Post("getTheLatestVersionCode", {{"marketPlatform", platform}});
    request.OnComplete(this, [](const HttpReply& reply) {
        // Cuts blanks and line ends, so "1.2.0" with a line break becomes "1.2.0". If there is
        // nothing else, npos + 1 wraps to 0 and the text is empty.
        const std::string version = reply.Body.substr(0, reply.Body.find_last_not_of(" \r\n") + 1);
        const bool isVersion = version.find_first_not_of("0123456789.") == version.npos;
        if (!reply.Failed() && isVersion) SettingDialog::OnlineVersion = version;
    });
}

void Main::OnStart() {
    SpawnQuad::Instance().VirtualCamera->Window = Field;
    ListenToGoals();
    RegisterUIMessageReceiver("ChangeLanguage", [this] {
        RefreshSelectUnit();
        RefreshPlayerBattlePower();
    });
    BattlePowerText->Owner().SetActive(BuildConfiguration::Instance().BuildForTest);
    Start(ManualUpdate());
}

void Main::OnDestroy() {
    // Another screen may have taken this place in the meantime, and its pointer has to stay.
    if (Game::MainHUD == this) Game::MainHUD = nullptr;
    KorvaneMonoBehavior::OnDestroy();
}

// Pop-ups move in steps of their own: as fast while the battle is paused or doubled.
Routine Main::ManualUpdate() {
    constexpr float step = 0.03f;
    while (true) {
        AdvanceManualTweens(step);
        co_await RealSeconds(step);
    }
}

void Main::RefreshTeam(const Team& team) {
    const UnitDatabase& units = *ConfigComponent::Get<UnitDatabase>();
    UnitSlot* first = nullptr;
    for (size_t i = 0; i < Slots.size(); ++i) {
        UnitSlot& slot = *Slots[i];
        // A team may be shorter than the row of slots; -1 marks those left empty, and they get no
        // unit.
        const int id = i < team.UnitIds.size() ? team.UnitIds[i] : -1;
        slot.UpdateData(id == -1 ? nullptr : units.FindUnit(id));
        if (!first && slot.UnitId != -1) first = &slot;
    }
    // With an empty team the former choice stays as it was.
    if (!first) return;
    first->Toggle->SetOn(true);
    // Called directly as well, so that the choice doesn't depend on the toggle reporting a change,
    // as when it was on already.
    Select(*first);
}

void Main::Select(UnitSlot& slot) {
    Main::SelectUnitSlot = &slot;
    RefreshSelectUnit();
    // Lowers every slot before the chosen one is raised. The toggles are set silently, since the
    // handler from OnCreate would call Select again.
    for (const Ref<UnitSlot>& other : Slots) {
        other->Toggle->SetOnSilently(other.Get() == &slot); // their group sleeps while nobody sees them
        other->Toggle->Owner().Rectangle->AnchoredPosition.Y = 0;
    }
    constexpr float raised = 12;
    slot.Toggle->Owner().Rectangle->AnchoredPosition.Y = raised;
    PunchScale(slot.Toggle->Owner(), {0.08f, 0.08f, 0}, 0.3f, 1);
}

void Main::RefreshSelectUnit() {
    const UnitSlot* slot = Main::SelectUnitSlot.Get();
    if (!slot) return;
    const UnitDataConfig* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(slot->UnitId);
    Cost->Content = unit ? Format("{0}: {1}", unit->Name, unit->EnergyCost) : "";
    Cost->Owner().Parent()->SetActive(unit);
}

// Over the chosen slot, which moves with the size of the window, and within the screen.
void Main::HangCostTag() {
    const auto chosen = std::ranges::find(Slots, Main::SelectUnitSlot);
    if (chosen == Slots.end()) return;
    const Object& slot = (*chosen)->Owner();
    RectTransform& tag = *Cost->Owner().Parent()->Rectangle;
    const float margin = tag.Size().X / 2 + 20;
    // Adding half the parent's width turns a place counted from the middle into one counted from
    // the left edge: in a panel of 1000, -450 becomes 50. A tag 200 wide has a margin of 120, and
    // so is moved to 120.
    const float at = slot.Rectangle->LocalPosition().X + slot.Parent()->Rectangle->Size().X / 2;
    // The panel must be at least 40 wider than the tag, or the bounds of clamp would cross.
    tag.AnchoredPosition.X = std::clamp(at, margin, TeamPanel->Rectangle->Size().X - margin);
}

void Main::RefreshPlayerBattlePower() {
    if (LevelAttempt::Current().IsInLevel) return;
    PlayerBattlePowerText->Content =
        Format(Words("[Main.PlayerBattlePower]"), EntityBattlePowerSystem::GetPlayerBattlePower());
}

// Nobody wants to come back into a running fight. What the story shows can't be covered, and goes on.
void Main::PauseBattle() {
    // A time scale of zero means that the battle is held already, and no menu is needed.
    const bool isBattleOn = LevelAttempt::Current().IsLevelStart && TimeSystem::GameTimeScale() > 0;
    const bool isStoryOn = StoryLock::Holds(StoryLock::Hud) || Game::HUD->CommonMask->IsActive();
    if (isBattleOn && !isStoryOn) OpenMenu(); // also over a dialog, behind which the fight goes on
}

void Main::OpenMenu() {
    if (m_Menu.IsOpen && *m_Menu.IsOpen) return; // it may still be loading
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
    // Stays empty outside of levels, so the dialog opens there without the buttons of a level.
    std::function<void(SettingDialog&)> prepare;
    if (LevelAttempt::Current().IsInLevel) prepare = ShowButtonsOfLevel;
    m_Menu = Dialog::OpenDialog<SettingDialog>({}, prepare);
    // The routine gets its own copy of the handle, so it waits for this very menu.
    Utility::Coroutine::Run(HoldBattleFor(m_Menu));
}

void Main::ShowCurrency(CurrencyType type, const Tracked* owner, std::function<void(CurrencyTipUISlot*)> onLoad) {
    Assets::Load("UI/CurrencyTip.prefab").OnComplete(owner, [=, this](const AssetHandle& load) {
        const auto tip = load.Get<Template>();
        if (!tip) return onLoad(nullptr);
        // The name of the currency is the key of the slot. The function fills a new place with the
        // counter and prepares its tip for the currency.
        auto* slot = RightTip->RequireSlot<CurrencyTipUISlot>(std::string(EnumName(type)), [&](Object& place) {
            auto& added = place.Add<CurrencyTipUISlot>();
            added.Value = tip->Instantiate(place).Get<CurrencyTip>();
            added.Value->Init(type);
            return &added;
        });
        // The slot can be null here as well, and onLoad gets it either way; callers have to test
        // for it.
        if (slot) slot->Show();
        onLoad(slot);
        // Let go only after the tip has been made from the template.
        load.Release();
    });
}

void Main::OnUpdate() {
    const bool isInLevel = LevelAttempt::Current().IsInLevel;
    EnergyCounter->SetActive(isInLevel);
    TeamPanel->SetActive(isInLevel);
    if (isInLevel) HangCostTag();
    Field->Owner().SetActive(isInLevel || LevelScene::IsLevelMapVisible());
    constexpr float belowTeam = 290, belowMenu = 205;
    // Only the lower edge moves, higher in a level to leave room for the team; the upper offset is
    // written back unchanged.
    Field->SetOffsets({0, isInLevel ? belowTeam : belowMenu}, Field->OffsetMax());
    Object& power = *PlayerBattlePowerText->Owner().Parent();
    // Must be asked before SetActive below: the power is worked out only when its text is about to
    // appear, not on each frame.
    if (!isInLevel && !power.IsActive()) RefreshPlayerBattlePower();
    power.SetActive(!isInLevel);
    const bool canBeFast = UserData::Instance().DoubleSpeedRemaining > 0 || SpeedDoubleAdDialog::CanBeOffered();
    SwitchGameSpeedBtn->Owner().SetActive(isInLevel && canBeFast);
    WindowsRoot->SetActive(!WindowsRoot->Children().empty());
    RefreshPhoneState();
    if (BattlePowerText->Owner().IsActive()) {
        const double power = EntityBattlePowerSystem::EnemyBattlePower;
        BattlePowerText->Content = power > 0 ? Format("战斗力:{0:F}", power) : "";
    }
    constexpr float belowCounters = -350; // in battle the defenders stand there, and nothing may cover them
    RightTip->Owner().Rectangle->AnchoredPosition.Y = isInLevel ? -Owner().Rectangle->Size().Y / 2 : belowCounters;
    // Only within a level, because placing the stages reads the current level without a test.
    if (isInLevel) RefreshStage();

    const LevelAttempt& attempt = LevelAttempt::Current();
    // The order must match CurrencyUis, and there may be no more counters than ratios, since both
    // are read by the same index.
    const float ratios[] = {attempt.EnergyRatio, static_cast<float>(attempt.BloodRatio),
                            static_cast<float>(attempt.BrainRatio)};
    for (size_t i = 0; i < CurrencyUis.size(); ++i) {
        CurrencyUis[i]->SetDoubleRewardActive(ratios[i] > 1);
        // The first counter, energy, is left alone here; the prologue hides those of blood and
        // brains.
        if (i > 0) CurrencyUis[i]->Owner().SetActive(!BattleFlow::IsPrologue());
    }
}

void Main::RefreshPhoneState() {
    Object& badge = *SmartPhoneButton->Owner().Find("Active");
    const int news = UserData::Instance().UserWorld.NotificationCount();
    badge.SetActive(news > 0);
    // More than 99 would not be told apart: 150 is shown as 99.
    badge.Find<Text>("Count")->Content = std::to_string(std::min(news, 99));
}

} // namespace Dusktide
