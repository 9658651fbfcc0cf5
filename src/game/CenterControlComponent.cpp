/*
 * Takes the game from loaded tables to the first screen where the player can act. Once the tables
 * are there, Launcher's callback bakes sprite and particle data and puts up the opening canvas.
 * Login then installs the player, hangs listeners on their currencies and events and calls
 * EnterGame, which goes through the film or directly to NextFlowchart. These steps share
 * UserData::Instance(), so Login has to come before them; the callbacks for steps, pause and focus
 * may come earlier and test for that first.
 */
#include "game/CenterControlComponent.h"

#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/assets/Assets.h"
#include "engine/core/Time.h"
#include "engine/scene/StateAnimator.h"
#include "engine/ui/Button.h"
#include "framework/ads/AdsComponent.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "framework/debug/Log.h"
#include "framework/debug/LogPoint.h"
#include "framework/net/ServerComponent.h"
#include "framework/ui/SplashComponent.h"
#include "framework/ui/ToastComponent.h"
#include "game/cheats/Cheats.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "levels/LevelSystem.h"
#include "levels/hud/Main.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/phone/LeaderBoard.h"
#include "story/records/RecordTip.h"
#include "tables/ConfigComponent.h"
#include "tables/Constant.h"
#include "tables/Game.h"
#include "tables/VariableDatabase.h"
#include "tables/Words.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/WeaponDatabase.h"
#include "ui/MaySpeak.h"
#include "ui/TipDialog.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;
namespace {

// As a rule the disk is full, and the player can do something about it. Not in the middle of a level, though,
// nor on top of what else there is to say.
Routine OfferToSaveAgain() {
    const auto isCalm = [] { return !LevelAttempt::Current().Level && MaySpeak(Despite::Window); };
    // A dialog may open during the half second, so calm is tested again after it and the wait
    // starts over if it is gone.
    do {
        co_await Until(isCalm);
        co_await RealSeconds(0.5f); // others may be about to speak
    } while (!isCalm());
    // The wait can last a whole level, and a later save may have worked by then; asked any
    // earlier, this could lead to a stale warning.
    if (PlayerSave::IsSaved()) co_return;
    const auto again = [] {
        PlayerSave::SaveGameInsisting([](bool isSaved) {
            if (isSaved) Game::Toast->MakeText(Words("[PlayerSave.Saved]"));
        });
        PlayerSave::UploadSave();
    };
    TipDialog::Show({TipType::Warning,
                     Words("[PlayerSave.Failed]"),
                     {{Words(TryAgainKey), again}, {Words("[PlayerSave.GoOn]"), {}}}});
}

} // namespace

void CenterControlComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    RecordTip::TellAll(this);
    SaveFailed.Add(this, [this] { Start(OfferToSaveAgain()); });
    Game::Config->OnLoaded.Add(this, [this] {
        LoadResource();
        LoadMainMenu();
    });
}

void CenterControlComponent::LoadResource() {
    try {
        ReadOnlySpriteData::BakeAnimators(*ConfigComponent::Get<SpriteSheetDatabase>());
        ReadOnlySpriteData::LoadBaseData();
        ReadOnlySpriteData::BakeStaticUnitData(*ConfigComponent::Get<StaticUnitDatabase>());
        ReadOnlySpriteData::BakeWeaponSprite(*ConfigComponent::Get<WeaponDatabase>(),
                                             *ConfigComponent::Get<AnimationDatabase>());
        ReadOnlyParticleData::BakeParticle(*ConfigComponent::Get<EcsParticleDatabase>());
    } catch (const std::exception&) {
        KorvaneFramework::Log::Error("图片数据烘焙失败，需重置图集");
        // The same exception goes on after the log line, so the variable data below is not created
        // and the callback in Launcher does not reach LoadMainMenu.
        throw;
    }
    ReadOnlyVariableData::Create(*ConfigComponent::Get<VariableDatabase>());
}

