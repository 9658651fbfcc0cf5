/*
 * Tests the leaderboards, the registration of a name and the cloud save against a small server in
 * the same process. OnlineGame points the build configuration at that server; a test sets a reply
 * for each function by name, opens a panel through the phone and reads its rows and texts while
 * frames pass. Replies can be changed between two steps, and a function without one fails, which
 * is how a broken server is played. Requests are recorded, so that a test can count them. Reading
 * boards and writing scores are also tested without the server.
 */
#include "engine/net/LoopbackServer.h"
#include "framework/build/BuildConfiguration.h"
#include "levels/LevelGame.h"
#include "story/online/CloudSavePanel.h"
#include "story/online/LeaderBoardPanel.h"
#include "story/online/LeaderBoardPlayerDetailDialog.h"
#include "story/phone/RegisterAccountDialog.h"
#include "story/phone/SmartPhoneWindow.h"
#include "ui/TipDialog.h"

#include <mutex>

namespace Dusktide {
namespace {

using KorvaneFramework::Runtime::BuildConfiguration;

// A player with his phone, and a server that answers each function with what the test has put there.
struct OnlineGame : LevelGame {
    // The configuration as it was before the test. The instance belongs to the whole process, so
    // the destructor puts this copy back, or later tests would call a server that is gone.
    const BuildConfiguration Build = BuildConfiguration::Instance();
    // The server answers on its own thread, so Replies and Requests are touched only under this
    // lock once it runs. These three members must stay above Server: members are built in order
    // and destroyed in reverse, and its handler uses them for as long as it lives.
    std::mutex Lock;
    std::map<std::string, std::string> Replies;
    std::vector<std::string> Requests;
    LoopbackServer Server{[this](const std::string& request) {
        const std::lock_guard lock(Lock);
        Requests.push_back(request);
        // The name of the function is what stands between the first slash and the next space:
        // "POST /modifyName HTTP/1.1" gives "modifyName".
        const size_t from = request.find('/') + 1;
        const auto reply = Replies.find(request.substr(from, request.find(' ', from) - from));
        // Whatever has no reply yet gets an error, so each function is broken until Answer is
        // called for it.
        return reply == Replies.end() ? "HTTP/1.1 500 Broken\r\nContent-Length: 0\r\n\r\n"
                                      : LoopbackServer::Ok(reply->second);
    }};

    OnlineGame() {
        Player().PlayerName = "Grue";
        Player().AnalyzeData.Enable = true;
        Connect(Server.Address());
        // ASSERT can't be used in a constructor or in a method that returns a value, since it
        // leaves with a plain return.
        EXPECT_TRUE(Until([] { return Game::MainHUD; }));
    }
    ~OnlineGame() { BuildConfiguration::SetInstance(Build); }

