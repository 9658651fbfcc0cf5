/*
 * Writes small tables into a folder of its own and watches ConfigComponent load them for a
 * language and for all languages in common. Loads finish in the background and take effect when
 * Deliver runs the main thread's queue, so a test can look at the state before and after. The
 * tests cover the order of loads, a change of language, a load that is overtaken, equal tables and
 * missing or damaged files.
 */
#include "tables/ConfigComponent.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/scene/Frames.h"
#include "framework/PlayerFolder.h"
#include "framework/localization/LocalizationComponent.h"
#include "tables/Services.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

struct Menu {
    std::string Soup;
};
REFLECT(Menu, Soup)
struct Prices {
    int Soup = 0;
};
REFLECT(Prices, Soup)
struct DinnerMenu : Menu {};
// No file is written for this type. Asking for it must give null and not the Menu it derives from.
REFLECT_DERIVED(DinnerMenu, Menu)

namespace {

// The old content folders are read by the member initialisers, before the constructor's body puts
// the test folder in their place, and the destructor sets them back. The process id in the
// folder's name keeps test runs side by side apart. Scene stands before Services because the
// services are added to its top object and are forgotten before it goes.
struct Config : testing::Test {
    std::filesystem::path Folder = std::filesystem::path(testing::TempDir()) / ("dusktide_" + std::to_string(getpid()));
    std::filesystem::path Baked = Files::BakedFolder(), Authored = Files::AuthoredFolder();
    PlayerFolder Player;
    TestScene Scene;
    Dusktide::Services Services{Scene.Top};
    LocalizationComponent& Texts = Services.Add(Game::Localization);
    ConfigComponent& Component = Services.Add(Game::Config);

    Config() {
        Files::SetContentFolders(Folder, Folder);
        Write("English/Menu", R"({"Soup": "Soup"})");
        Write("Korean/Menu", R"({"Soup": "국"})");
        Write("Common/Menu", R"({"Soup": "?"})");
        Write("Common/Prices", R"({"Soup": 5})");
    }
    ~Config() override {
        Files::SetContentFolders(Baked, Authored);
        std::filesystem::remove_all(Folder);
    }
    void Write(const std::string& table, std::string_view json) const {
        Files::WriteSafely(Folder / "Config" / (table + ".json"), json);
    }
    // Brings in the loads under way and runs their callbacks. A load that such a callback starts
    // needs another Deliver.
    static void Deliver() {
        MainThread::WaitForExpected();
        MainThread::Run();
    }
    static std::string Soup() {
        const Menu* menu = ConfigComponent::Get<Menu>();
        return menu ? menu->Soup : "";
    }
};

// The common folder has a Menu too, with "?" as its soup. It arrives second and still must not
// take the place of the language's own.
TEST_F(Config, ALanguageGoesBeforeTheCommonTablesAndIsReplacedByTheNext) {
    std::string order;
    Texts.SetLanguage(Language::English);
    Component.LoadLocConfig([&] {
        order += "language ";
        Component.LoadCommonConfig([&] { order += "common"; });
    });
    Deliver();
    Deliver();
    EXPECT_EQ(order, "language common");
    EXPECT_EQ(Soup(), "Soup");
    EXPECT_EQ(ConfigComponent::Get<Prices>()->Soup, 5);
    EXPECT_FALSE(ConfigComponent::Get<DinnerMenu>());

    // This pointer is kept over the change of language: the new table is a new object, and the old
    // rows must still be readable.
    const Menu* english = ConfigComponent::Get<Menu>();
    Texts.SetLanguage(Language::Korean);
    Component.LoadLocConfig();
    EXPECT_EQ(Soup(), "Soup") << "until the next language is there";
    Deliver();
    EXPECT_EQ(Soup(), "국");
    EXPECT_EQ(english->Soup, "Soup") << "rows in use stay";
}

// Both loads are under way before anything is delivered. The later one wins, and the callback of
// the first is never called.
TEST_F(Config, ALoadThatIsOvertakenChangesNothing) {
    int english = 0;
    Texts.SetLanguage(Language::English);
    Component.LoadLocConfig([&] { ++english; });
    Texts.SetLanguage(Language::Korean);
    Component.LoadLocConfig();
    Deliver();
    EXPECT_EQ(Soup(), "국");
    EXPECT_EQ(english, 0);
}

TEST_F(Config, TheFirstOfTwoEqualTablesCountsAndIsTold) {
    Write("English/A/Menu", R"({"Soup": "Broth"})");
    // Static, because the callback captures nothing and may outlive this test.
    static std::vector<std::string> arrived;
    ConfigComponent::AddConfigLoadCallback<Menu>([](const Menu& menu) { arrived.push_back(menu.Soup); });
    Texts.SetLanguage(Language::English);
    Component.LoadLocConfig();
    Deliver();
    EXPECT_EQ(arrived, std::vector<std::string>{"Broth"});
}

// Launcher loads the language first and the common tables after it, so OnLoaded comes with the
// second Deliver. A later change of language loads tables again but must not begin the game again.
TEST_F(Config, TheGameBeginsOnceAndTablesFollowTheLanguage) {
    int begun = 0;
    Component.OnLoaded.Add(&Component, [&] { ++begun; });
    Texts.SetLanguage(Language::English);
    Component.Launcher();
    Deliver();
    EXPECT_EQ(begun, 0);
    Deliver();
    EXPECT_EQ(begun, 1);

    Texts.SupportLanguages = {Language::English, Language::Korean};
    bool changed = false;
    Texts.ChangeLanguage(Language::Korean, nullptr, [&] { changed = true; });
    // The change is spread over loads and frames, so both are driven a few times; a change that
    // never ends fails below and doesn't hang.
    for (int i = 0; i < 5; ++i) {
        Deliver();
        RunFrames();
    }
    EXPECT_TRUE(changed);
    EXPECT_EQ(Soup(), "국");
    EXPECT_EQ(begun, 1);
}

// No folder was written for Basque, so the callback stays away and the prefab with the object
// Sorry appears under the component's owner. One broken table is enough for the same: Korean/Menu
// can be read, yet the damaged Korean/Prices holds the whole load back.
TEST_F(Config, WithoutAllTablesNothingGoesOnAndThePlayerSeesWhy) {
    Files::WriteSafely(Folder / "Resources/UIPrefab/FilesMissing.prefab", "<Object name='Sorry'/>");
    int over = 0;
    Texts.SetLanguage(Language::Basque);
    Component.LoadLocConfig([&] { ++over; });
    Deliver();
    EXPECT_EQ(over, 0);
    EXPECT_TRUE(Component.Owner().Find("Sorry"));
    EXPECT_FALSE(ConfigComponent::HasLanguage(Language::Basque));
    EXPECT_TRUE(ConfigComponent::HasLanguage(Language::Korean));

    Write("Korean/Prices", R"({"Soup": )"); // damaged on the disk
    Texts.SetLanguage(Language::Korean);
    Component.LoadLocConfig([&] { ++over; });
    Deliver();
    EXPECT_EQ(over, 0);
}

} // namespace
} // namespace Dusktide