void CenterControlComponent::LoadMainMenu() {
    Assets::Instantiate("Opening_Hero/Open_HeroCanvas.prefab", Object::Root()).OnComplete(this, [](const AssetHandle&) {
        Game::Splash->HideSplash();
    });
    Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_Title); // takes longer to load
}

// Load takes over the loaded data, so the reference to the player is fetched only afterwards. The
// listeners are added after the player's setup, which keeps changes made during it out of the
// quests and statistics; EnterGame follows once they are in place.
void CenterControlComponent::Login(std::unique_ptr<UserData> loaded) {
    UserData::Load(std::move(loaded));
    OfflineRewardAdDialog::ComeBack(); // before anything is saved
    UserData& player = UserData::Instance();
    player.InitData();
    player.Update();
    player.IncrementalUpdateSkinData();
    player.InitNormalLevelDifficultyDic();
    player.UserWorld.Achievement.GenerateData();
    player.UserWorld.UpdateApplicationData();
    // Looks the player up on each call, so after another login it gives the new player's id.
    LogPoint::PlayerId = [] { return UserData::Instance().PlayerId; };
    LeaderBoard::LevelSeconds = [] { return LevelAttempt::Current().LevelAnalyzeData.LevelTime; };
    player.StartGameTime = Game::Server->NetworkTime();
    const auto& stories = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    // Only a player without any story gets the first one; the tests for empty lists must come
    // before index 0 is used.
    if (player.MainStoryDetails.empty() && !stories.empty() && !stories[0].MainStories.empty())
        player.UnlockMainStory(stories[0].MainStories[0].Id);

    player.GetCurrency(CurrencyType::Diamond).OnValueChanged.Add(this, [](double change) {
        Game::Message->SendUIMessage("UpdateDiamond", change);
    });
    player.AnalyzeData.AddModifyEvent("HonorLevel", this, std::function<void(int)>([](int level) {
                                          LeaderBoard::UploadLeaderBoardData("HonorLevel LeaderBoard",
                                                                             std::to_string(level));
                                      }));
    player.OnGetItem.Add(this, [](int) { UserData::Instance().AnalyzeData.EventKey("GetItems", 1); });
    CountEarnings(CurrencyType::BiologicalMaterial, "MatEarn");
    CountEarnings(CurrencyType::BuildingMaterial, "MatEarn");
    CountEarnings(CurrencyType::Stardust, "StarDustEarn");
    CountEarnings(CurrencyType::Money, "MoneyEarn");
    // Another login would otherwise leave the former check running beside the new one.
    m_TimeCheck.Stop();
    m_TimeCheck = Start(DailyReset::TimeCheck());
    if (player.Rds && Game::Ads) Game::Ads->RemoveAds();
    EnterGame();
    Cheats::Install();
}

// Each change is cut to a whole number by itself and nothing is carried over: 2.7 counts as 2, two
// gains of 0.6 count as 0, and spending, being negative, is left out. The event is kept as a bare
// pointer, so it must outlive the listener, as a literal does.
void CenterControlComponent::CountEarnings(CurrencyType currency, const char* event) {
    UserData::Instance().GetCurrency(currency).OnValueChanged.Add(this, [event](double change) {
        const int earned = Truncate<int>(change);
        if (earned > 0) UserData::Instance().UserWorld.DailyQuest.Event(event, earned);
    });
}

void CenterControlComponent::EnterGame() {
    Game::HUD->InstantiateMainHud([this] {
        Game::MainHUD->RefreshTeam(UserData::Instance().GetSelectTeam());
        if (UserData::Instance().HasSawOpening)
            NextFlowchart();
        else
            PlayOpening();
    });
}

