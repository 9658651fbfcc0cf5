/*
 * Opens the warehouse window in a HomeGame and checks its slots against what the player owns. Both
 * tests give the player items first and then wait for the window, since it takes some frames to
 * open.
 */
#include "home/HomeGame.h"
#include "home/items/ItemDetailDialog.h"
#include "home/windows/WareHouseBuildingWindow.h"
#include "tables/Constant.h"

namespace Dusktide {
namespace {

TEST(Warehouse, ShowsWhatIsLeftOnShelvesOfFour) {
    HomeGame game({});
    UserData& player = game.Player();
    player.Item.clear();
    constexpr int coffee = Constant::BuildingUpgradeApplyId;
    for (const int id : {coffee, 10, 11, 12, 13, 14, 15, 16, 17}) player.ClaimItem(id, 1);
    // Used up right away, so it is in the list with nothing left and must get no slot.
    player.Item.push_back(std::make_shared<UniqueItem>(18, 1));
    player.Item.back()->Use(1);
    BuildingWindow::Open(MotherBaseBuildingType::WareHouse);
    ASSERT_TRUE(game.Until([] { return Windows::IsActive<WareHouseBuildingWindow>(); }));
    game.Frames(2);
    const auto& window = *Windows::Active<WareHouseBuildingWindow>();
    // Nine things in rows of four, 4 + 4 + 1, make three rows.
    EXPECT_EQ(window.WarehouseScrollView->Count(), 3);
    const auto slots = window.Owner().GetAllInChildren<WarehouseItemSlot>();
    ASSERT_EQ(slots.size(), 9u);

    slots[0]->DetailBtn->Invoke();
    ASSERT_TRUE(game.Until([&] { return game.Opened<ItemDetailDialog>(); }));
    // The only coffee is gone before OnUse, which must then take its slot away: 9 become 8.
    player.UseItem(coffee, 1);
    game.Opened<ItemDetailDialog>()->OnUse();
    EXPECT_EQ(window.Owner().GetAllInChildren<WarehouseItemSlot>().size(), 8u);
}

TEST(Warehouse, TakesACardAlongThatIsStillLoading) {
    HomeGame game({});
    game.Player().ClaimItem(Constant::BuildingUpgradeApplyId, 1);
    BuildingWindow::Open(MotherBaseBuildingType::WareHouse);
    const auto slot = [] { return FindInScene<WarehouseItemSlot>(); };
    ASSERT_TRUE(game.Until(slot));
    slot()->DetailBtn->Invoke();
    // Closing the window proves something only while the card is still loading; thirty frames then
    // give it time to turn up.
    ASSERT_TRUE(Dialog::IsOneLoading());
    Windows::CloseWindows<WareHouseBuildingWindow>();
    game.Frames(30);
    EXPECT_FALSE(game.Opened<ItemDetailDialog>());
}

} // namespace
} // namespace Dusktide
