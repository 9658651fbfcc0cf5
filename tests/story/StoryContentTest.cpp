/*
 * Holds the shipped conversations, posts and applications against the tables they refer to. The
 * fixture loads the tables, each test then walks over one kind of content and looks up what it
 * names: speakers, portraits, users, posts, icons, prefabs. Whether a conversation or a post is
 * used at all is answered by searching one long text, joined from content and source files. The
 * test of the first hard level stands apart, as it asks the events of a chapter which of them are
 * due for a given player.
 */
#include "engine/assets/Files.h"
#include "engine/core/Utf8.h"
#include "engine/draw/Atlas.h"
#include "playerdata/TestPlayer.h"
#include "story/events/StoryEvents.h"
#include "story/flowchart/Talk.h"
#include "story/flowchart/TalkCommands.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/BlogDatabase.h"
#include "tables/player/CharacterDatabase.h"
#include "tables/player/SmartPhoneDatabase.h"
#include "tables/player/UserDatabase.h"

#include <gtest/gtest.h>

#include <set>

// Reads all conversations, posts and applications of the phone, and looks for what a player would stumble over.

namespace Dusktide {
namespace {

namespace fs = std::filesystem;

// The kinds are compared with the extension including its dot, so ".talk" matches and "talk" would
// not. A folder that does not exist throws instead of giving an empty list.
std::vector<fs::path> FilesOf(const fs::path& folder, const std::set<fs::path>& kinds) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (kinds.contains(entry.path().extension())) files.push_back(entry.path());
    return files;
}

// All that can name a conversation or a post.
const std::string& Mentions() {
    // Joined at the first call and kept, because the tests ask once for nearly every conversation
    // and post. A file that cannot be read adds nothing, so what only it mentions counts as
    // unmentioned.
    static const std::string all = [] {
        std::string text;
        const fs::path& content = Files::AuthoredFolder();
        for (const fs::path& folder : {content, content.parent_path() / "src"})
            for (const fs::path& file : FilesOf(folder, {".json", ".scene", ".prefab", ".cpp"}))
                text += Files::Read(file).value_or("");
        return text;
    }();
    return all;
}
bool IsMentioned(const std::string& what) { return Mentions().find(what) != std::string::npos; }

// Counts characters, not bytes, as a limit on the screen needs it. The view is a copy that shrinks
// from the front, the caller's text stays whole.
int Letters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) TakeCharacter(text);
    return count;
}

struct StoryContent : testing::Test {
    StoryContent() { ConfigComponent::LoadNow(); }
};

TEST_F(StoryContent, ConversationsAreShortAndTheirSpeakersKnown) {
    constexpr int bubble = 90;
    const CharacterDatabase& people = *ConfigComponent::Get<CharacterDatabase>();
    for (const fs::path& file : FilesOf(Files::AuthoredFolder() / "Dialogue", {".talk"})) {
        SCOPED_TRACE(file);
        EXPECT_TRUE(IsMentioned(fs::relative(file, Files::AuthoredFolder()).string())) << "nobody starts it";
        const Talk talk = Talk::Read(Files::Read(file).value(), file.stem());
        for (const auto& [key, words] : talk.Texts)
            for (const std::string& text : words.Languages) EXPECT_LE(Letters(text), bubble) << text;
        for (const auto& command : talk.Commands) {
            const auto* say = dynamic_cast<const Say*>(command.get());
            // The cast gives null for commands that are not spoken, and a sentence without a
            // speaker has nobody to look up.
            if (!say || say->Who.empty()) continue;
            const CharacterConfig* person = people.Find(say->Who);
            // Must end the test here, since the person is used in the next line.
            ASSERT_TRUE(person) << say->Who;
            // A portrait "Ann" with the face "sad" needs the sprite "Ann_sad", without a face just
            // "Ann".
            const std::string face = person->Portrait + (say->Face.empty() ? "" : "_" + say->Face);
            EXPECT_TRUE(SpriteAtlas::Find(face)) << face;
        }
    }
}

TEST_F(StoryContent, PostsAreWrittenBySomebodyAndCanBeRead) {
    constexpr int post = 140, topic = 11;
    const BlogDatabase& blogs = *ConfigComponent::Get<BlogDatabase>();
    const auto& users = ConfigComponent::Get<UserDatabase>()->Configs;
    for (const auto* configs : {&blogs.StoryBlogConfig, &blogs.InvalidBlogConfig})
        for (const BlogConfig& config : *configs) {
            SCOPED_TRACE(config.Content);
            // Compares addresses, not contents: of two posts with the same id the lookup can
            // return only one, and the other fails here.
            EXPECT_EQ(blogs.FindBlogConfig(config.Id), &config) << "another post has its id";
            EXPECT_LE(Letters(config.Content), post);
            // User 0 needs no entry. Any other must be there exactly once, so a missing and a
            // doubled user both fail.
            EXPECT_TRUE(config.UserId == 0 || std::ranges::count(users, config.UserId, &UserConfig::Id) == 1);
            EXPECT_TRUE(config.Image.empty() || SpriteAtlas::Find(config.Image));
            const bool isFirst = config.Id >= 40 && config.Id <= 45, isFiller = config.Id >= BlogDatabase::FirstInvalid;
            // The brace ends the number, so that post 4 is not taken for mentioned because of 46.
            // It also means that "Blog" has to be the last key of its object, written with one
            // space.
            EXPECT_TRUE(isFirst || isFiller || IsMentioned("\"Blog\": " + std::to_string(config.Id) + "}"));
        }
    EXPECT_GE(blogs.InvalidTrendingConfig.size(), 10u);
    for (const auto* configs : {&blogs.StoryTrendingConfig, &blogs.InvalidTrendingConfig})
        for (const TrendingConfig& config : *configs) {
            EXPECT_LE(Letters(config.Content), topic) << "it is cut off: " << config.Content;
            for (const int id : config.LinkBlogList) EXPECT_TRUE(blogs.FindBlogConfig(id)) << id;
        }
}

TEST_F(StoryContent, WhoeverIsStillThereSpeaksInTheFirstHardLevel) {
    UserData& player = NewPlayer();
    const auto told = [] {
        std::vector<std::string> talks;
        for (const auto& event : ConfigComponent::Get<ChapterDatabase>()->OnFirstHardLevel)
            if (event->IsDue()) talks.push_back(fs::path(dynamic_cast<const ShowFlowChat&>(*event).Flowchart).stem());
        return talks;
    };
    EXPECT_EQ(told(), std::vector<std::string>{"HardMode"});
    // The index alone creates the entry, and its presence is enough to change which event is due.
    player.CompleteLevelDetailDic[3006]; // the doctor stays below
    EXPECT_EQ(told(), std::vector<std::string>{"OldStreets"});
}

TEST_F(StoryContent, EachApplicationLiesOnTheDesktopOnce) {
    std::set<ApplicationType> seen;
    for (const ApplicationConfig& application : ConfigComponent::Get<SmartPhoneDatabase>()->ApplicationConfigs) {
        EXPECT_TRUE(seen.insert(application.Type).second);
        EXPECT_TRUE(SpriteAtlas::Find(application.Icon)) << application.Icon;
        EXPECT_TRUE(application.Prefab.empty() || Files::FindContent(application.Prefab)) << application.Prefab;
    }
    // Together with the check for duplicates above, this leaves exactly one value of the
    // enumeration without an application.
    EXPECT_EQ(seen.size(), EnumValues<ApplicationType>().size() - 1);
}

} // namespace
} // namespace Dusktide
