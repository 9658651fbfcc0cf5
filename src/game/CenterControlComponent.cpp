#include "game/CenterControlComponent.h"

#include "battle/effects/ReadOnlyParticleData.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/world/LevelAttempt.h"
#include "battle/world/ReadOnlyVariableData.h"
#include "battle/world/TimeSystem.h"
#include "battle/world/UserDataModifySystem.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "framework/ads/AdsComponent.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "framework/net/ServerComponent.h"
#include "playerdata/LeaderBoard.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/VariableDatabase.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

namespace Dusktide {

void CenterControlComponent::Launcher() {
    KorvaneFrameworkComponent::Launcher();
    KorvaneGame::Game::Config->OnLoaded.Add(this, [this] {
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
        EngineLog::Error("图片数据烘焙失败，需重置图集");
        throw;
    }
    ReadOnlyVariableData::Create(*ConfigComponent::Get<VariableDatabase>());
}

void CenterControlComponent::LoadMainMenu() {
    using namespace KorvaneFramework::Runtime;
    KorvaneGame::Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_BattleMusic);
    Assets::Instantiate("Opening_Hero/Open_HeroCanvas.prefab", Object::Root());
}

void CenterControlComponent::Login(std::unique_ptr<UserData> loaded) {
    UserData::Load(std::move(loaded));
    UserData& player = UserData::Instance();
    player.InitData();
    player.Update();
    player.IncrementalUpdateSkinData();
    player.InitNormalLevelDifficultyDic();
    player.StartGameTime = KorvaneGame::Game::Server->NetworkTime();
    const auto& stories = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    if (player.MainStoryDetails.empty() && !stories.empty() && !stories[0].MainStories.empty())
        player.UnlockMainStory(stories[0].MainStories[0].Id);

    player.GetCurrency(CurrencyType::Diamond).OnValueChanged.Add(this, [](double change) {
        KorvaneGame::Game::Message->SendUIMessage("UpdateDiamond", change);
    });
    player.AnalyzeData.AddModifyEvent("HonorLevel", this, std::function<void(int)>([](int level) {
                                          LeaderBoard::UploadLeaderBoardData("HonorLevel LeaderBoard",
                                                                             std::to_string(level));
                                      }));
    player.OnGetItem.Add(this, [](int) { UserData::Instance().AnalyzeData.EventKey("GetItems", 1); });
    if (player.Rds && KorvaneGame::Game::Ads) KorvaneGame::Game::Ads->RemoveAds();
    EnterGame();
}

// What flows in by itself: energy in battle, brains and blood always.
void CenterControlComponent::OnFixedUpdate() {
    if (!UserData::HasInstance()) return;
    UserData& player = UserData::Instance();
    const float seconds = Time::FixedStep * TimeSystem::GameTimeScale();
    if (LevelAttempt::Current().IsLevelStart)
        player.AddCurrency(CurrencyType::Energy,
                           player.EnergyIncreasePerSecond * seconds * LevelAttempt::Current().EnergyRatio);
    player.AddCurrency(CurrencyType::Brain, player.BrainIncreasePerSecond * seconds);
    player.AddCurrency(CurrencyType::Blood, player.BloodIncreasePerSecond * seconds);
}

} // namespace Dusktide
