/*
 * Checks that starting the game finds the right player, whatever state the files and the server
 * are in. FindAccount settles the id, and FindPlayer then looks for the save, its backup and the
 * copy on the server and reports one Finding. The fixture plays two evenings, damages files, sets
 * the server's reply and starts again. The main rule is that something unreadable or unreachable
 * must not pass for a new player, since a new game could then replace the old one. The later tests
 * cover uploads and failed saves.
 */
#include "playerdata/save/PlayerLogin.h"

#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/PlayerFolder.h"
#include "framework/build/BuildConfiguration.h"
#include "playerdata/TestPlayer.h"
#include "playerdata/save/PlayerSave.h"
#include "playerdata/save/UserLoginData.h"
#include "tables/Services.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

using namespace KorvaneFramework::Runtime;
using Finding = PlayerLogin::Finding;
namespace fs = std::filesystem;

// A device with its files, and a server for copies of the save.
struct PlayerLoginTest : testing::Test {
    PlayerFolder Player;
    const fs::path Saves = Player.Path / "Save";
    // The content folders and the build configuration are shared by the whole process, so the old
    // values are kept here for the destructor.
    const fs::path Baked = Files::BakedFolder(), Authored = Files::AuthoredFolder();
    const BuildConfiguration Build = BuildConfiguration::Instance();
    TestScene Scene;
    Dusktide::Services Services{Scene.Top};
    std::string Reply = R"({"code": 10})", Stored; // of the server; {store} stands for its store
    int Asked = 0;
    // Serves two things on one address: /store keeps the bytes of a PUT and gives them back to a
    // GET, and any other request counts in Asked and gets Reply. Stored, Reply and Asked are
    // declared before the server because its handler uses them.
    LoopbackServer Server{[this](const std::string& request) {
        if (request.starts_with("GET /store")) return LoopbackServer::Ok(Stored);
        // The body starts after the empty line that ends the headers, hence the 4 for its two line
        // ends.
        if (request.starts_with("PUT /store")) Stored = request.substr(request.find("\r\n\r\n") + 4);
        if (request.starts_with("PUT /store")) return LoopbackServer::Ok("");
        ++Asked;
        std::string reply = Reply;
        // The address is only known once the server runs, so it is put in for the 7 characters of
        // {store} at each reply.
        if (const size_t at = reply.find("{store}"); at != reply.npos) reply.replace(at, 7, Server.Address("/store"));
        return LoopbackServer::Ok(reply);
    }};

    PlayerLoginTest() {
        NewPlayer();
        // Written before SetContentFolders points there, so that the words are in place when they
        // are looked up.
        Files::WriteSafely(Player.Path / "content/Resources/SigningWords.json",
                           R"({"Upload": "u", "Download": "d", "Delete": "x"})");
        Files::SetContentFolders(Player.Path / "content", Authored);
        BuildConfiguration::SetInstance({.SupportCloudSave = true, .CloudSaveDomain = Server.Address()});
        Services.Add(Game::Save);
    }
    ~PlayerLoginTest() override {
        // Without this, later tests in the same process would read this test's folder and ask its
        // server.
        Files::SetContentFolders(Baked, Authored);
        BuildConfiguration::SetInstance(Build);
        UserLoginData::Instance().Dispose();
    }

