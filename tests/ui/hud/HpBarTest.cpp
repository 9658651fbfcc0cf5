/*
 * Checks hp bars in two forms: entities that come and go with a unit's state in the battle, and
 * the bar on the HUD that follows one boss. The first three tests set hp directly, run the battle
 * and look at the bars and their fills. The last never runs the battle, only interface frames, so
 * there the bar has to pick up the hp by itself.
 */
#include "battle/Battle.h"

#include "battle/combat/NeedHpBar.h"
#include "battle/render/ReadOnlySpriteData.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Template.h"
#include "engine/ui/TestCanvas.h"
#include "tables/units/UnitDatabase.h"
#include "ui/hud/HpBar.h"

#include <gtest/gtest.h>

namespace Dusktide {
namespace {

struct HpBars : testing::Test {
    Dusktide::Battle Battle;

    // The sprite data is static, so the destructor resets it for whatever runs next in this
    // process.
    HpBars() { ReadOnlySpriteData::HPBarFillSpriteUvScaleData.QuadScale = {1, 0.1f, 1}; }
    ~HpBars() override { ReadOnlySpriteData::HPBarFillSpriteUvScaleData = {}; }
    Entity Wounded(float hp) {
        const Entity zombie = Battle.Zombie();
        Battle.World.Add(zombie, BoneData{});
        SetHp(zombie, hp);
        return zombie;
    }
    void SetHp(Entity unit, float hp) { Battle.World.Edit<HPData>(unit)->Hp.CurrentValue = hp; }
    int Bars() { return Battle.World.Count(With<HpBarData>); }
    int Fills() { return Battle.World.Count(With<HpBarFillData>); }
};

TEST_F(HpBars, ShowWhoIsHalfDeadUntilItHealsOrFalls) {
    const Entity zombie = Wounded(51);
    Battle.Run(2);
    EXPECT_EQ(Bars(), 0);
    // Half is the limit and counts as wounded: 51 of 100 shows nothing, 50 does.
    SetHp(zombie, 50);
    Battle.Run(3);
    EXPECT_EQ(Bars(), 1);
    // Healed for one step and then hurt again: this mustn't leave a second bar beside the first.
    SetHp(zombie, 80);
    Battle.Run(1);
    SetHp(zombie, 20);
    Battle.Run(3);
    EXPECT_EQ(Bars(), 1);
    EXPECT_EQ(Fills(), 1);
    Battle.Hit(zombie, 100).Run(4);
    EXPECT_EQ(Bars() + Fills(), 0);
}

TEST_F(HpBars, AreAlwaysShownOverThoseWhoNeedThem) {
    // With 30 hp and NeedHpBar there are two reasons for a bar; at 100 only NeedHpBar is left to
    // keep it.
    const Entity boss = Wounded(30);
    Battle.World.Add(boss, NeedHpBar{{0, 2, 0}, 2});
    Battle.Run(3);
    EXPECT_EQ(Bars(), 1) << "one, not two";
    SetHp(boss, 100);
    Battle.Run(3);
    EXPECT_EQ(Bars(), 1);
    Battle.World.Destroy(boss);
    Battle.Run(3);
    EXPECT_EQ(Bars() + Fills(), 0);
}

TEST_F(HpBars, AreReadFromLeftToRightWhereverTheUnitLooks) {
    const Entity zombie = Wounded(25);
    Battle.World.Set(zombie, Scale{{-1, 1, 1}});
    Battle.Run(4);
    const Entity fill = Battle.World.Entities(With<HpBarFillData>).at(0);
    EXPECT_FLOAT_EQ(Battle.Get<SpriteUv>(fill).QuadScale.X, 0.25f);
    const Float4x4& place = Battle.Get<LocalToWorld>(fill).Value;
    // The unit is mirrored by its scale of -1, which mustn't reach the bar.
    EXPECT_GT(place.C0.X, 0);
    // (1 - 0.25) / 2 = 0.375: with its left end fixed, a quarter-full bar has its middle that part
    // of the full width left of the unit.
    EXPECT_NEAR(place.Position().X, Battle.At(zombie).X - 0.7f * 0.375f, 0.001f);
}

TEST_F(HpBars, OfBossesShowForAMomentWhatWasLost) {
    const TestCanvas canvas;
    const Entity boss = Battle.Human();
    const auto item = AssetStore::Load("UI/HeroHpHUDItem.prefab").As<Template>();
    Object& shown = item->Instantiate(canvas.Top);
    UnitDataConfig mother;
    mother.Name = "Mother";
    const UnitDataConfig* unit = &mother;
    shown.Get<EntityHpBar>()->Init(boss, unit);
    const HpBar& bar = *shown.Get<EntityHpBar>()->HpBar;
    EXPECT_EQ(bar.Name->Content, "Mother");
    RunFrames(40);
    SetHp(boss, 50);
    RunFrames(4);
    EXPECT_FLOAT_EQ(bar.Fill->Size().X, 425);
    // 850 is the full width. The fill has dropped to half within four frames, while the delayed
    // one still shows what was lost.
    EXPECT_FLOAT_EQ(bar.DelayFill->Size().X, 850);
    RunFrames(40);
    EXPECT_FLOAT_EQ(bar.DelayFill->Size().X, 425);
    SetHp(boss, -10);
    RunFrames(4);
    EXPECT_EQ(bar.Fill->Size().X, 0);

    const Ref<Object> left(&shown);
    Battle.World.Destroy(boss);
    RunFrames(2);
    EXPECT_FALSE(left);
}

} // namespace
} // namespace Dusktide
