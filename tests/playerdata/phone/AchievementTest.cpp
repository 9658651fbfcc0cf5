/*
 * Checks achievements and the collection book, both of which hang on the player's Achievement
 * object. Deeds, items and won levels go in through the player, statuses change in the
 * dictionaries, and each completion is heard through OnTip. Several tests take data back to an
 * older state and call GenerateData again, which has to fill the gaps without undoing what was
 * claimed.
 */
#include "playerdata/TestPlayer.h"

#include "engine/reflect/Graph.h"
#include "playerdata/phone/AchievementDatabase.h"
#include "tables/levels/ChapterDatabase.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

// A new player with generated achievements, and the names of all that was told since. Own is bound
// through Player, so Player has to stay declared before it.
struct Records {
    UserData& Player = NewPlayer();
    Achievement& Own = Player.UserWorld.Achievement;
    Tracked Listener;
    std::vector<std::string> Told;

    Records() {
        Player.AnalyzeData.Enable = true;
        // OnTip belongs to the class, not to this player, and the handler writes into this object;
        // it is therefore registered under a listener that lives as long as Told. It comes before
        // GenerateData so that tips from there would be noticed too.
        Achievement::OnTip.Add(&Listener, [this](const auto& memorial) { Told.push_back(memorial->GetName()); });
        Own.GenerateData();
    }
    AchievementStatus StatusOf(const char* guid) const { return Own.MemorialDayDic.at(guid)->Status; }
};

TEST(Achievement, CompletesOnceWithTheDeedThatFillsIt) {
    Records records;
    // Four of five leave wins-5 open. The fifth completes it, and the sixth must not tell it or
    // pay its 3 honour again.
    records.Player.CountDeed("LevelComplete", 4);
    EXPECT_EQ(records.StatusOf("wins-5"), AchievementStatus::NotComplete);
    const int honour = records.Player.AnalyzeData.GetInt("HonorLevel");
    records.Player.CountDeed("LevelComplete");
    records.Player.CountDeed("LevelComplete");
    EXPECT_EQ(records.StatusOf("wins-5"), AchievementStatus::Complete);
    EXPECT_EQ(records.Told, std::vector<std::string>{"Regular visitor"});
    EXPECT_EQ(records.Player.AnalyzeData.GetInt("HonorLevel") - honour, 3);
    EXPECT_EQ(records.Own.NotificationCount(), 1);
    EXPECT_EQ(records.Own.CountsOf(AchievementType::MemorialDay).Complete, 1);

    records.Player.CountDeed("Like", 30);
    records.Player.AnalyzeData.EventKey("CompleteChapter1", true);
    ASSERT_EQ(records.Own.RecentlyMemorials.size(), 2u);
    // The newest stands in front: chapter-1 was the last to complete.
    EXPECT_EQ(records.Own.RecentlyMemorials[0], records.Own.MemorialDayDic["chapter-1"]);
}

TEST(Achievement, IsNotRepeatedAfterALoadAndGoesOnCounting) {
    Records records;
    records.Player.CountDeed("LevelComplete", 5);
    // Set by hand, so that a GenerateData that judged the count of 5 afresh would show by turning
    // Claim back into Complete.
    records.Own.MemorialDayDic["wins-5"]->Status = AchievementStatus::Claim;
    UserData::Load(ReadGraph<UserData>(WriteGraph(records.Player)));
    // Records bound its references before the load, so from here on the player is fetched anew.
    UserData& player = UserData::Instance();
    Achievement& own = player.UserWorld.Achievement;
    own.GenerateData();
    EXPECT_EQ(records.Told.size(), 1u);
    EXPECT_EQ(own.MemorialDayDic["wins-5"]->Status, AchievementStatus::Claim);
    // 5 from before the save and 15 now make the 20, which only works if the count was saved as
    // well.
    player.CountDeed("LevelComplete", 15);
    EXPECT_EQ(own.MemorialDayDic["wins-20"]->Status, AchievementStatus::Complete);
    EXPECT_EQ(records.Told.size(), 2u);
}

TEST(Achievement, OfThingsNeedsEachOfThem) {
    Records records;
    // Owning an item and hearing of it are two steps; the achievement is told by the event.
    const auto get = [&](int id) {
        records.Player.ClaimItem(id, 1);
        records.Player.OnGetItem.Raise(id);
    };
    const auto& heroes = records.Own.CollectionBaseDic.at("heroes");
    // 16 comes twice but counts once, so the four calls give a progress of 3.
    for (const int id : {16, 16, 17, 19}) get(id);
    EXPECT_EQ(heroes->GetProgress().Count, 3);
    EXPECT_EQ(heroes->Status, AchievementStatus::NotComplete);
    get(20);
    EXPECT_EQ(heroes->Status, AchievementStatus::Complete);

    // Shops hand over their goods without a word.
    const auto& papers = records.Own.CollectionBaseDic.at("paper");
    // No event is raised here, so it is left to UpdateApplicationData to notice that the items are
    // owned. The second call in the loop shows that it tells this only once.
    for (const int id : dynamic_cast<const ItemAchievement&>(*papers).ItemIds) records.Player.ClaimItem(id, 1);
    records.Told.clear();
    for (int i = 0; i < 2; ++i) records.Player.UserWorld.UpdateApplicationData();
    EXPECT_EQ(papers->Status, AchievementStatus::Complete);
    EXPECT_EQ(records.Told.size(), 1u);
}

