/*
 * Drives the ad service through platforms that can fail or answer from other threads, and notes as
 * words which callbacks come, in order. A platform and its configuration are handed over first,
 * then the service is started, then a video is asked for. Answers arrive by way of the main
 * thread, so a test lets that run, with some frames, before it looks. The failure switches and the
 * time scale are global and are put back after each test of the fixture.
 */
#include "framework/ads/AdsComponent.h"

#include "engine/app/MainThread.h"
#include "engine/scene/Frames.h"
#include "engine/ui/Button.h"
#include "framework/ads/AdVideo.h"
#include "framework/ads/BuiltInAds.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

struct Ads : testing::Test {
    Engine::TestScene Scene;
    AdsComponent& Service = Scene.Top.Add<AdsComponent>();
    const AdConfig Config{.RewardVideoId = "any", .IsUseVideoGroup = true, .VideoIdList = {"a", "b"}};
    std::string Heard;

    ~Ads() override {
        BuiltInAds::FailsToInit = BuiltInAds::FailsToLoad = BuiltInAds::FailsToPlay = false;
        for (const auto* film : Engine::Object::Root().GetAllInChildren<AdVideo>()) film->Owner().Destroy();
        Engine::Time::Scale = 1; // which a film that still played had stopped
    }

    // An answer may set off the next request, so several rounds are run by default; each waits for
    // expected work, runs it and lets a frame pass.
    static void Answer(int frames = 4) {
        for (int i = 0; i < frames; ++i) {
            Engine::MainThread::WaitForExpected();
            Engine::MainThread::Run();
            Engine::RunFrames();
        }
    }
    void Begin(std::unique_ptr<AdsPlatform::Runtime::IAdsPlatform> platform = std::make_unique<BuiltInAds>()) {
        Service.SetAdsPlatform(std::move(platform), &Config);
        Service.InitAds();
        Answer();
    }
    std::string Show(int index = 0) {
        // Cleared at the start and not at the end: what comes after the return, such as the close,
        // is added to the same text.
        Heard.clear();
        const auto hear = [this](const char* what) { return [this, what] { Heard += what; }; };
        Service.ShowRewardVideo(&Service,
                                {.OnPlay = hear("play "),
                                 .OnReward = [this](bool watched) { Heard += watched ? "reward " : "gift "; },
                                 .OnClosed = hear("closed "),
                                 .OnError = hear("error "),
                                 .OnNoReadyTip = hear("not ready ")},
                                index);
        Answer();
        return Heard;
    }
};

TEST_F(Ads, AVideoStopsTheGameAndRewardsAtItsEnd) {
    Begin();
    EXPECT_EQ(Show(), "play ");
    EXPECT_EQ(Engine::Time::Scale, 0);
    auto* close = Engine::FindInScene("AdVideo")->Find<Engine::Button>("Close");
    EXPECT_FALSE(close->Owner().IsActive());
    // The film goes on and shows its button although the game's time stands still.
    Engine::RunFrames(7 * 32);
    EXPECT_TRUE(close->Owner().IsActive());
    close->Invoke();
    Answer();
    EXPECT_EQ(Heard, "play reward closed ");
    EXPECT_EQ(Engine::Time::Scale, 1);
    EXPECT_TRUE(Service.IsRewardVideoReady());
}

TEST_F(Ads, TwoFingersStartOneFilm) {
    Begin();
    int rewards = 0;
    for (int finger = 0; finger < 2; ++finger)
        Service.ShowRewardVideo(&Service, {.OnReward = [&rewards](bool) { ++rewards; }}, 0);
    Answer();
    // Closes each film there is, so a second one would show up as a second reward.
    for (auto* video : Engine::Object::Root().GetAllInChildren<AdVideo>()) {
        Engine::RunFrames(7 * 32);
        video->Owner().Find<Engine::Button>("Close")->Invoke();
        Answer();
    }
    EXPECT_EQ(rewards, 1);
    EXPECT_EQ(Show(), "play ") << "the next one";
}

TEST_F(Ads, EveryTroubleIsTold) {
    // Without a platform, and below with one that failed to start, no callback is called.
    EXPECT_EQ(Show(), "");
    BuiltInAds::FailsToInit = true;
    Begin();
    EXPECT_EQ(Show(), "");
    BuiltInAds::FailsToInit = false;
    BuiltInAds::FailsToLoad = true;
    Begin();
    EXPECT_EQ(Show(), "not ready ");
    BuiltInAds::FailsToLoad = false;
    BuiltInAds::FailsToPlay = true;
    EXPECT_EQ(Show(), "not ready "); // loads meanwhile
    EXPECT_EQ(Show(), "error ");
    // With ads removed the reward comes without play or close, and watched is false.
    Service.RemoveAds();
    EXPECT_EQ(Show(), "gift ");
}

// Answers loads at once, and all else on a thread of its own.
struct HastyAds : AdsPlatform::Runtime::IAdsPlatform {
    static inline std::string Shown;
    void Init(const std::string&, const std::string&, AdsPlatform::Runtime::InitEvent initEvent) override {
        // Joined here, so the event has already come from another thread when the call returns.
        std::thread(initEvent, true).join();
    }
    void LoadRewardedVideoAd(const std::string&, AdsPlatform::Runtime::RewardVideoLoadEvent loadEvent) override {
        loadEvent(true);
    }
    void ShowRewardedVideoAd(const std::string& placeId, AdsPlatform::Runtime::RewardVideoPlayEvent play) override {
        Shown = placeId;
        std::thread([=] {
            play.Reward();
            play.Close();
        }).join();
    }
};

TEST_F(Ads, AnswersOfOtherThreadsReachTheMainOne) {
    Begin(std::make_unique<HastyAds>());
    Service.ShowRewardVideo(&Service, {.OnReward = [&](bool) { Heard += "reward "; }}, 1);
    // The film is over on the other thread, but nothing may be heard before the main thread has
    // run.
    EXPECT_EQ(Heard, "");
    Answer(1);
    EXPECT_EQ(Heard, "reward ");
    EXPECT_EQ(HastyAds::Shown, "b");
    // The list has the places 0 and 1; index 2 falls back to RewardVideoId.
    Show(2);
    EXPECT_EQ(HastyAds::Shown, "any");
}

TEST(AdConfig, MarketsWithoutAdvertiserHaveNone) {
    EXPECT_EQ(AdConfig::Instance(MarketPlatform::BaMen), nullptr);
    EXPECT_EQ(AdConfig::Instance(MarketPlatform::Vivo), nullptr);
    EXPECT_NE(AdConfig::Instance(MarketPlatform::None), nullptr);
}

} // namespace
} // namespace KorvaneFramework::Runtime
