/*
 * Loads small JSON tables from a temporary folder through ConfigComponent and checks which table
 * answers for a type and when the callbacks run. The fixture points the content folders at its own
 * files, and a load takes effect only when Deliver has run the main thread's work. Tables are then
 * looked up by type through the static Get.
 */
#include "shell/config/ConfigComponent.h"

#include "engine/app/MainThread.h"
#include "engine/assets/Files.h"
#include "engine/scene/Frames.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace Dusktide {

struct Menu {
    std::string Soup;
};
REFLECT(Menu, Soup)
struct Prices {
    int Soup = 0;
};
REFLECT(Prices, Soup)
struct DinnerMenu : Menu {};
// There is no file for this type. Looking it up must give null, although its base Menu has a
// table.
REFLECT_DERIVED(DinnerMenu, Menu)

namespace {

struct Config : testing::Test {
    // The process id keeps test programs that run at the same time out of each other's files.
    std::filesystem::path Folder = std::filesystem::path(testing::TempDir()) / ("dusktide_" + std::to_string(getpid()));
    // Read before the constructor's body switches the folders, so that the destructor can put the
    // real ones back.
    std::filesystem::path Baked = Files::BakedFolder(), Authored = Files::AuthoredFolder();
    TestScene Scene;
    ConfigComponent& Component = Scene.Top.Add<ConfigComponent>();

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
    // Waits for the work that is expected, then runs what it handed to the main thread. A load
    // begun inside a callback needs another call.
    static void Deliver() {
        MainThread::WaitForExpected();
        MainThread::Run();
    }
    static std::string Soup() {
        const Menu* menu = ConfigComponent::Get<Menu>();
        return menu ? menu->Soup : "";
    }
};

TEST_F(Config, ALanguageGoesBeforeTheCommonTablesAndIsReplacedByTheNext) {
    std::string order;
    Component.LoadLocConfig("English", [&] {
        order += "language ";
        Component.LoadCommonConfig([&] { order += "common"; });
    });
    // The first call brings the language, whose callback starts the common load; the second brings
    // that one.
    Deliver();
    Deliver();
    EXPECT_EQ(order, "language common");
    EXPECT_EQ(Soup(), "Soup");
    EXPECT_EQ(ConfigComponent::Get<Prices>()->Soup, 5);
    EXPECT_FALSE(ConfigComponent::Get<DinnerMenu>());

    const Menu* english = ConfigComponent::Get<Menu>();
    Component.LoadLocConfig("Korean");
    // The request alone already drops the English table, so the common one answers until Korean
    // arrives.
    EXPECT_EQ(Soup(), "?") << "until the language is there";
    Deliver();
    EXPECT_EQ(Soup(), "국");
    EXPECT_EQ(english->Soup, "Soup") << "rows in use stay";
}

TEST_F(Config, ALoadThatIsOvertakenChangesNothing) {
    int english = 0;
    Component.LoadLocConfig("English", [&] { ++english; });
    Component.LoadLocConfig("Korean");
    Deliver();
    EXPECT_EQ(Soup(), "국");
    EXPECT_EQ(english, 0);
}

// Both English files hold a Menu, and the callback must hear of one of them: Broth, from the
// subfolder.
TEST_F(Config, TheFirstOfTwoEqualTablesCountsAndIsTold) {
    Write("English/A/Menu", R"({"Soup": "Broth"})");
    static std::vector<std::string> arrived;
    ConfigComponent::AddConfigLoadCallback<Menu>([](const Menu& menu) { arrived.push_back(menu.Soup); });
    Component.LoadLocConfig("English");
    Deliver();
    EXPECT_EQ(arrived, std::vector<std::string>{"Broth"});
}

TEST_F(Config, WithoutTablesNothingGoesOn) {
    int over = 0;
    Component.LoadLocConfig("Basque", [&] { ++over; });
    Deliver();
    EXPECT_EQ(over, 0);
}

} // namespace
} // namespace Dusktide
