/*
 * Makes speech bubbles and keeps them over their speakers. CreateBubble makes two entities, the
 * bubble and the emoji that follows it. In each update CloseSurplus first decides which bubbles
 * may stay, PlaceBubbles then moves those and destroys the rest, and PlaceEmojis comes last
 * because it reads the positions just written. A bubble is turned away by setting its DisplayTime
 * to 0, and LinkBubbleData on the speaker names the one that was let in.
 */
#include "battle/effects/BubbleSystem.h"

#include "battle/combat/Dead.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "battle/units/UnitData.h"
#include "battle/world/TimeSystem.h"
#include "engine/ecs/Step.h"
#include "engine/ecs/Transform.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace Dusktide {

void BubbleSystem::CreateBubble(const CreateBubbleEvent& bubble) {
    const auto emoji = static_cast<size_t>(bubble.Emoji);
    // An emoji without an entry in the size table and a muted speaker are passed over silently.
    if (emoji >= ReadOnlySpriteData::BubbleSizeHashMap.size() || Has<Mute>(bubble.Entity)) return;
    const BubbleTransformData& place = ReadOnlySpriteData::BubbleSizeHashMap[emoji];
    const Entity entity = Commands().Create(BubbleData{bubble.Entity, bubble.DisplayTime, place.BubbleIndex,
                                                       place.Offset, bubble.Emoji == Emoji::callingSecurity},
                                            Translation{}, LocalToWorld{}, SpriteUv{}, SpriteColor{}, SpriteMatrix{});
    Commands().Create(EmojiData{bubble.Emoji, entity, place.EmojiOffset}, Translation{}, LocalToWorld{}, SpriteUv{},
                      SpriteColor{}, SpriteMatrix{});
}

void BubbleSystem::CreateBubble(Entity speaker, std::span<const Emoji> emojis, int index, float displayTime) {
    if (emojis.empty()) return;
    // The cast keeps a negative index from giving a negative remainder. With three emojis, index 7
    // picks entry 1.
    CreateBubble({speaker, emojis[static_cast<unsigned>(index) % emojis.size()], displayTime});
}

void BubbleSystem::OnUpdate() {
    CloseSurplus();
    PlaceBubbles(TimeSystem::DeltaTime());
    PlaceEmojis();
}

// The bubble that a speaker already shows keeps it. Where somebody speaks already, his neighbours don't cover his
// words.
void BubbleSystem::CloseSurplus() {
    constexpr Float2 room{1.2f, 0.7f};
    std::vector<Float2> speakers;
    // First pass: bubbles already let in claim their places before new ones are judged, whatever
    // the order of the entities.
    ForEachInOrder([&](Entity entity, BubbleData& bubble) {
        const LinkBubbleData* link = TryGet<LinkBubbleData>(bubble.Parent);
        if (link && link->BubbleEntity != entity) bubble.DisplayTime = 0;
        if (link && link->BubbleEntity == entity) speakers.push_back(Get<Translation>(bubble.Parent).Value.Xy());
    });
    ForEachInOrder([&](Entity entity, BubbleData& bubble) {
        const Translation* speaker = TryGet<Translation>(bubble.Parent);
        // Speakers with a link were dealt with above, so only new bubbles go on from here.
        if (!speaker || Has<LinkBubbleData>(bubble.Parent)) return;
        const Float2 at = speaker->Value.Xy();
        const bool isCovered = !bubble.IsAlarm && std::ranges::any_of(speakers, [&](Float2 other) {
            return std::abs(at.X - other.X) < room.X && std::abs(at.Y - other.Y) < room.Y;
        });
        if (isCovered) {
            bubble.DisplayTime = 0;
        } else {
            // The place counts at once, so of two neighbours who begin in the same frame the
            // second is closed, unless it is an alarm.
            speakers.push_back(at);
            Commands().Add(bubble.Parent, LinkBubbleData{entity});
        }
    });
}

void BubbleSystem::PlaceBubbles(float dt) {
    ForEach([=](Entity entity, BubbleData& bubble, SpriteUv& sprite, Translation& at) {
        const Translation* speaker = TryGet<Translation>(bubble.Parent);
        const BoneData* bones = TryGet<BoneData>(bubble.Parent);
        // A bubble also ends early when its speaker is dead, gone or without bones.
        if (bubble.DisplayTime > 0 && speaker && bones && !Has<Dead>(bubble.Parent)) {
            at.Value = speaker->Value + bones->HeadPos + bubble.Offset;
            sprite = ReadOnlySpriteData::BubbleSpriteDataArray[static_cast<size_t>(bubble.BubbleSizeIndex)];
            bubble.DisplayTime -= dt;
        } else {
            DestroyCommands().Destroy(entity);
            const LinkBubbleData* link = TryGet<LinkBubbleData>(bubble.Parent);
            // A surplus bubble must leave a link to another bubble alone. Without it, the one on
            // show would be judged as new in the next frame and might be closed by a neighbour.
            if (!link || link->BubbleEntity == entity) Commands().Remove<LinkBubbleData>(bubble.Parent);
        }
    });
}

void BubbleSystem::PlaceEmojis() {
    // The tiny step in Z keeps emoji and bubble from lying at the same depth.
    constexpr Float3 aboveTheTip{0, 0.0882353f, -0.00001f};
    ForEach([=](Entity entity, const EmojiData& emoji, SpriteUv& sprite, Translation& at) {
        const Translation* bubble = TryGet<Translation>(emoji.TargetFollow);
        // Nobody destroys the emoji along with its bubble; it goes by itself once the bubble has
        // no position any more.
        if (!bubble) return DestroyCommands().Destroy(entity);
        if (Get<SpriteUv>(emoji.TargetFollow).QuadScale == Float3()) return; // closed before it was seen
        at.Value = bubble->Value + emoji.Offset + aboveTheTip;
        sprite = ReadOnlySpriteData::EmojiSpriteDataArray[static_cast<size_t>(emoji.Emoji)];
    });
}

} // namespace Dusktide

SYSTEM(Dusktide::BubbleSystem)