    static void Deliver() {
        // One answer can lead to the next request: an upload first asks for an address and then
        // sends the bytes there. One round would stop halfway.
        for (int i = 0; i < 3; ++i) {
            MainThread::WaitForExpected();
            MainThread::Run();
        }
    }
    static const std::string& Id() { return UserLoginData::Instance().LoginId; }
    // Two evenings, each with its save.
    void Play() {
        // The account has to be found first, since Id() is used below as the name of the save.
        PlayerLogin::FindAccount();
        PlayerLogin::FindPlayer(nullptr, [](Finding, const PlayerLogin::Found&) {});
        UserData& player = NewPlayer();
        player.PlayerId = Id();
        // The second save turns the first into the backup, so afterwards the save holds 2 and the
        // .bak 1. The numbers in the findings tell which file was read.
        for (const int money : {1, 2}) {
            player.SetCurrencyValue(CurrencyType::Money, money);
            PlayerSave::SaveGame();
            EXPECT_TRUE(PlayerSave::IsSaved());
        }
    }
    // "Known 2": who is found, and with how much money.
    std::string Start() {
        // Forgets the account in memory, so that it has to be found again from the files as at a
        // real start.
        UserLoginData::Instance().Dispose();
        PlayerLogin::FindAccount();
        std::string found;
        PlayerLogin::FindPlayer(nullptr, [&](Finding finding, const PlayerLogin::Found& players) {
            // In the order of the Finding enumerators, whose number is the index.
            constexpr const char* names[] = {"Known", "Doubtful", "New", "Unreadable", "Unreachable"};
            found += names[static_cast<int>(finding)];
            const auto tell = [&](const char* from, const SavedPlayer& player) {
                if (!player) return;
                found += from + std::to_string(static_cast<int>(player->GetCurrencyValue(CurrencyType::Money)));
                if (player.IsForeign) found += " of somebody else";
                if (player.IsFromNewerGame) found += " from a newer game";
                // Holds for a foreign save too: it was written for somebody else, but the loaded
                // player carries the id of this account.
                EXPECT_EQ(player->PlayerId, Id());
            };
            tell(" ", players.Saved);
            tell(" or uploaded ", players.Uploaded);
        });
        // Answers of the server only arrive in here, so it must run before found is returned.
        Deliver();
        return found;
    }
    std::string StoredAs(const std::string& kind) {
        // Goes through the real upload, so Reply has to offer the store already.
        if (kind == "sent") {
            PlayerSave::UploadSave();
            Deliver();
            return Stored;
        }
        if (kind == "foreign") {
            // Saves under another id with 7 as its money, takes the bytes and removes the file, so
            // that only the server has this save.
            UserData& player = UserData::Instance();
            player.PlayerId = "somebody";
            player.SetCurrencyValue(CurrencyType::Money, 7);
            PlayerSave::SaveGame();
            std::string bytes = Files::Read(Saves / player.PlayerId).value_or("");
            fs::remove(Saves / player.PlayerId);
            return bytes;
        }
        // Any other word is itself what the server stores, such as "nonsense".
        if (kind != "whole" && kind != "newer" && kind != "much newer") return kind;
        std::string bytes = Files::Read(Saves / Id()).value_or("");
        // at() throws if the save is missing or too short, so a failed Play can't go unnoticed
        // here.
        if (kind == "newer") bytes.at(8) = 99; // the sub version
        if (kind == "much newer") {            // the main version, whose first sub version is low again
            bytes.at(4) = 2;
            bytes.at(8) = 0;
        }
        return bytes;
    }
    // Names without the id.
    void Damage(const std::string& names) {
        std::istringstream list(names);
        for (std::string name; list >> name;) {
            // A leading "-" removes the file; without it the last 5 bytes are cut off, which
            // leaves a file that exists but can't be read whole.
            const bool isGone = name[0] == '-';
            if (isGone) name.erase(0, 1);
            // "save.bak" becomes the id followed by ".bak", while the account files have names of
            // their own.
            const fs::path file = Saves / (name.starts_with("TempAccount") ? name : Id() + name.substr(4));
            ASSERT_TRUE(fs::exists(file)) << file;
            if (isGone)
                fs::remove(file);
            else
                fs::resize_file(file, fs::file_size(file) - 5);
        }
    }
};

TEST_F(PlayerLoginTest, WhatCantBeReadNeverCountsAsIfItWerentThere) {
    // The three replies of the server: it has no copy, it refuses, or it has one at the given
    // address. Only the first, with no local save either, may lead to "New". After a refusal, or
    // when the copy is empty or nonsense, there could still be a save, so the finding is
    // "Unreachable".
    const std::string none = R"({"code": 10})", refused = R"({"code": 2})",
                      copy = R"({"code": 1, "signurl": "{store}"})";
    // A damaged save falls back on the backup with 1 and is "Doubtful", because the second evening
    // is missing. Lost account files alone do no harm, but unreadable ones without any save give
    // "Unreadable" and not "New".
    const struct {
        const char* Damaged; // cut off, or gone with a "-"
        std::string Reply, Stored, Found;
    } cases[] = {
        {"", none, "", "Known 2"},
        {"save", none, "", "Doubtful 1"},
        {"-save", none, "", "Doubtful 1"},
        {"TempAccount", none, "", "Known 2"},
        {"TempAccount TempAccount.bak", none, "", "Known 2"},
        {"-TempAccount -TempAccount.bak", none, "", "Known 2"},
        {"TempAccount -TempAccount.bak save", none, "", "Doubtful 1"},
        {"save save.bak", none, "", "Unreadable"},
        {"save save.bak", refused, "", "Unreadable"},
        {"save save.bak", copy, "whole", "Doubtful or uploaded 2"},
        {"-save -save.bak", none, "", "New"},
        {"-save -save.bak", refused, "", "Unreachable"},
        {"-save -save.bak", copy, "", "Unreachable"},
        {"-save -save.bak", copy, "nonsense", "Unreachable"},
        {"-save -save.bak", copy, "whole", "Known 2"},
        {"TempAccount TempAccount.bak -save -save.bak", none, "", "Unreadable"},
        {"", copy, "foreign", "Known 2"},
        {"save", copy, "sent", "Doubtful 1 or uploaded 2"},
        {"-save -save.bak", copy, "foreign", "Doubtful or uploaded 7 of somebody else"},
        {"-save -save.bak", copy, "newer", "Doubtful or uploaded 2 from a newer game"},
    };
    for (const auto& test : cases) {
        fs::remove_all(Saves);
        Play();
        Reply = test.Reply;
        Stored = StoredAs(test.Stored);
        // Comes after StoredAs, which reads the whole save from the disk for the server's copy.
        Damage(test.Damaged);
        EXPECT_EQ(Start(), test.Found) << test.Damaged << " " << test.Reply << " " << test.Stored;
        // The first start must not write anything that makes the second one find something else.
        EXPECT_EQ(Start(), test.Found) << "again, " << test.Damaged << " " << test.Reply << " " << test.Stored;
    }
}

