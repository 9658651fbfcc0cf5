/*
 * Writes object graphs to bytes, reads them back and checks what survives: values, derived types,
 * nulls and shared or circular pointers. SomePlayer builds the common example. Other tests rename
 * types inside its bytes, to imitate data from a game whose types have changed, or cut and garble
 * them. Bytes that can't be read must end in a runtime_error, while a graph too deep to be read is
 * already refused when writing, with a logic_error.
 */
#include "engine/reflect/Graph.h"

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Random.h"
#include "engine/reflect/FormerName.h"
#include "engine/reflect/Reflect.h"
#include "framework/LogLines.h"

#include <gtest/gtest.h>
#include <map>
#include <optional>
#include <set>
#include <unordered_map>
#include <variant>

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace Engine {

// Blue is 6 here but 0 in NewColour, so a value can only survive by its name.
enum class Colour { Red, Green = 5, Blue };
ENUM_NAMES(Colour, Red, Green, Blue)

struct Quest {
    // Makes the type polymorphic, so that a KeyQuest behind a Quest pointer can be told apart.
    virtual ~Quest() = default;
    int Reward = 1;
};
REFLECT(Quest, Reward)
struct KeyQuest : Quest {
    std::string Key;
};
REFLECT_DERIVED(KeyQuest, Quest, Key)

struct Memorial {
    std::string Title;
    std::shared_ptr<Memorial> Next;
};
REFLECT(Memorial, Title, Next)

struct Player {
    // The defaults are the test data. Many lie at an edge: the lowest int8_t, the highest
    // uint64_t, and a double far beyond the range of an int.
    std::string Name = "Ann";
    int8_t Small = -128;
    uint64_t Large = ~0ull;
    double Money = 1e300;
    float Speed = 0.1f;
    bool IsNew = true;
    Colour Hair = Colour::Blue;
    Float3 Place{1, 2, 3};
    std::array<int, 3> Skills{1, 2, 3};
    std::map<Colour, std::vector<int>> Numbers{{Colour::Red, {}}, {Colour::Green, {1, 2}}};
    // Not sorted by key, so the order of insertion has to survive.
    OrderedMap<int, float> Ordered{{3, 1}, {1, 2}, {2, 3}};
    std::unordered_map<std::string, DateTime> Dates{{"born", {5}}};
    std::set<std::string> Tags{"b", "a"};
    // One holds nothing, the other holds an empty list; reading must not mix them up.
    std::optional<std::vector<int>> Absent, Empty = std::vector<int>{};
    std::vector<std::unique_ptr<Quest>> Quests;
    std::vector<std::shared_ptr<Memorial>> Book, Recent;
    std::variant<int, std::string, Float2> Reward = "gold";
};
REFLECT(Player, Name, Small, Large, Money, Speed, IsNew, Hair, Place, Skills, Numbers, Ordered, Dates, Tags, Absent,
        Empty, Quests, Book, Recent, Reward)

// The same player in another version of the game: fields and members have come, gone and changed.
enum class NewColour { Blue, Green };
ENUM_NAMES(NewColour, Blue, Green)
struct Person {
    std::string FullName;
};
REFLECT(Person, FullName)
FORMER_NAME(Person, FullName, "Name")
struct NewPlayer : Person {
    // Each field tries a change of type: small numbers convert, 1e300 doesn't fit an int, and a
    // float can't become a string.
    double Small = 0;
    uint8_t Large = 0;
    int Money = 0;
    std::string Speed = "fast";
    NewColour Hair = NewColour::Green;
    std::map<NewColour, std::vector<int>> Numbers;
    int Added = 7;
    std::vector<std::shared_ptr<Memorial>> Recent;
};
REFLECT_DERIVED(NewPlayer, Person, Small, Large, Money, Speed, Hair, Numbers, Added, Recent)

Player SomePlayer() {
    Player player;
    player.Quests.push_back(std::make_unique<KeyQuest>());
    static_cast<KeyQuest&>(*player.Quests[0]).Key = "cellar";
    // An empty place between two quests, which must stay where it is.
    player.Quests.push_back(nullptr);
    player.Quests.push_back(std::make_unique<Quest>());
    for (const char* title : {"first", "second"}) {
        auto memorial = std::make_shared<Memorial>();
        memorial->Title = title;
        player.Book.push_back(memorial);
    }
    player.Book[0]->Next = player.Book[1];
    // The same two objects as in Book, in reverse order, so sharing can't be confused with equal
    // positions.
    player.Recent = {player.Book[1], player.Book[0]};
    return player;
}

// Bytes that were a Player once.
std::string Renamed(std::string bytes, const std::string& from, const std::string& to) {
    const std::size_t at = bytes.find(from);
    EXPECT_NE(at, std::string::npos);
    // A name follows a byte with its length, so both are replaced: "Engine.Player" with its 13
    // becomes "Engine.NewPlayer" with 16. Only the first occurrence changes, and the new name must
    // be short enough for one byte.
    bytes.replace(at - 1, from.size() + 1, static_cast<char>(to.size()) + to);
    return bytes;
}

TEST(Graph, ReadsWhatWasWritten) {
    const auto player = ReadGraph<Player>(WriteGraph(SomePlayer()));
    // A fresh player supplies the expected values of the containers.
    Player changed;
    EXPECT_EQ(player->Name, "Ann");
    EXPECT_EQ(player->Small, -128);
    EXPECT_EQ(player->Large, ~0ull);
    EXPECT_EQ(player->Money, 1e300);
    EXPECT_EQ(player->Speed, 0.1f);
    EXPECT_EQ(player->Hair, Colour::Blue);
    EXPECT_EQ(player->Place, (Float3{1, 2, 3}));
    EXPECT_EQ(player->Skills[2], 3);
    EXPECT_EQ(player->Numbers, changed.Numbers);
    EXPECT_EQ(player->Ordered, changed.Ordered);
    EXPECT_EQ(player->Dates["born"].Ticks, 5);
    EXPECT_EQ(player->Tags, changed.Tags);
    EXPECT_FALSE(player->Absent);
    EXPECT_TRUE(player->Empty && player->Empty->empty());
    EXPECT_EQ(player->Reward, changed.Reward);

    ASSERT_EQ(player->Quests.size(), 3u);
    ASSERT_TRUE(dynamic_cast<KeyQuest*>(player->Quests[0].get()));
    EXPECT_EQ(static_cast<KeyQuest&>(*player->Quests[0]).Key, "cellar");
    EXPECT_FALSE(player->Quests[1]);
    EXPECT_FALSE(dynamic_cast<KeyQuest*>(player->Quests[2].get()));
}

TEST(Graph, WhatIsSharedStaysShared) {
    Player written = SomePlayer();
    // Closes a ring, on which a writer that just followed pointers would never finish.
    written.Book[1]->Next = written.Book[0];
    const auto player = ReadGraph<Player>(WriteGraph(written));
    written.Book[1]->Next = nullptr; // a ring would keep itself alive
    ASSERT_EQ(player->Recent.size(), 2u);
    // Compares pointers, not titles: both lists must hold the very same object.
    EXPECT_EQ(player->Recent[0], player->Book[1]);
    EXPECT_EQ(player->Recent[1], player->Book[0]);
    EXPECT_EQ(player->Book[0]->Next, player->Book[1]);
    EXPECT_EQ(player->Book[1]->Next, player->Book[0]);
    EXPECT_EQ(player->Book[1]->Title, "second");
    player->Book[1]->Next = nullptr;
}

TEST(Graph, TypesMayChange) {
    const std::string bytes = Renamed(WriteGraph(SomePlayer()), "Engine.Player", "Engine.NewPlayer");
    // Has to exist before the graph is read, to catch what reading logs.
    const LogLines log;
    const auto player = ReadGraph<NewPlayer>(bytes);
    // Besides the fields that are gone, this names Speed, whose type doesn't fit, and Numbers,
    // which lost just one entry.
    EXPECT_EQ(log, std::vector<std::string>{"An object graph holds what isn't read any more: NewPlayer.Speed, "
                                            "NewPlayer.IsNew, NewPlayer.Place, NewPlayer.Skills, NewPlayer.Numbers, "
                                            "NewPlayer.Ordered, NewPlayer.Dates, NewPlayer.Tags, NewPlayer.Absent, "
                                            "NewPlayer.Empty, NewPlayer.Quests, NewPlayer.Book, NewPlayer.Reward"});
    EXPECT_EQ(player->FullName, "Ann");
    EXPECT_EQ(player->Small, -128);
    // A number that is too large becomes the largest possible one.
    EXPECT_EQ(player->Money, std::numeric_limits<int>::max());
    EXPECT_EQ(player->Speed, "fast");
    EXPECT_EQ(player->Hair, NewColour::Blue);
    // The entry for Red is dropped, as NewColour has no such name; the one for Green stays.
    EXPECT_EQ(player->Numbers, (std::map<NewColour, std::vector<int>>{{NewColour::Green, {1, 2}}}));
    EXPECT_EQ(player->Added, 7);
    // The bytes hold these objects inside Book, which NewPlayer lacks. They must be read all the
    // same, or Recent would have nothing to refer to.
    ASSERT_EQ(player->Recent.size(), 2u) << "first written in a field that is gone";
    EXPECT_EQ(player->Recent[0]->Title, "second");
    EXPECT_EQ(player->Recent[1]->Next, player->Recent[0]);
}

TEST(Graph, LeavesOutObjectsThatDontBelongThereAndKeepsTheRest) {
    Player written = SomePlayer();
    // Differs from the default of 1, so it shows that this quest was really read.
    written.Quests[2]->Reward = 9;
    const std::string bytes = WriteGraph(written);
    // At the root there is nothing to leave out, so the wrong type is an error.
    EXPECT_THROW(ReadGraph<Quest>(bytes), std::runtime_error);
    // The first is a known type that isn't a Quest, the second isn't known at all.
    for (const char* stranger : {"Engine.Memorial", "Engine.LostQuest"}) {
        const auto player = ReadGraph<Player>(Renamed(bytes, "Engine.KeyQuest", stranger));
        // The quest in front is left out altogether, not replaced by null. The null and the plain
        // quest move up, so the latter is now at 1.
        ASSERT_EQ(player->Quests.size(), 2u) << stranger;
        EXPECT_EQ(player->Quests[1]->Reward, 9);
        // Pointers to objects that come after the dropped one must still find the right ones.
        EXPECT_EQ(player->Recent[0]->Title, "second");
    }
    const auto player = ReadGraph<Player>(Renamed(bytes, "Engine.Memorial", "Engine.LostBook"));
    EXPECT_TRUE(player->Book.empty() && player->Recent.empty()) << "whoever shares them loses them too";
    EXPECT_EQ(player->Quests.size(), 3u);
}

TEST(Graph, CutOffBytesAreRefused) {
    const std::string bytes = WriteGraph(SomePlayer());
    // Tries every shorter length, from no bytes at all to all but the last.
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_THROW(ReadGraph<Player>(std::string_view(bytes).substr(0, size)), std::runtime_error);
}

TEST(Graph, ForgedBytesDoNoHarm) {
#ifdef __SANITIZE_ADDRESS__
    const __lsan::ScopedDisabler rings; // of pointers, which some forgeries tie
#endif
    const std::string bytes = WriteGraph(SomePlayer());
    // A fixed seed, so each run tries the same forgeries.
    Random random(1);
    int read = 0;
    for (int i = 0; i < 20000; ++i) {
        std::string forged = bytes;
        for (int change = random.Int(1, 5); change > 0; --change) {
            const std::size_t at = random.Next() % forged.size(), from = random.Next() % forged.size();
            // Either one byte gets a random value or goes up by one, or up to eight bytes give way
            // to up to eight from elsewhere, which also shifts all that follows.
            if (random.Coin())
                forged[at] = static_cast<char>(random.Percent(50) ? random.Next() : forged[at] + 1);
            else
                forged.replace(at, random.Next() % 9, forged.substr(from, random.Next() % 9));
        }
        // A runtime_error is the one accepted way to refuse; any other exception fails the test.
        try {
            ReadGraph<Player>(forged);
            ++read;
        } catch (const std::runtime_error&) {
        }
    }
    EXPECT_GT(read, 500) << "most were refused too early to show anything";
}

TEST(Graph, WhatCouldNotBeReadIsNotWritten) {
    Memorial chain;
    // Points to the empty end of the chain, so that each round hangs one more link there.
    std::shared_ptr<Memorial>* next = &chain.Next;
    for (int i = 0; i < 1000; ++i) {
        *next = std::make_shared<Memorial>();
        next = &(*next)->Next;
    }
    EXPECT_THROW(WriteGraph(chain), std::logic_error);
}

} // namespace Engine
