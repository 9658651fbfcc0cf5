/*
 * Runs the phone: builds the desktop from the table of applications, loads one of them at a time
 * under LauncherRoot, and keeps both in step with the day. A tap on a button goes to Launch, which
 * clears away the previous application before it loads the next; GoHome and OnHide clear it in the
 * same way. While the story holds the HUD, the close button is hidden and OnShow doesn't ask for a
 * name. Badges aren't changed in place: whoever alters the counts calls RefreshDesktop afterwards.
 */
#include "story/phone/SmartPhoneWindow.h"

#include "engine/core/Format.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "framework/build/BuildConfiguration.h"
#include "levels/hud/Main.h"
#include "playerdata/save/PlayerSave.h"
#include "story/phone/RegisterAccountDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/widgets/OpeningShield.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

UserWorld& World() { return UserData::Instance().UserWorld; }

// What needs a server isn't there when the build has none.
bool IsInBuild(ApplicationType application) {
    const BuildConfiguration& build = BuildConfiguration::Instance();
    if (application == ApplicationType::CloudSave) return build.SupportCloudSave;
    return application != ApplicationType::LeaderBoard || !build.LogicDomain.empty();
}

void FadeButton(float alpha) { TweenAlpha(*Game::MainHUD->SmartPhoneButton->Get<CanvasGroup>(), alpha, 0.2f); }

} // namespace

void SmartPhoneWindow::OnInit() {
    CloseButton->Clicked.Add(this, [] { CloseWindows<SmartPhoneWindow>(); });
    HomeButton->Clicked.Add(this, [this] { GoHome(); });
    // The lock can change while the phone is open, so the button has to follow it here as well as
    // in OnShow.
    StoryLock::OnChanged.Add(this, [this] { CloseButton->Owner().SetActive(!StoryLock::Holds(StoryLock::Hud)); });
    // RegisterAccountDialog sends this once a name is accepted, which brings the player back to
    // the desktop.
    RegisterUIMessageReceiver("ClickHomeBtn", [this] { GoHome(); });
    RegisterUIMessageReceiver("ChangeLanguage", [this] { RefreshDesktop(); });
}

void SmartPhoneWindow::OnShow(const std::any&) {
    CloseButton->Owner().SetActive(!StoryLock::Holds(StoryLock::Hud)); // nobody hangs up on the story
    // Noted at the start, or the first OnUpdate would compare with an outdated day and take it for
    // a change.
    m_ShownDay = World().DailyReset.LastResetTime;
    World().UpdateApplicationData();
    RefreshDesktop();
    FadeButton(0);
    Game::Audio->PlayUISound(AudioEnum::UISound_OpenPhone);
    if (!StoryLock::Holds(StoryLock::Hud)) AskForName(); // else somebody calls
}

// The handle is set only if the dialog is opened right here; it is empty when a dialog is already
// there or the name is known. With a known name both calls below can be made at each opening,
// since they return at once when their tag is missing.
DialogHandle SmartPhoneWindow::AskForName() {
    const auto ask = [this] {
        // A refusal from the server can arrive while a dialog is already open; the look at the
        // children prevents a second one on top of it.
        return DialogRoot->Children().empty() ? Dialog::OpenDialog<RegisterAccountDialog>(*DialogRoot) : DialogHandle();
    };
    if (UserData::Instance().PlayerName.empty()) return ask();
    RegisterAccountDialog::Greet();
    RegisterAccountDialog::SendName(this, [ask](const char* why) {
        ask();
        TipDialog::Show(TipType::Tip, Words(why));
    });
    return {};
}

// Badges, offers and gifts hang on the day, which may change while somebody looks at them.
void SmartPhoneWindow::OnUpdate() {
    const DateTime today = World().DailyReset.LastResetTime;
    // The exchange stores the new day and hands back the old one, so the work below is done once
    // for each change and not in every frame.
    if (std::exchange(m_ShownDay, today) == today) return;
    RefreshDesktop();
    for (ApplicationBasePanel* panel : LauncherRoot->GetAllInChildren<ApplicationBasePanel>()) panel->OnNewDay();
}