TEST(CollectionBook, TheLastEntryCompletesThePage) {
    Records records;
    const auto& page = records.Own.UnitPictorialBookCollections.at("white-coats");
    // The result says whether the entry is new in the book: true for 4, then false for 4 again and
    // for an id that the book doesn't have.
    EXPECT_TRUE(records.Own.CompletePictorialBook(PictorialBookType::Unit, 4));
    EXPECT_FALSE(records.Own.CompletePictorialBook(PictorialBookType::Unit, 4)) << "it is there already";
    EXPECT_FALSE(records.Own.CompletePictorialBook(PictorialBookType::Unit, 10000)) << "not one for the book";
    EXPECT_EQ(page->Status, PictorialBookItemStatus::NotComplete);
    // The page needs two entries, 4 and 9, and has one of them.
    EXPECT_EQ(records.Own.ProgressOf(*page).Ratio(), 0.5f);
    EXPECT_TRUE(records.Own.CompletePictorialBook(PictorialBookType::Unit, 9));
    EXPECT_EQ(page->Status, PictorialBookItemStatus::Complete);
    // The page is told before the entry that filled it: Scientist comes last.
    EXPECT_EQ(records.Told, (std::vector<std::string>{"Medic", "White coats", "Scientist"}));
    EXPECT_EQ(records.Own.CountsOf(PictorialBookType::Unit).News, 3);

    page->Status = PictorialBookItemStatus::Claim;
    records.Own.GenerateData();
    EXPECT_EQ(page->Status, PictorialBookItemStatus::Claim);
}

TEST(CollectionBook, CompletesANewPageOfKnownEntries) {
    Records records;
    for (const int id : {4, 9}) records.Own.CompletePictorialBook(PictorialBookType::Unit, id);
    records.Own.UnitPictorialBookCollections.erase("white-coats"); // as of a player from before there was this page
    records.Own.GenerateData();
    // No entry is added after the page is back, so its status has to come from the entries already
    // in the book.
    records.Own.UpdateData();
    EXPECT_EQ(records.Own.UnitPictorialBookCollections.at("white-coats")->Status, PictorialBookItemStatus::Complete);
}

TEST(CollectionBook, TellsWhereEverybodyAndEveryWeaponIsToBeFound) {
    Records records;
    for (const PictorialBookType type : {PictorialBookType::Unit, PictorialBookType::Weapon})
        for (const auto& [id, entry] : records.Own.EntriesOf(type))
            EXPECT_FALSE(entry->GetPlace().empty()) << entry->GetName();
    constexpr int policeman = 1; // stands in Quiet Street too, where nobody comes twice
    // The policeman stands in more than one level, and GetPlace has to name the one that can be
    // played again.
    EXPECT_EQ(records.Own.UnitPictorialBookDic.at(policeman)->GetPlace(), "Road Block");
}

TEST(CollectionBook, NamesARaidOnlyForWhatNoLevelOfTheCampaignShows) {
    constexpr int riotOfficer = 5, farmer = 6, lastLampsGun = 38;
    Records records;
    EXPECT_EQ(records.Own.UnitPictorialBookDic.at(riotOfficer)->GetPlace(), "Town Hall");
    EXPECT_EQ(records.Own.UnitPictorialBookDic.at(farmer)->GetPlace(), "Orchard Farm");
    EXPECT_EQ(records.Own.WeaponPictorialBookDic.at(lastLampsGun)->GetPlace(), "Last Lamp");
}

TEST(CollectionBook, RemembersPlacesWonAtGold) {
    Records records;
    const auto& level = *ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(2);
    // The last argument is the medal, and lower is better: 1 doesn't bring the level into the
    // book, 0 does.
    records.Player.CompleteLevel(level, 100, 1);
    EXPECT_FALSE(records.Own.HasCompletePictorialBook(PictorialBookType::Level, 2));
    records.Player.CompleteLevel(level, 50, 0);
    EXPECT_TRUE(records.Own.HasCompletePictorialBook(PictorialBookType::Level, 2));

    records.Own.LevelPictorialBookDic.clear(); // as of a player from before there was a book
    // The book is empty, so the entry can only come back from the result that the player keeps for
    // the level.
    records.Own.GenerateData();
    EXPECT_TRUE(records.Own.HasCompletePictorialBook(PictorialBookType::Level, 2));
}

TEST(CollectionBook, RemembersAtAnyVictoryPlacesThatArePlayedOnce) {
    constexpr int prison = 26, copper = 2;
    Records records;
    // A medal of 2 is enough here, while level 2 above wasn't entered even with 1.
    records.Player.CompleteLevel(*ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(prison), 290, copper);
    auto& entry = records.Own.LevelPictorialBookDic.at(prison);
    EXPECT_TRUE(entry->IsComplete());

    entry->Status = PictorialBookItemStatus::NotComplete; // as of a player from when this took gold
    records.Own.GenerateData();
    EXPECT_TRUE(entry->IsComplete());
}

} // namespace
} // namespace Dusktide
