/*
 * Checks both kinds of singleton: a plain one, made on first use or replaced through Install, and
 * one that is a scene component. The plain one counts its constructions, which shows whether
 * threads racing for the first access made more than one. The component one is looked up in the
 * scene before a new object is made for it.
 */
#include "framework/core/Singleton.h"

#include "engine/scene/Frames.h"
#include "framework/core/MonoSingleton.h"

#include <gtest/gtest.h>
#include <thread>

namespace KorvaneFramework::Runtime {

class Chronicle : public Singleton<Chronicle> {
public:
    static inline std::atomic<int> Made = 0;
    std::string Text;
    void OnSingletonInit() { ++Made; }
    static void Load(std::string text) {
        auto chronicle = SingletonCreator::CreateSingleton<Chronicle>();
        chronicle->Text = std::move(text);
        Install(std::move(chronicle));
    }

private:
    // The constructor is private, so the creator needs this access.
    friend SingletonCreator;
    // The pause widens the gap in which other threads can ask before the first object is ready.
    Chronicle() { std::this_thread::sleep_for(std::chrono::milliseconds(5)); }
};

struct Lighthouse : MonoSingleton<Lighthouse> {};
REFLECT_DERIVED(Lighthouse, Engine::Component)

TEST(Singleton, ThreadsThatAskAtOnceGetTheSameObject) {
    // An earlier test may have left an instance, and then nothing would be constructed here.
    if (Chronicle::HasInstance()) Chronicle::Instance().Dispose();
    const int before = Chronicle::Made;
    Chronicle* seen[8] = {};
    std::vector<std::jthread> threads;
    for (Chronicle*& chronicle : seen) threads.emplace_back([&] { chronicle = &Chronicle::Instance(); });
    // Destroying a jthread joins it, so all eight pointers are written before they are read.
    threads.clear();
    EXPECT_EQ(Chronicle::Made, before + 1);
    for (const Chronicle* chronicle : seen) EXPECT_EQ(chronicle, &Chronicle::Instance());
}

TEST(Singleton, AReplacedObjectCanStillBeRead) {
    Chronicle::Load("old");
    // This reference must stay valid after the next Load installs another object.
    const Chronicle& old = Chronicle::Instance();
    Chronicle::Load("new");
    EXPECT_EQ(old.Text, "old");
    EXPECT_EQ(Chronicle::Instance().Text, "new");
    Chronicle::Instance().Dispose();
    EXPECT_FALSE(Chronicle::HasInstance());
    // Asking after Dispose builds a new object, whose text is empty.
    EXPECT_EQ(Chronicle::Instance().Text, "");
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
    // No test scene owns the object made on demand, so it has to be removed here.
    made.Owner().Destroy();
    Engine::SceneLoop::EndOfFrame();
}

} // namespace KorvaneFramework::Runtime