void SmartPhoneWindow::CloseApplication() {
    // A load that is still running is released, so that its panel can't turn up after the launcher
    // has been emptied. A finished one goes with the children below.
    if (m_Application.State() == LoadState::Loading) m_Application.Release();
    Dialog::ForgetLoading(*LauncherRoot); // its own: a shop's sheet would sell without its shop
    LauncherRoot->DestroyChildren();
}

void SmartPhoneWindow::OnHide(const std::any&) {
    CloseApplication();
    World().UpdateApplicationData();
    PlayerSave::SaveGame(); // what was read and liked
    FadeButton(1);
    Game::Audio->PlayUISound(AudioEnum::UISound_ClosePhone);
}

void SmartPhoneWindow::GoHome() {
    CloseApplication();
    World().UpdateApplicationData();
    RefreshDesktop();
    Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
}

void SmartPhoneWindow::RefreshDesktop() {
    constexpr int most = 99;
    Night->Content = Format(Words("[SmartPhoneWindow.Night]"), World().Night());
    Desktop->DestroyChildren();
    for (const ApplicationConfig& application : ConfigComponent::Get<SmartPhoneDatabase>()->ApplicationConfigs) {
        if (!IsInBuild(application.Type)) continue;
        Object& button = ApplicationBtnPrefab->Clone(*Desktop);
        button.SetActive(true);
        button.Name = EnumName(application.Type);
        button.Find<Text>("Text")->Content = application.Name;
        button.Find<Image>("Icon")->Sprite = SpriteAtlas::Find(application.Icon);
        const IApplicationData* data = World().ApplicationData(application.Type);
        // An application without data counts as 0, which hides the badge; 120 notices are shown as
        // 99.
        const int count = data ? data->NotificationCount() : 0;
        button.Find("Tip")->SetActive(count > 0);
        button.Find<Text>("Tip/Count")->Content = std::to_string(std::min(count, most));
        // The type is captured by value, as the click comes long after the loop has ended.
        button.Get<Button>()->Clicked.Add(this, [this, type = application.Type] { Launch(type); });
    }
}

// An entry without a prefab only brings up a tip: the application that is open stays, and the
// search goes on to later entries of the same type. A type that isn't in the table does nothing.
void SmartPhoneWindow::Launch(ApplicationType type, std::function<void(ApplicationBasePanel&)> onShow) {
    for (const ApplicationConfig& application : ConfigComponent::Get<SmartPhoneDatabase>()->ApplicationConfigs) {
        if (application.Type != type) continue;
        if (application.Prefab.empty()) {
            const std::string sorry = Words("[SmartPhoneWindow.NotInstalled]");
            TipDialog::Show(TipType::Tip, Format(sorry, application.Name));
            continue;
        }
        CloseApplication(); // also one that was tapped before, and is still loading
        m_Application = Assets::Instantiate(application.Prefab, *LauncherRoot);
        m_Application.OnComplete(this, [this, onShow](const AssetHandle& load) {
            auto* panel = load.Instance() ? load.Instance()->Get<ApplicationBasePanel>() : nullptr;
            // The load can fail, or the prefab can lack a panel; then onShow isn't called either.
            if (!panel) return;
            panel->Init();
            panel->Show();
            panel->Owner().LocalScale = {0.8f, 0.8f, 1};
            const auto open = [panel] { TweenScale(panel->Owner(), {1, 1, 1}, 0.18f).SetEase(Ease::OutQuad); };
            OpeningShield::Open(panel->Owner(), open, 0);
            // SocialNetworkPanel::Show, for one, sets its Notification to 0, so the desktop is
            // rebuilt after Show and not before.
            RefreshDesktop(); // it may have taken notice of its news
            // Called after Init and Show, so that what the caller sets isn't overwritten by them.
            if (onShow) onShow(*panel);
            Game::Audio->PlayUISound(AudioEnum::UISound_ClickApp);
        });
    }
}

} // namespace Dusktide
