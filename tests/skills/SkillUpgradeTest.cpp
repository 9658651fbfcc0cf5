/*
 * Checks how skills are equipped and upgraded outside the skill bar. A row made from the prefab
 * changes the player's two places through its toggles and opens the dialog in which levels are
 * bought; the tests compare the player's data with what row and dialog show. The last test reads
 * the upgrade text straight from the table.
 */
#include "skills/SkillGame.h"

#include "engine/assets/Template.h"
#include "skills/CharacterSkillUpgradeItem.h"
#include "skills/SkillDetailDialog.h"
#include "tables/ConfigComponent.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {
namespace {

struct SkillUpgrade : testing::Test {
    SkillGame Game{1, 3};

    static const CharacterSkillConfig& Skill(int id) {
        // The result is dereferenced unchecked, so the id must be in the table.
        return *ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
    }
    static CharacterSkillUpgradeItem& Row(int id) {
        const auto row = AssetStore::Load("Item/CharacterSkillUpgradeItem.prefab").As<Template>();
        auto& item = *row->Instantiate(*Game::HUD->DialogRoot).Get<CharacterSkillUpgradeItem>();
        item.UpdateData(&Skill(id));
        SkillGame::Frames();
        return item;
    }
};

TEST_F(SkillUpgrade, ASkillHasOnePlaceAndAPlaceHasOneSkill) {
    auto &bell = Row(1), &coffee = Row(3);
    const EquipCharacterSkill& equipped = Game.Player().EquipCharacterSkill;
    EXPECT_TRUE(bell.A->IsOn && coffee.B->IsOn);
    // Coffee sits in B and the bell in A. Moving coffee to A must empty B and push the bell out,
    // not swap the two.
    coffee.A->SetOn(true);
    Game.Frames();
    EXPECT_EQ(equipped.SkillA, 3);
    EXPECT_EQ(equipped.SkillB, -1);
    EXPECT_TRUE(coffee.A->IsOn);
    EXPECT_FALSE(coffee.B->IsOn || bell.A->IsOn || bell.B->IsOn);
    coffee.A->SetOn(false);
    EXPECT_EQ(equipped.SkillA, -1);
}

TEST_F(SkillUpgrade, TakesExactlyThePriceForALevelUntilThereIsNoMore) {
    UserData& player = Game.Player();
    player.AnalyzeData.Enable = true;
    const double price = Skill(1).GetUpgradeCost(2);
    player.SetCurrencyValue(CurrencyType::Money, price - 1);
    auto& row = Row(1);
    row.OpenSkillDetailDialogDialogBtn->Invoke();
    EXPECT_TRUE(Game.Until([] { return FindInScene<SkillDetailDialog>() != nullptr; }));
    auto& dialog = *FindInScene<SkillDetailDialog>();
    Game.Frames();
    EXPECT_FALSE(dialog.UpgradeButton->Interactable);
    // Invoked although it can't be pressed: the purchase itself has to refuse when one coin is
    // missing.
    dialog.UpgradeButton->Invoke();
    EXPECT_EQ(player.GetSkillLevel(1), 1);

    player.SetCurrencyValue(CurrencyType::Money, price + 7);
    dialog.UpgradeButton->Invoke();
    EXPECT_EQ(player.GetSkillLevel(1), 2);
    EXPECT_EQ(player.GetCurrencyValue(CurrencyType::Money), 7);
    EXPECT_EQ(player.AnalyzeData.GetInt("SkillUpgrade"), 1);
    EXPECT_NE(row.Title->Content.find("Lv.2"), std::string::npos);

    player.SetCurrencyValue(CurrencyType::Money, 1e6);
    // Five presses with plenty of money: the level has to stop at MaxLevel, however many more
    // follow.
    for (int i = 0; i < 5; ++i) dialog.UpgradeButton->Invoke();
    EXPECT_EQ(player.GetSkillLevel(1), Skill(1).MaxLevel);
    EXPECT_TRUE(dialog.CantUpgradeTip->IsActive());
    EXPECT_FALSE(dialog.UpgradeButton->Owner().IsActive() || row.Arrow->IsActive());
}

TEST_F(SkillUpgrade, TheShortTextTellsWhatTheNextLevelBrings) {
    const auto says = [](int id, int level, const char* text) {
        return Skill(id).GetUpgradeDesc(level).find(text) != std::string::npos;
    };
    // Below the top level both values are shown, 20 now and 26 next; at level 5 the current 45
    // stands alone.
    EXPECT_TRUE(says(3, 1, ">20->26<"));
    EXPECT_TRUE(says(3, 5, ">45<"));
    EXPECT_TRUE(says(1, 1, ">8.0<")) << "its own value when there is nothing to compare";
    EXPECT_EQ(Skill(1).GetUpgradeDesc(0), "");
}

} // namespace
} // namespace Dusktide
