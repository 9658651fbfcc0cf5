/*
 * Writes small content files into a folder of its own, loads them through Assets and AssetStore,
 * and checks the objects, data, messages and callbacks that come of it. Loads asked of Assets stay
 * unfinished until a test waits for them and runs the main thread's queue, which gives it time to
 * release or destroy things in between. Reflected components and a tiny note format stand for real
 * content. The content folders, the log listener and the record of hooks are shared by the whole
 * process, so each test sets them up afresh.
 */
#include "engine/assets/Assets.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/assets/Template.h"
#include "engine/core/Log.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

namespace fs = std::filesystem;

// Filled by Guard's hooks and by the completion callback, so that one list shows their order.
std::vector<std::string> s_Hooks;

struct Pay {
    int Coins = 0;
    std::string For;
};
REFLECT(Pay, Coins, For)

struct Guard : Component {
    std::string Title;
    int Strength = 1;
    Float2 Reach;
    Ref<Object> Post;
    Ref<Guard> Partner;
    std::vector<Ref<Object>> Friends;
    std::vector<Pay> Pays;
    std::vector<int> Hours;
    // Writes down the partner's title to show that references to other objects are already filled
    // in when OnCreate runs.
    void OnCreate() override { s_Hooks.push_back(Owner().Name + " " + (Partner ? Partner->Title : "")); }
    void OnStart() override { s_Hooks.push_back("start"); }
};
REFLECT_DERIVED(Guard, Component, Title, Strength, Reach, Post, Partner, Friends, Pays, Hours)

struct Captain : Guard {};
REFLECT_DERIVED(Captain, Guard)

struct Note {
    std::string Text;
};
// A note's text is also its behaviour: "bad" makes loading fail, and a text ending in ".note" is
// taken as an address and loaded from within this load.
const AssetLoader s_Notes(".note", [](const fs::path& file) {
    const std::string text = Files::Read(file).value_or("");
    if (text == "bad") throw std::runtime_error("it is bad");
    if (text.ends_with(".note")) AssetStore::Load(text);
    return Asset::Of(std::make_shared<const Note>(text));
});

struct AssetsTest : testing::Test {
    // The process id keeps test programs that run side by side out of each other's folders.
    fs::path Folder = fs::path(testing::TempDir()) / ("dusktide_assets_" + std::to_string(getpid()));
    // Read before the constructor's body points Files elsewhere, so the destructor can put the old
    // folders back.
    fs::path Baked = Files::BakedFolder(), Authored = Files::AuthoredFolder();
    TestScene Scene;
    std::vector<std::string> Errors;
    // The type of a message isn't looked at, so everything logged apart from the clock's messages
    // counts as an error. The listener writes into Errors, which must therefore be declared first,
    // and it holds this, so the destructor has to remove it.
    int Listener = EngineLog::AddListener([this](LogType, const std::string& text, auto&) {
        if (text.find("NTP") == text.npos) Errors.push_back(text); // another test's clock may still ask for the time
    });

    AssetsTest() {
        Files::SetContentFolders(Folder / "baked", Folder / "content");
        s_Hooks.clear();
    }
    ~AssetsTest() override {
        EngineLog::RemoveListener(Listener);
        Files::SetContentFolders(Baked, Authored);
        fs::remove_all(Folder);
    }
    void Write(const std::string& address, std::string_view text) {
        Files::WriteSafely(Folder / "content" / address, text);
    }
    // Waits for the loads under way, then runs what they left for the main thread. Completion
    // callbacks are called in here and not before.
    void Deliver() {
        MainThread::WaitForExpected();
        MainThread::Run();
    }
};