// Once for each player. Whoever skips it has seen it too.
void CenterControlComponent::PlayOpening() {
    Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_Title);
    Assets::Instantiate("Story/Opening.prefab", *Game::HUD->DialogRoot)
        .OnComplete(this, [this](const AssetHandle& opening) {
            StateAnimator* film = opening.Instance() ? opening.Instance()->Get<StateAnimator>() : nullptr;
            // Without a film the flag stays unset, so the opening is tried again at the next
            // entry.
            if (!film) return NextFlowchart();
            // The handle is captured by value so that it can still be released later, from the
            // loading screen's callback, just before the next stage begins.
            film->Finished.Add(this, [this, opening](const std::string&) {
                UserData::Instance().HasSawOpening = true;
                PlayerSave::SaveGame(); // nothing else is saved before the prison is behind him
                Game::HUD->Loading->Show(LoadingStageType::Map, [this, opening] {
                    opening.Release();
                    NextFlowchart();
                });
            });
            film->Owner().Find<Button>("Skip")->Clicked.Add(film, [film] { film->SetEnabled(false); });
            // Both handlers are attached before Play, which itself waits for the loading screen's
            // callback, so neither the start nor the end of the film is missed.
            Game::HUD->Loading->DelayHide(LoadingStageType::Game, 0.1f, Bind(film, [film] { film->Play("Opening"); }));
        });
}

void CenterControlComponent::NextFlowchart() {
    const UserData& player = UserData::Instance();
    const auto& levels = *ConfigComponent::Get<ChapterDatabase>();
    // EscapePrison is tested first: without it the prologue starts, whatever HasMotherBase says.
    // With it alone the home base level starts, and with both the player goes home. The level
    // constants must be in the chapter table, since the result is dereferenced at once.
    if (!player.AnalyzeData.GetBool("EscapePrison")) {
        const auto lookClosely = [] { SpawnQuad::Instance().SetVirtualCameraOrthographicSize(11); };
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(Constant::PrologueLevel), {.OnLoadComplete = lookClosely});
    } else if (player.AnalyzeData.GetBool("HasMotherBase")) {
        LevelSystem::EnterMotherBase();
    } else {
        LevelSystem::StartLevel(*levels.FindLevelDataConfig(Constant::HomeBaseLevel));
    }
}

// A phone may end the game without another word. The team that the prison lends is not for keeping.
void CenterControlComponent::OnPause(bool inBackground) {
    // The main HUD is made only after login, so testing it first keeps Instance() from being asked
    // too early.
    if (inBackground && Game::MainHUD && UserData::Instance().AnalyzeData.GetBool("EscapePrison"))
        PlayerSave::SaveGame();
}
void CenterControlComponent::OnFocus(bool hasFocus) {
    if (hasFocus && Game::MainHUD && !LevelAttempt::Current().IsInLevel) OfflineRewardAdDialog::ComeBack();
}

// What flows in by itself: energy in battle, brains and blood always.
void CenterControlComponent::OnFixedUpdate() {
    // Steps may already run before anyone has logged in.
    if (!UserData::HasInstance()) return;
    UserData& player = UserData::Instance();
    // Everything flows in game time: with a step of 0.02 and a scale of 2, 0.04 seconds count, and
    // at scale 0 nothing comes in.
    const float seconds = Time::FixedStep * TimeSystem::GameTimeScale();
    const LevelAttempt& attempt = LevelAttempt::Current();
    // A rate set for the attempt replaces the player's even if it is 0. With a rate of 5, 0.04
    // seconds and an EnergyRatio of 1.5, one step adds 0.3 energy; brain and blood have no such
    // ratio.
    const float energy = attempt.EnergyIncreasePerSecond.value_or(player.EnergyIncreasePerSecond);
    if (attempt.IsLevelStart) player.AddCurrency(CurrencyType::Energy, energy * seconds * attempt.EnergyRatio);
    player.AddCurrency(CurrencyType::Brain, player.BrainIncreasePerSecond * seconds);
    player.AddCurrency(CurrencyType::Blood, player.BloodIncreasePerSecond * seconds);
}

} // namespace Dusktide
