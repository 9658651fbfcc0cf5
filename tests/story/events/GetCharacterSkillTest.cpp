/*
 * Gives a player one skill after another through the event and watches the places of the skill bar
 * and the card that introduces a new skill.
 */
#include "skills/SkillGame.h"

#include "story/events/UnlockEvents.h"
#include "ui/announcements/NewSkillDialog.h"

namespace Dusktide {
namespace {

TEST(GetCharacterSkill, FillsFreePlacesAndIntroducesWhatIsNew) {
    SkillGame game(1, -1);
    const EquipCharacterSkill& equipped = game.Player().EquipCharacterSkill;
    const auto give = [&](int id) {
        const auto event = std::make_shared<GetCharacterSkill>();
        event->Id = id;
        SkillBar::Current->Start(Event::RunEvent({event}));
        game.Frames(5);
        NewSkillDialog* card = FindInScene<NewSkillDialog>();
        // Without this the next call would find the old card and report news where there is none.
        if (card) card->Dispose();
        game.Frames(5);
        return card != nullptr;
    };
    EXPECT_FALSE(give(1)) << "the player has it already";
    EXPECT_EQ(equipped.SkillB, -1);
    EXPECT_TRUE(give(3));
    EXPECT_EQ(equipped.SkillB, 3);
    EXPECT_TRUE(game.B.Button->Owner().IsActive());
    // Both places are taken now, so the skill is learned and introduced but replaces nothing.
    EXPECT_TRUE(give(0));
    EXPECT_EQ(equipped.SkillA, 1);
    EXPECT_EQ(equipped.SkillB, 3);
    EXPECT_EQ(game.Player().GetSkillLevel(0), 1);
}

} // namespace
} // namespace Dusktide