TEST_F(AssetsTest, ATemplateBecomesObjects) {
    Write("UI/Post.prefab", R"(<Guard title="plain" strength="2"><Object name="Lamp" active="false"/></Guard>)");
    Write("UI/Gate.prefab", R"(
<Guard type="Captain" name="Gate" title="$none" partner="Yard/Second" position="3,4">
  <Object name="Yard" rotation="90" scale="2">
    <Include template="UI/Post.prefab" name="Second" strength="9" post="../../Gone" Lamp.tag="bright">
      <Object name="Chair"/>
    </Include>
    <Component type="Guard" partner="" reach="1,2" friends="Second, ../Yard" hours="7, 19"
      pays='[{"Coins": 5}, {"Coins": 2, "For": "beer"}]'/>
    <Wall/>
  </Object>
</Guard>)");
    const AssetHandle load = Assets::Instantiate("UI/Gate.prefab", Scene.Top);
    std::string order;
    load.OnComplete(nullptr, [&](const AssetHandle& done) {
        EXPECT_EQ(done.State(), LoadState::Done);
        s_Hooks.push_back("complete");
    });
    EXPECT_EQ(load.State(), LoadState::Loading);
    Deliver();
    RunFrames();
    // OnCreate goes from parent to child. Gate is first and yet knows its partner's title,
    // although that partner's own OnCreate comes two later. The callback runs when all are
    // created, and OnStart waits for the frames.
    EXPECT_EQ(s_Hooks,
              (std::vector<std::string>{"Gate plain", "Yard ", "Second ", "complete", "start", "start", "start"}));

    Object& gate = *load.Instance();
    // The type attribute replaces the element's component by a Captain instead of adding one
    // beside it.
    EXPECT_EQ(gate.GetAll<Guard>().size(), 1u);
    // The Include's strength of 9 wins over the 2 written in the included template.
    EXPECT_EQ(gate.Get<Captain>()->Partner->Strength, 9);
    EXPECT_EQ(gate.WorldPosition(), (Float3{3, 4, 0}));
    const Guard& inYard = *gate.Find<Guard>("Yard");
    EXPECT_EQ(inYard.Reach, (Float2{1, 2}));
    // Paths start at the object that holds the component: "Second" is a child of Yard, and
    // "../Yard" leads back to Yard itself.
    EXPECT_EQ(inYard.Friends, (std::vector<Ref<Object>>{gate.Find("Yard/Second"), gate.Find("Yard")}));
    EXPECT_EQ(inYard.Hours, (std::vector<int>{7, 19}));
    ASSERT_EQ(inYard.Pays.size(), 2u);
    EXPECT_EQ(inYard.Pays[1].For, "beer");
    EXPECT_EQ(gate.Find("Yard/Second/Lamp")->Tag, "bright");
    EXPECT_FALSE(gate.Find("Yard/Second/Lamp")->IsActive());
    EXPECT_TRUE(gate.Find("Yard/Second/Chair"));

    // Releasing the handle also takes the object it made out of the scene.
    load.Release();
    EXPECT_FALSE(load.IsValid());
    EXPECT_FALSE(Scene.Top.Find("Gate"));
}

// What is wrong costs only itself, and is named by line.
TEST_F(AssetsTest, MistakesInATemplateAreReportedAndTheRestIsBuilt) {
    Write("a.prefab", R"(<Object>
  <Guard strength="strong" title="good"/>
  <Guard colour="red"/>
  <Wall/>
  <Include template="none.prefab"/>
  <Guard partner="Nobody" pays='[{"Coins": }]'/>
  <Object name="last" position="far"/>
</Object>)");
    const auto made = AssetStore::Load("a.prefab").As<Template>();
    ASSERT_TRUE(made);
    // An element without a name is called after its tag. The first Guard keeps its good title
    // although its strength could not be read.
    EXPECT_EQ(made->Prototype().Find<Guard>("Guard")->Title, "good");
    EXPECT_TRUE(made->Prototype().Find("last"));
    std::string lines;
    for (const std::string& error : Errors)
        if (const std::size_t at = error.find("a.prefab:"); at != error.npos) lines += error[at + 9];
    EXPECT_EQ(lines, "2345676");

    // Elements that are never closed cost the whole template, unlike the mistakes above.
    Write("b.prefab", "<Object>\n<Object>");
    EXPECT_FALSE(AssetStore::Load("b.prefab"));
    EXPECT_NE(Errors.back().find("b.prefab:2"), std::string::npos) << Errors.back();
}

