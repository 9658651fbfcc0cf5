/*
 * Gives short scripts to Talk::Read as strings and checks what comes back, with no game running.
 * One long script mixes several kinds of line and is compared with the commands, texts and labels
 * read from it. The others hold one mistake each, and the message of the exception is compared as
 * a whole, line number included.
 */
#include "story/flowchart/Talk.h"

#include "story/events/WorldEvents.h"
#include "story/flowchart/TalkCommands.h"
#include "story/guides/GuideCommands.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

TEST(Talk, IsReadLineByLine) {
    const Talk talk = Talk::Read(R"(# a note
Ames smile: One thing: hello.
= 你好。
The sign said: keep out.
= 牌子上写着：禁止入内。
* Go. -> end
= 走。
* Stay. -> again
= 留下。
:again
(2.5) Later.
= 后来。
> AddTag tag="Has met Joe"
> ChangeMaskPosition target=Door content="Knock: it opens."
= 敲一敲，它就开了。
-> end
)",
                                 "Test");
    ASSERT_EQ(talk.Commands.size(), 7u);
    const auto& hello = dynamic_cast<const Say&>(*talk.Commands[0]);
    EXPECT_EQ(hello.Who, "Ames");
    EXPECT_EQ(hello.Face, "smile");
    EXPECT_EQ(talk.Texts.at(hello.Text).Languages, (std::vector<std::string>{"One thing: hello.", "你好。"}));
    const auto& told = dynamic_cast<const Say&>(*talk.Commands[1]);
    EXPECT_EQ(told.Who, "") << "it is told, in spite of its colon";
    const auto& question = dynamic_cast<const Choose&>(*talk.Commands[2]);
    ASSERT_EQ(question.Choices.size(), 2u);
    EXPECT_EQ(question.Choices[1].Label, "again");
    // A label holds the index of the command after it: two lines of speech and one question stand
    // before :again, which makes 3. Both choices share that one question, and notes and
    // translations take no place. The script never defines end; it stands at 7, one past the last
    // command, so a label need not be a valid index into Commands.
    EXPECT_EQ(talk.Labels.at("again"), 3u);
    EXPECT_EQ(talk.Labels.at("end"), 7u);
    EXPECT_EQ(dynamic_cast<const SwitchSubTitle&>(*talk.Commands[3]).Time, 2.5f);
    const auto& event = dynamic_cast<const RunEvent&>(*talk.Commands[4]);
    EXPECT_EQ(dynamic_cast<const AddTag&>(*event.Event).Tag, "Has met Joe");
    const auto& guide = dynamic_cast<const ChangeMaskPosition&>(*talk.Commands[5]);
    EXPECT_EQ(talk.Texts.at(guide.Content).Languages.back(), "敲一敲，它就开了。");
}

TEST(Talk, NamesTheLineThatIsWrong) {
    const auto mistake = [](const char* text) -> std::string {
        try {
            Talk::Read(text, "Test");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_EQ(mistake("Ames: Hi.\n> Dance"), "line 2: there is no such command");
    EXPECT_EQ(mistake("> Jump speed=3"), "line 1: Jump can't take speed=3");
    EXPECT_EQ(mistake("* Go."), "line 1: a choice leads somewhere: * Yes. -> yes");
    EXPECT_EQ(mistake("Hm.\n\n-> nowhere"), "line 3: there is no label nowhere");
    EXPECT_EQ(mistake("= 好"), "line 1: there is nothing above to translate");
}

} // namespace
} // namespace Dusktide
