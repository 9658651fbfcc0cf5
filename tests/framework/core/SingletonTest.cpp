#include "framework/core/Singleton.h"

#include "engine/scene/Frames.h"
#include "framework/core/MonoSingleton.h"

#include <gtest/gtest.h>
#include <thread>

namespace KorvaneFramework::Runtime {

class Diary : public Singleton<Diary> {
public:
    static inline std::atomic<int> Made = 0;
    std::string Text;
    void OnSingletonInit() { ++Made; }
    static void Load(std::string text) {
        auto diary = SingletonCreator::CreateSingleton<Diary>();
        diary->Text = std::move(text);
        Install(std::move(diary));
    }

private:
    friend SingletonCreator;
    Diary() { std::this_thread::sleep_for(std::chrono::milliseconds(5)); }
};

struct Lighthouse : MonoSingleton<Lighthouse> {};
REFLECT_DERIVED(Lighthouse, Engine::Component)

TEST(Singleton, ThreadsThatAskAtOnceGetTheSameObject) {
    Diary* seen[8] = {};
    std::vector<std::jthread> threads;
    for (Diary*& diary : seen) threads.emplace_back([&] { diary = &Diary::Instance(); });
    threads.clear();
    EXPECT_EQ(Diary::Made, 1);
    for (const Diary* diary : seen) EXPECT_EQ(diary, &Diary::Instance());
}

TEST(Singleton, AReplacedObjectCanStillBeRead) {
    Diary::Load("old");
    const Diary& old = Diary::Instance();
    Diary::Load("new");
    EXPECT_EQ(old.Text, "old");
    EXPECT_EQ(Diary::Instance().Text, "new");
    Diary::Instance().Dispose();
    EXPECT_FALSE(Diary::HasInstance());
    EXPECT_EQ(Diary::Instance().Text, "");
}

TEST(MonoSingleton, IsFoundInTheSceneElseMade) {
    EXPECT_FALSE(Lighthouse::HasInstance());
    {
        Engine::TestScene scene;
        const Lighthouse& placed = scene.Top.Add<Lighthouse>();
        EXPECT_EQ(&Lighthouse::Instance(), &placed);
    }
    EXPECT_FALSE(Lighthouse::HasInstance());
    Lighthouse& made = Lighthouse::Instance();
    EXPECT_EQ(&Lighthouse::Instance(), &made);
    EXPECT_EQ(made.Owner().Path(), "Lighthouse");
    made.Owner().Destroy();
    Engine::SceneLoop::EndOfFrame();
}

} // namespace KorvaneFramework::Runtime