TEST_F(PlayerLoginTest, ANewAccountNeedsNoServerAndLeavesTheOldOneAlone) {
    PlayerLogin::FindAccount(); // and the player closes the game on the title screen
    // The account file exists by now but no save does, and still nothing is asked of the server.
    EXPECT_EQ(Start(), "New");
    EXPECT_EQ(Asked, 0);

    Play();
    // A copy, because Id() refers to the login data that BeginAnew changes.
    const std::string old = Id();
    Damage("save save.bak");
    EXPECT_EQ(Start(), "Unreadable");
    PlayerLogin::BeginAnew();
    EXPECT_NE(Id(), old);
    Play();
    // The damaged files stay under the old id, so starting anew destroys nothing that might still
    // be rescued.
    EXPECT_TRUE(fs::exists(Saves / old) && fs::exists(Saves / (old + ".bak")));
    EXPECT_TRUE(fs::exists(Saves / ("Left" + old))) << "without its id nobody finds it on the server";
    Damage("TempAccount");
    EXPECT_EQ(Start(), "Known 2");
}

TEST_F(PlayerLoginTest, ASaveFromANewerGameIsOnlyGoneOnFromWhenThePlayerSaysSo) {
    // The second age has main version 2 and sub version 0, so it is only recognised if the main
    // version is compared first.
    for (const char* age : {"newer", "much newer"}) {
        fs::remove_all(Saves);
        Play();
        Files::WriteSafely(Saves / Id(), StoredAs(age));
        EXPECT_EQ(Start(), "Doubtful 2 from a newer game") << age;
    }
}

TEST_F(PlayerLoginTest, WhatIsSavedDuringAnUploadIsSentNext) {
    Play();
    Reply = R"({"code": 1, "signurl": "{store}"})";
    int over = 0;
    PlayerSave::UploadSave([&] { ++over; });
    UserData::Instance().SetCurrencyValue(CurrencyType::Money, 3);
    PlayerSave::SaveGame();
    EXPECT_TRUE(PlayerSave::IsSaved());
    // Both calls come while the first upload is under way. They share one further request, so
    // there are three callbacks but only two requests, and the store ends up with the save of 3.
    for (int i = 0; i < 2; ++i) PlayerSave::UploadSave([&] { ++over; });
    Deliver();
    Deliver();
    EXPECT_EQ(over, 3);
    EXPECT_EQ(Asked, 2);
    EXPECT_EQ(Stored, Files::Read(Saves / Id()));
}

TEST_F(PlayerLoginTest, ADiskThatCantBeWrittenIsToldOnceAndNothingIsUploaded) {
    Play();
    Reply = R"({"code": 1, "signurl": "{store}"})";
    int told = 0;
    PlayerSave::SaveFailed.Add(&Scene.Top, [&] { ++told; });
    // With this id the save would lie in a folder "no", which can't be made because a file of that
    // name is put there.
    const std::string id = std::exchange(UserData::Instance().PlayerId, "no/folder");
    const fs::path blocked = Saves / "no";
    Files::WriteSafely(blocked, "a file where a folder should be");
    for (int i = 0; i < 2; ++i) PlayerSave::SaveGame();
    EXPECT_FALSE(PlayerSave::IsSaved());
    EXPECT_EQ(told, 1);
    // Somebody waits for this save, so its failure is told again, though the repeated one in the
    // loop wasn't.
    PlayerSave::SaveGameInsisting([](bool isSaved) { EXPECT_FALSE(isSaved); });
    EXPECT_EQ(told, 2);

    UserData::Instance().PlayerId = id;
    int over = 0;
    // The callback runs even when nothing is sent, so whoever waits for the upload can go on.
    PlayerSave::UploadSave([&] { ++over; });
    Deliver();
    EXPECT_EQ(over, 1);
    EXPECT_EQ(Asked, 0) << "the old save is no news";
    PlayerSave::SaveGame();
    EXPECT_TRUE(PlayerSave::IsSaved());
    PlayerSave::UploadSave([&] { ++over; });
    Deliver();
    EXPECT_EQ(over, 2);
    EXPECT_EQ(Stored, Files::Read(Saves / id));
    // What was uploaded is also kept on the device, under a name of its own.
    EXPECT_EQ(Stored, Files::Read(Saves / ("CloudSave" + id)));
}

TEST(UserLoginData, LogsDontTellIds) {
    const std::string id = UserLoginData::NewId();
    EXPECT_EQ(id.size(), 50u);
    // The id stands once after a slash and once directly behind other letters; both must be
    // replaced, while the words and the .bak around them stay.
    const std::string line = UserLoginData::WithoutIds("KorvaneAccount? /Save/" + id + ".bak and CloudSave" + id);
    EXPECT_EQ(line.find(id), line.npos);
    EXPECT_TRUE(line.starts_with("KorvaneAccount? /Save/player ")) << line;
    EXPECT_TRUE(line.find(".bak and CloudSaveplayer ") != line.npos) << line;
}

} // namespace
} // namespace Dusktide