TEST_F(AssetsTest, LabelsAreFoldersAndOrderIsByAddress) {
    Write("Config/Common/b.note", "b");
    Write("Config/Common/deep/a.note", "a");
    Write("Config/Common/bad.note", "bad");
    Write("Config/Common/readme.unknown", "?");
    Write("Config/English/c.note", "c");
    Write("Common/d.note", "d");
    Files::WriteSafely(Folder / "baked/Config/Common/b.note", "baked");

    // Both labels have to be among the folders, at whatever depth: Common/d.note lacks Config, and
    // c.note lacks Common. The file that no loader takes is passed over silently, and of the two
    // b.note files the baked one is read.
    const AssetHandle load = Assets::LoadByLabels({"Config", "Common"});
    const AssetHandle none = Assets::LoadByLabels({"Config", "French"});
    Deliver();
    std::string found;
    for (const Asset& asset : load.Loaded()) found += asset.Address + "=" + asset.As<Note>()->Text + " ";
    EXPECT_EQ(found, "Config/Common/b.note=baked Config/Common/deep/a.note=a ");
    // Finding nothing is a failure, but adds no message: the single error is that of bad.note.
    EXPECT_EQ(none.State(), LoadState::Failed);
    ASSERT_EQ(Errors.size(), 1u);
    EXPECT_EQ(Errors[0], "Can't load Config/Common/bad.note: it is bad");
}

TEST_F(AssetsTest, DataIsSharedWhileHeldAndReadAgainAfterwards) {
    Write("a.note", "one");
    const AssetHandle first = Assets::Load("a.note"), second = Assets::Load("a.note");
    Deliver();
    auto held = first.Get<Note>();
    EXPECT_EQ(held, second.Get<Note>());
    first.Release();
    second.Release();
    EXPECT_EQ(held->Text, "one");
    // The last holder lets go here. Without this the next load could still be given the old "one".
    held = nullptr;
    Write("a.note", "two");
    const AssetHandle third = Assets::Load("a.note");
    Deliver();
    EXPECT_EQ(third.Get<Note>()->Text, "two");
}

TEST_F(AssetsTest, ContentThatRefersToItselfStillLoads) {
    Write("a.note", "b.note");
    Write("b.note", "a.note");
    // Each note loads the other, so the second request for a.note comes while the first is still
    // running. It costs one message and not an endless recursion.
    const AssetHandle load = Assets::Load("a.note");
    Deliver();
    EXPECT_TRUE(load.Get<Note>());
    EXPECT_EQ(Errors.size(), 1u);
}

TEST_F(AssetsTest, WhatIsGoneByThenHearsNothing) {
    Write("a.prefab", "<Object/>");
    Object& parent = Scene.Top.AddChild("parent");
    Object& listener = Scene.Top.AddChild("listener");
    const AssetHandle orphan = Assets::Instantiate("a.prefab", parent);
    const AssetHandle released = Assets::Instantiate("a.prefab", Scene.Top);
    const AssetHandle missing = Assets::Instantiate("none.prefab", Scene.Top);
    std::string heard;
    orphan.OnComplete(&listener, [&](const AssetHandle&) { heard += "gone "; });
    orphan.OnComplete(nullptr, [&](const AssetHandle& load) { heard += load.Instance() ? "made " : "orphan "; });
    released.OnComplete(nullptr, [&](const AssetHandle&) { heard += "released "; });
    missing.OnComplete(nullptr, [&](const AssetHandle&) { heard += "missing "; });
    // All this happens while the loads are pending. A destroyed listener isn't called; a load
    // whose parent is gone completes without an instance; a released one stays silent.
    parent.Destroy();
    listener.Destroy();
    released.Release();
    Deliver();
    // This load has already failed, so the callback runs at once, without another Deliver.
    missing.OnComplete(nullptr, [&](const AssetHandle&) { heard += "late"; });
    EXPECT_EQ(heard, "orphan missing late");
    EXPECT_FALSE(Scene.Top.Find("a"));
}

} // namespace
} // namespace Engine
