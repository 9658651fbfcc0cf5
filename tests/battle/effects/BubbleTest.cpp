/*
 * Runs BubbleSystem as the only step of a small World and watches speech bubbles come and go. The
 * static CreateBubble takes a request, and after some frames a bubble and its emoji stand there as
 * two entities, while the speaker carries LinkBubbleData. The system reads its sizes and pictures
 * from static tables, which the fixture fills for each test.
 */
#include "battle/effects/BubbleSystem.h"

#include "battle/combat/Dead.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Frame.h"
#include "engine/ecs/Transform.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct Bubble : testing::Test {
    World Battle{Frame{Step<BubbleSystem>()}};
    Entity Speaker = Battle.Create(Translation{{3, 4, 0.4f}}, BoneData{.HeadPos = {0, 1.75f, 0}});

    Bubble() {
        // At speed 1 the four frames of 0.25 in Run make exactly one second. The speed is static,
        // so the destructor puts back 1.1.
        TimeSystem::DefaultTimeSpeed = 1;
        ReadOnlySpriteData::BubbleSizeHashMap.assign(31, {0, {0.5f, 0.1f, -5}, {}});
        ReadOnlySpriteData::BubbleSpriteDataArray.assign(1, {{}, {1, 1}});
        ReadOnlySpriteData::EmojiSpriteDataArray.assign(31, {{}, {1, 1}});
    }
    ~Bubble() override { TimeSystem::DefaultTimeSpeed = 1.1f; }

    int Bubbles() { return Battle.Count(With<BubbleData>); }
    int Emojis() { return Battle.Count(With<EmojiData>); }
    void Run(int frames) {
        while (frames-- > 0) Battle.Update(0.25f);
    }
};

TEST_F(Bubble, StandsOverTheSpeakersHeadForItsTime) {
    BubbleSystem::CreateBubble({Speaker, Emoji::help, 1});
    Run(2);
    const Entity bubble = Battle.Entities(With<BubbleData>).at(0), emoji = Battle.Entities(With<EmojiData>).at(0);
    // The speaker's place, the head and the offset from the size table added up: 3 + 0 + 0.5, 4 +
    // 1.75 + 0.1 and 0.4 + 0 - 5.
    EXPECT_EQ(Battle.Get<Translation>(bubble).Value, (Float3{3.5f, 5.85f, -4.6f}));
    EXPECT_LT(Battle.Get<Translation>(emoji).Value.Z, -4.6f) << "in front of its bubble";
    Run(3);
    EXPECT_EQ(Bubbles(), 1);
    // Eight frames are 2 seconds, well past the bubble's time of 1; after five it was still there.
    // Bubble, emoji and link must all go.
    Run(3);
    EXPECT_EQ(Bubbles() + Emojis(), 0);
    EXPECT_FALSE(Battle.Has<LinkBubbleData>(Speaker));
}

TEST_F(Bubble, ASpeakerShowsOneAtATime) {
    BubbleSystem::CreateBubble({Speaker, Emoji::help, 9});
    Run(2);
    const Entity first = Battle.Entities(With<BubbleData>).at(0);
    BubbleSystem::CreateBubble({Speaker, Emoji::kiss, 9});
    Run(2);
    // For a moment the old and the new emoji both exist. The new one has width 0 and is not seen
    // yet, while the old one still shows; two frames later one emoji is left, in the same bubble
    // entity as before.
    for (const Entity emoji : Battle.Entities(With<EmojiData>))
        EXPECT_EQ(Battle.Get<SpriteUv>(emoji).QuadScale.X == 0, Battle.Get<EmojiData>(emoji).Emoji == Emoji::kiss);
    Run(2);
    EXPECT_EQ(Battle.Entities(With<BubbleData>), std::vector{first});
    EXPECT_EQ(Emojis(), 1);

    Battle.Add(Speaker, Dead{});
    Run(3);
    EXPECT_EQ(Bubbles() + Emojis(), 0) << "the dead are silent";
}

TEST_F(Bubble, NeighboursDontTalkOverEachOther) {
    // About 0.54 from the speaker, too near for both to talk, while the stranger is 3 away. The
    // check with != asks for exactly one of the two and leaves open which.
    const Entity neighbour = Battle.Create(Translation{{3.5f, 4.2f, 0.4f}}, BoneData{});
    const Entity stranger = Battle.Create(Translation{{6, 4, 0.4f}}, BoneData{});
    for (const Entity speaker : {Speaker, neighbour, stranger}) BubbleSystem::CreateBubble({speaker, Emoji::help, 9});
    Run(3);
    EXPECT_EQ(Bubbles(), 2);
    EXPECT_TRUE(Battle.Has<LinkBubbleData>(Speaker) != Battle.Has<LinkBubbleData>(neighbour));
    EXPECT_TRUE(Battle.Has<LinkBubbleData>(stranger));

    // Only 0.2 from the first speaker, where another emoji would be held back; callingSecurity is
    // exempt from that rule.
    const Entity caller = Battle.Create(Translation{{3, 4.2f, 0.4f}}, BoneData{});
    BubbleSystem::CreateBubble({caller, Emoji::callingSecurity, 9});
    Run(3);
    EXPECT_TRUE(Battle.Has<LinkBubbleData>(caller)) << "an alarm is for everybody";
}

TEST_F(Bubble, WhatIsLostDoesNotSilenceItsSpeaker) {
    const Entity other = Battle.Create(Translation{{9, 4, 0.4f}}, BoneData{});
    for (const Entity speaker : {Speaker, other}) BubbleSystem::CreateBubble({speaker, Emoji::help, 9});
    Run(2);
    // Both bubbles are already up when the two come within 0.5 of each other. Whatever becomes of
    // the new request, neither speaker may lose the bubble.
    Battle.Set(other, Translation{{3.5f, 4, 0.4f}}); // has come nearer
    BubbleSystem::CreateBubble({Speaker, Emoji::kiss, 9});
    Run(4);
    EXPECT_EQ(Bubbles(), 2);
}

TEST_F(Bubble, AnyNumberPicksOneOfTheEmojis) {
    const Emoji emojis[] = {Emoji::help, Emoji::kiss};
    // The number is wrapped to the length of the list: 5 % 2 = 1 picks kiss. An empty list yields
    // no bubble and must not end in a division by zero.
    BubbleSystem::CreateBubble(Speaker, emojis, 5);
    BubbleSystem::CreateBubble(Speaker, {}, 5);
    Run(1);
    EXPECT_EQ(Battle.Values<EmojiData>().at(0).Emoji, Emoji::kiss);
    EXPECT_EQ(Emojis(), 1);
}

} // namespace
} // namespace Dusktide