    // Sets both domains to the same address. An empty one plays a game that has no server to ask.
    // Fields that are not named here take their defaults, not the values of the previous
    // configuration.
    static void Connect(const std::string& address) {
        BuildConfiguration::SetInstance({.SupportCloudSave = true, .LogicDomain = address, .CloudSaveDomain = address});
    }
    // Replaces an earlier reply and counts for the requests that come after it.
    void Answer(const std::string& function, const std::string& reply) {
        const std::lock_guard lock(Lock);
        Replies[function] = reply;
    }
    // Goes through the phone as a player would. The panel is loaded over some frames and arrives
    // in the callback, so frames have to pass until the reference is filled.
    template <class Panel> Panel& Open() {
        Ref<Panel> opened;
        SmartPhoneWindow::OpenApplication<Panel>([&](Panel& panel) { opened = &panel; });
        EXPECT_TRUE(Until([&] { return static_cast<bool>(opened); }));
        return *opened;
    }
    template <class Row> static std::vector<Row*> Rows(const ScrollRect& list) {
        return list.Content()->Owner().GetAllInChildren<Row>(true);
    }
    // Puts a comma and a space after each name, the last one too, which is why the expected texts
    // end in ", ".
    static std::string Names(const std::vector<LeaderBoardItem*>& boards) {
        std::string names;
        for (const auto* board : boards) names += board->Name->Content + ", ";
        return names;
    }
};

TEST(LeaderBoard, RunsThroughItsLastDayAndSinksToTheEndAfterIt) {
    const std::string reply = R"([{"Name": "A", "EndTime": "2022-01-30", "StartTime": "-1"},
        {"Name": "B", "StartTime": "-1", "EndTime": "-1"}, {"Name": "C", "StartTime": "2022-02-01", "EndTime": "-1"}, 5,
        {"Name": "no date", "StartTime": "soon"}, {"Name": "D", "StartTime": "2021-09-30", "EndTime": "2022-01-31"}])";
    const auto order = [&](int day, int hour) {
        std::string names;
        const auto boards = LeaderBoard::ReadBoards(reply, *DateTime::From(2022, 1, day, hour));
        for (const auto& board : *boards) names += board.Name;
        return names;
    };
    // Running boards come first, then those that have not begun, then those that are over; within
    // a group the order of the reply stays. Late on the 31st A is over, C begins the next day, and
    // B and D are running, D on its last day. An hour before midnight on the 30th A is still
    // running and keeps its first place. The 5 and the entry with an unreadable date are dropped.
    EXPECT_EQ(order(31, 23), "BDCA");
    EXPECT_EQ(order(30, 23), "ABDC");
    // A reader that called itself for each bracket could run out of stack on a name nested this
    // deep.
    const std::string endless = R"([{"Name": )" + std::string(100'000, '[') + std::string(100'000, ']') + "}]";
    for (const std::string nonsense : {"", "<html>", "{}", "null", "[[[[[[[[[[[["})
        EXPECT_FALSE(LeaderBoard::ReadBoards(nonsense, DateTime::Now())) << nonsense;
    // Unlike the replies above this one is a proper list. Only its single entry is unusable, so
    // the result exists and is empty.
    EXPECT_TRUE(LeaderBoard::ReadBoards(endless, DateTime::Now())->empty());
}

TEST(RegisterAccountDialog, WhoeverIsOfflineHasHisNameUntilTheServerKnowsBetter) {
    OnlineGame game;
    UserData& player = game.Player();
    const auto dialog = [] { return FindInScene<RegisterAccountDialog>(); };
    // Closes the phone and opens it again, which is when the name is put to the server once more.
    // The result of Until is ignored on purpose: some visits must end without a dialog, and they
    // use up the whole 60.
    const auto visit = [&] {
        Windows::CloseWindows<SmartPhoneWindow>();
        game.Frames(30);
        Windows::OpenWindowsAsync<SmartPhoneWindow>();
        game.Until([&] { return dialog() != nullptr; }, 60);
        game.Frames(10);
    };
    // Needs an open dialog. The frames afterwards leave time for the answer of the server.
    const auto choose = [&](const char* name) {
        dialog()->NameInputField->Content = name;
        dialog()->OK->Invoke();
        game.Frames(60);
    };
    Dialog::OpenDialog<RegisterAccountDialog>();
    ASSERT_TRUE(game.Until([&] { return dialog() != nullptr; }));
    choose("Grimm"); // the server is broken
    EXPECT_EQ(player.PlayerName, "Grimm");
    visit();
    EXPECT_FALSE(dialog());
    // Status 1 refuses the name and status 0 accepts it. The name that was taken on trust while
    // the server was broken is now refused, so the dialog returns.
    game.Answer("modifyName", R"({"status": "1"})");
    visit();
    ASSERT_TRUE(dialog()) << "somebody else has it by now";
    choose("Grimm");
    EXPECT_TRUE(dialog());
    game.Answer("modifyName", R"({"status": "0"})");
    choose("Grumm");
    EXPECT_EQ(player.PlayerName, "Grumm");
    EXPECT_FALSE(player.TagList.contains("AwaitsGreeting")) << "they have met";
    // The server would refuse now, but a name that it has accepted is not put in question again.
    game.Answer("modifyName", R"({"status": "1"})");
    visit();
    EXPECT_FALSE(dialog()) << "the server knows it";
}

TEST(LeaderBoard, WritesEachKindOfScoreInItsOwnWay) {
    const LevelGame game;
    // A score comes from the server as text and may be no number at all. Normal then shows it
    // unchanged, HonorLevel shows nothing. The braces in "{0}" must come out as they went in and
    // not be taken for a place to fill.
    const struct {
        const char *Type, *Score, *Shown;
    } cases[] = {{"Normal", "12345", "12.345s"}, {"Normal", "soon", "soon"},     {"HonorLevel", "30", "Level 3"},
                 {"HonorLevel", "many", ""},     {"EndLess", "{0}", "Wave {0}"}, {"Upgrade", "7", "7 levels"},
                 {"Unheard of", "<b>5", "<b>5"}};
    for (const auto& [type, score, shown] : cases)
        EXPECT_EQ(LeaderBoard::GetLeaderBoardRankScore(type, score), shown) << type << " " << score;
}

TEST(LeaderBoardPanel, ShowsWhereThePlayerStandsAndHowOthersGotThere) {
    OnlineGame game;
    const std::string id = game.Player().PlayerId = "me";
    // The server has no reply for this upload. The score still has to be kept by the game, since
    // "3 levels" is expected below while the board itself is empty.
    LeaderBoard::UploadLeaderBoardData("Upgrade LeaderBoard", "3");
    game.Answer("getLeaderBoardType", R"([{"Name": "Upgrade LeaderBoard", "Type": "Upgrade", "StartTime": "-1",
        "EndTime": "-1"}, {"Name": "HonorLevel LeaderBoard", "Type": "HonorLevel", "StartTime": "-1", "EndTime": "-1"}])");
    LeaderBoardPanel& panel = game.Open<LeaderBoardPanel>();
    const auto boards = [&] { return OnlineGame::Rows<LeaderBoardItem>(*panel.ScrollRect); };
    ASSERT_TRUE(game.Until([&] { return boards().size() == 2; }));
    EXPECT_EQ(OnlineGame::Names(boards()), "Upgrades, Honour, ");

    // Nobody stands on it yet, and then the player does.
    LeaderBoardContentPanel& content = *panel.LeaderBoardContentPanel;
    const auto rows = [&] { return OnlineGame::Rows<LeaderBoardSubItem>(*content.ScrollRect); };
    game.Answer("getLeaderBoardInfo", "[]");
    boards()[0]->Owner().Get<Button>()->Invoke();
    ASSERT_TRUE(game.Until([&] { return content.Self->Owner().IsActive(); }));
    EXPECT_EQ(content.Self->ScoreText->Content, "3 levels");
    EXPECT_EQ(content.Self->RankText->Content, "–");
    // The score may be a number or a text, and a title may be missing or hold an index that is far
    // too high. The entry in the middle is no player and is dropped before ranks are given, so
    // "me" is second and not third. The long name is cut short.
    game.Answer("getLeaderBoardInfo", R"([{"PlayerId": "a", "Name": "老乔老乔老乔老乔老乔老乔老乔老乔", "Title": null,
        "Score": 900}, "nonsense", {"PlayerId": "me", "Name": "Grue", "Title": "{\"FirstNameIndex\": 99999}",
        "Score": "3"}])");
    game.Answer("getDetailInfo",
                R"({"Avatar": "?", "BattleConfig": "{\"TeamConfig\": [10000, -5], \"SkillConfig\": []}"})");
    content.Offline->Retry->Invoke();
    ASSERT_TRUE(game.Until([&] { return rows().size() == 2; }));
    EXPECT_EQ(rows()[0]->NameText->Content, "老乔老乔老乔老乔老乔老乔老乔");
    EXPECT_EQ(content.Self->RankText->Content, "2");

    // Counts the questions for details that have reached the server, under the lock because its
    // thread may be adding one.
    const auto questions = [&] {
        const std::lock_guard lock(game.Lock);
        return std::ranges::count_if(game.Requests,
                                     [](const auto& each) { return each.find("getDetailInfo") != each.npos; });
    };
    // The loop below waits for the server's thread and lets no frame pass, so the second tap falls
    // while the first question is still open.
    rows()[0]->Owner().Get<Button>()->Invoke();
    while (questions() == 0) std::this_thread::yield();
    rows()[0]->Owner().Get<Button>()->Invoke(); // the player can't wait
    ASSERT_TRUE(game.Until([] { return FindInScene<LeaderBoardPlayerDetailDialog>(); }));
    EXPECT_EQ(questions(), 1) << "each tap would begin the wait anew";
    const auto& detail = *FindInScene<LeaderBoardPlayerDetailDialog>();
    EXPECT_FALSE(detail.HonorLevel->Owner().IsActive()) << "nobody has told it";
    // The team in the reply holds 10000 and -5. The first slot is shown, and the one with the
    // impossible id is hidden like the skill that the empty list leaves out.
    EXPECT_TRUE(detail.UnitSlots[0]->Owner().Parent()->IsActive());
    EXPECT_FALSE(detail.UnitSlots[1]->Owner().Parent()->IsActive());
    EXPECT_FALSE(detail.SkillA->Owner().IsActive());

    FindInScene<LeaderBoardPlayerDetailDialog>()->Dispose();
    game.Frames(30);
    for (const auto* row : rows()) row->Owner().Get<Button>()->Invoke(); // before the server has answered once
    ASSERT_TRUE(game.Until([] { return FindInScene<LeaderBoardPlayerDetailDialog>(); }));
    // One dialog is there already; these frames give a second one the time to appear before they
    // are counted.
    game.Frames(30);
    EXPECT_EQ(Object::Root().GetAllInChildren<LeaderBoardPlayerDetailDialog>().size(), 1u);
}

TEST(LeaderBoardPanel, AnAnswerForTheBoardBeforeIsForgotten) {
    OnlineGame game;
    LeaderBoardPanel& panel = game.Open<LeaderBoardPanel>();
    LeaderBoardContentPanel& content = *panel.LeaderBoardContentPanel;
    game.Answer("getLeaderBoardInfo", R"([{"Name": "Joe", "Score": "1"}])");
    // No frame passes between the two calls, so the question for A is still open when B takes its
    // place. Both get the same reply of one row: if the late answer were used as well, there would
    // be two.
    content.Init({"A", "Upgrade", "-1", "-1"});
    content.Init({"B", "Upgrade", "-1", "-1"});
    ASSERT_TRUE(game.Until([&] { return content.Self->Owner().IsActive(); }));
    game.Frames(10);
    EXPECT_EQ(OnlineGame::Rows<LeaderBoardSubItem>(*content.ScrollRect).size(), 1u);
}

TEST(LeaderBoardPanel, SaysThatNobodyAnswersAndAsksAgain) {
    OnlineGame game;
    OnlineGame::Connect("");
    LeaderBoardPanel& panel = game.Open<LeaderBoardPanel>();
    // The button can be used again only once the question has failed, so this also waits for the
    // failure.
    ASSERT_TRUE(game.Until([&] { return panel.Offline->Retry->Interactable; }));
    EXPECT_TRUE(panel.Offline->Owner().IsActive());
    OnlineGame::Connect(game.Server.Address());
    game.Answer("getLeaderBoardType", R"([{"Type": "Upgrade", "StartTime": "-1", "EndTime": "-1"}])");
    panel.Offline->Retry->Invoke();
    EXPECT_TRUE(game.Until([&] { return !panel.Offline->Owner().IsActive(); }));
}

TEST(CloudSavePanel, ShowsTheCopyOrSaysWhyThereIsNone) {
    OnlineGame game;
    CloudSavePanel& panel = game.Open<CloudSavePanel>();
    ASSERT_TRUE(game.Until([] { return FindInScene<TipDialog>(); })) << "without signing words nothing is sent";
    EXPECT_FALSE(panel.Copy->IsActive());
    EXPECT_TRUE(panel.Offline->Owner().IsActive());

    UserData& copy = game.Player();
    // This is the player himself and not a copy of him. The chapter lies beyond those that the
    // game knows, so the panel has to leave the progress empty instead of looking it up.
    copy.CurrentChapterIndex = 1000;
    panel.Refresh(&copy);
    EXPECT_EQ(panel.LevelProgress->Content, "") << "a chapter of a later game";
    EXPECT_EQ(panel.UpgradeInfo->Find<Text>("Body/SkillLevel")->Content, "Lv.0");
    EXPECT_FALSE(panel.Offline->Owner().IsActive());
}

} // namespace
} // namespace Dusktide
