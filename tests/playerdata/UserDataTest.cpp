/*
 * Takes a player's data through currencies, levels, upgrades, items and statistics, and through
 * saving, loading and migration. Most tests begin with NewPlayer, which replaces the shared
 * instance, and then compare what a call returns with what it left behind. Those about saves write
 * the player to bytes, read these into a new object and make it the instance with Load. The last
 * one damages such bytes at random.
 */
#include "playerdata/UserData.h"

#include "engine/core/Random.h"
#include "engine/reflect/Graph.h"
#include "framework/storage/SaveFile.h"
#include "playerdata/ExpBottleItemConfig.h"
#include "playerdata/TestPlayer.h"
#include "playerdata/UpgradeOffer.h"
#include "playerdata/save/SaveMigration.h"
#include "tables/levels/ChapterDatabase.h"

#include <gtest/gtest.h>
#include <random>

namespace Dusktide {
namespace {

TEST(Currency, GainsStopAtTheLimitAndLossesAtNothing) {
    // A gain is told as what really came in, so 90 + 30 stops at 100 and tells 10. A value already
    // above the limit stays there: 150 gains nothing, but can still lose 20. A loss is told as it
    // was asked for, so 5 - 8 leaves 0 and tells -8.
    const struct {
        double Value, Amount, Left, Told;
    } cases[] = {{90, 30, 100, 10}, {100, 30, 100, 0}, {150, 10, 150, 0}, {150, -20, 130, -20}, {5, -8, 0, -8}};
    for (const auto& test : cases) {
        Currency currency;
        currency.Value = test.Value;
        currency.MaxLimitValue = 100;
        // No case tells -1, so a listener that was never called is noticed even where 0 is due.
        double told = -1;
        currency.OnValueChanged.Add(nullptr, [&](double amount) { told = amount; });
        currency.Modify(test.Amount);
        EXPECT_EQ(currency.Value, test.Left) << test.Value << " " << test.Amount;
        EXPECT_EQ(told, test.Told) << test.Value << " " << test.Amount;
    }
}

TEST(UserData, ANewPlayerCanBeginAndComesBackWhole) {
    UserData& player = NewPlayer();
    EXPECT_EQ(player.GetSelectTeam().UnitIds, (std::vector{10000, -1, -1, -1, -1, -1}));
    EXPECT_TRUE(player.GetZombieDetailData(10000)->CanUpgrade());
    EXPECT_GT(player.GetCurrencyMaxValue(CurrencyType::Energy), 0);
    // False means that there was nothing to unlock, as a new player has this one from the start.
    EXPECT_FALSE(player.UnlockZombie(10000));

    player.ClaimItem(7, 2);
    // Put in directly as the derived type, to see whether that type survives writing and reading.
    player.Item.push_back(std::make_shared<UniqueItem>(8, 1));
    player.AddCurrency(CurrencyType::Money, 120);
    player.LevelEventCompleteTrigger(2, TriggerTime::OnEnter);
    player.AnalyzeData.Enable = true;
    player.AnalyzeData.EventKey("LevelComplete", 3);
    const std::string id = player.PlayerId;

    // Load puts another object in the instance's place, so the id was copied before. From here on
    // only the address of the old player is used.
    UserData::Load(ReadGraph<UserData>(WriteGraph(player)));
    const UserData& loaded = UserData::Instance();
    EXPECT_NE(&loaded, &player);
    EXPECT_EQ(loaded.PlayerId, id);
    EXPECT_EQ(loaded.GetItemCount(7), 2);
    EXPECT_NE(dynamic_cast<const UniqueItem*>(loaded.Item.back().get()), nullptr);
    EXPECT_EQ(loaded.GetCurrencyValue(CurrencyType::Money), 120);
    EXPECT_TRUE(loaded.LevelEventHasTrigger(2, TriggerTime::OnEnter));
    EXPECT_EQ(loaded.AnalyzeData.GetInt("LevelComplete"), 3);
    // Loading nothing leaves the present player where he is.
    UserData::Load(nullptr);
    EXPECT_EQ(&UserData::Instance(), &loaded);
}

TEST(UserData, BetterStagesOfALevelCountOnce) {
    UserData& player = NewPlayer();
    // Events are dropped while this is off, and every difference below would be 0.
    player.AnalyzeData.Enable = true;
    LevelDataConfig level;
    level.Id = 5;
    level.Order = 7;
    // The 2 comes twice and 123456 is no known level, so just one 2 may join the 0 that is
    // unlocked from the start.
    level.UnlockLevel = {2, 2, 123456};
    // The statistic adds up over all wins, so the difference shows what this one brought.
    const auto honor = [&](int stage) {
        const int before = player.AnalyzeData.GetInt("HonorLevel");
        player.CompleteLevel(level, 60, stage);
        return player.AnalyzeData.GetInt("HonorLevel") - before;
    };
    EXPECT_EQ(honor(2), 3); // the first win, copper
    EXPECT_EQ(honor(0), 5); // gold
    // A lower stage is a better one, so 1 after 0 is a step back and brings nothing.
    EXPECT_EQ(honor(1), 0);
    EXPECT_EQ(honor(-1), 5); // hard mode
    EXPECT_EQ(player.GetCompleteLevelDetail(5)->Stage, -1);
    EXPECT_EQ(player.MaxLevelOrder, 7);
    EXPECT_EQ(player.UnlockLevelIds, (std::vector{0, 2}));
}

TEST(UserData, UpgradesRaiseStatisticsAndUnlockOthers) {
    UserData& player = NewPlayer();
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    // Sought by its effect, so the test doesn't depend on an id in the tables.
    const auto energy = std::ranges::find_if(upgrades, [](const UpgradeEffectConfig& upgrade) {
        return upgrade.StatType == StatType::EnergyMaxLimit && upgrade.ComputeType == ComputeType::Pre;
    });
    ASSERT_NE(energy, upgrades.end());
    const double before = player.GetCurrencyMaxValue(CurrencyType::Energy);
    player.Upgrade(energy->Id);
    EXPECT_GT(player.GetCurrencyMaxValue(CurrencyType::Energy), before);

    std::vector<int> unlocked;
    player.OnUnlockUpgrade.Add(nullptr, [&](const UpgradeEffectConfig& upgrade) { unlocked.push_back(upgrade.Id); });
    // Cleared so that unlocks can be announced anew while the upgrade is raised further.
    player.UnlockUpgradeList.clear();
    for (int i = 0; i < 10; ++i) player.Upgrade(energy->Id);
    for (const int id : unlocked) EXPECT_TRUE(player.IsUnlockUpgrade(id));
    // With nothing announced the loop above would pass without checking a thing.
    EXPECT_FALSE(unlocked.empty());
}

TEST(UserData, CanBuyEachUpgradeToItsEndWithWhatFits) {
    UserData& player = NewPlayer();
    // Unlocks directly what the buildings would bring step by step, so that only prices and limits
    // can stand in the way.
    for (const auto& [type, building] : ConfigComponent::Get<MotherBaseBuildingDatabase>()->Tables)
        for (const auto& step : building.UpgradeConfigs)
            for (const int id : step.UpgradeItem) player.UnlockUpgrade(id);
    player.UnlockSkill(1); // else nothing that helps skills is for sale
    const auto& upgrades = ConfigComponent::Get<UpgradeDatabase>()->UpgradeEffectConfigs;
    // The exchange reads the flag and clears it, so another round follows only if the last one
    // bought something. Rounds are needed because a purchase can make one earlier in the list
    // possible.
    for (bool hasBought = true; std::exchange(hasBought, false);)
        for (const UpgradeEffectConfig& upgrade : upgrades) {
            const CurrencyType payment = upgrade.CostCurrencyType;
            // The purse is filled to its limit before each try. What costs more than that has to
            // wait until another upgrade has raised the limit.
            player.SetCurrencyValue(payment, player.GetCurrencyMaxValue(payment));
            if (!UpgradeOffer::CanBuy(upgrade)) continue;
            player.Upgrade(upgrade.Id);
            hasBought = true;
        }
    for (const UpgradeEffectConfig& upgrade : upgrades)
        EXPECT_EQ(player.GetUpgradeLevel(upgrade.Id), upgrade.MaxLevel) << upgrade.Title;
}

TEST(UserData, ItemsAreMergedAndUsedUp) {
    UserData& player = NewPlayer();
    player.ClaimItem(7, 2);
    player.ClaimItem(7, 2);
    EXPECT_EQ(player.Item.size(), 1u);
    // The result tells whether the item is there at all, not whether it was used: true with 4 of
    // the 5 wanted, false once the last is gone.
    EXPECT_TRUE(player.UseItem(7, 5)); // too few: nothing is used
    EXPECT_EQ(player.GetItemCount(7), 4);
    EXPECT_TRUE(player.UseItem(7, 4));
    EXPECT_TRUE(player.Item.empty());
    EXPECT_FALSE(player.UseItem(7, 1));
}

TEST(UserData, ABottleHoldsNoMoreThanTheNextLevelNeeds) {
    UserData& player = NewPlayer();
    ExpBottleItemConfig bottle;
    bottle.Exp = 1000;
    ZombieDetailData& zombie = *player.GetZombieDetailData(Constant::DefaultZombieUnitId);
    bottle.OnUse(zombie.Id, {});
    // The bottle offers 1000, but the zombie takes no more than it needs for its next level.
    EXPECT_EQ(zombie.CurrentExp, zombie.NeedExp());
    // A zombie the player doesn't have and an empty choice must both pass without effect, and the
    // first must not be unlocked by it.
    bottle.OnUse(10011, {}); // nobody's
    bottle.OnUse({}, {});
    EXPECT_FALSE(player.HasUnlockZombie(10011));
}

TEST(AnalyzeData, RecordsOnlyWhenEnabledAndTellsTheTotal) {
    AnalyzeData data;
    data.EventKey("Kills", 1);
    EXPECT_EQ(data.GetInt("Kills"), 0);
    std::vector<int> heard;
    data.AddModifyEvent("Kills", nullptr, std::function<void(int)>([&](int total) { heard.push_back(total); }));
    data.Enable = true;
    data.EventKey("Kills", 3);
    data.EventKey("Kills", 5);
    // Listeners hear the running total: 3, then 3 + 5 = 8. Had the event before Enable been kept,
    // they would hear 4 and 9.
    EXPECT_EQ(heard, (std::vector{3, 8}));
}

TEST(UserData, NobodyLosesWhatTheTablesOrTheSaveNoLongerKnow) {
    UserData& player = NewPlayer();
    constexpr int zombie = Constant::DefaultZombieUnitId, bread = 8, gone = 77;
    player.ZombiesSkinDataDic[zombie].UsingSkinId = gone;
    // If the -3 were kept, claiming one would give -2 and the player would still have no bread.
    player.Item.push_back(std::make_shared<Item>(bread, -3));
    // NaN stays NaN whatever is added, and it fails every comparison, so the last check can pass
    // only if it was replaced.
    player.GetCurrency(CurrencyType::Money).Value = std::nan("");
    // One raid was still being played and one was complete. Loading must reset the first and leave
    // the second alone.
    player.UserWorld.ChapterInfos = {{1, {{1, {}, 2, LevelStatus::Playing}, {13, {}, 2, LevelStatus::Complete}}}};
    UserData::Load(ReadGraph<UserData>(WriteGraph(player)));
    UserData& loaded = UserData::Instance();
    const auto& raids = loaded.UserWorld.ChapterInfos.at(0).LimitLevelInfos;
    EXPECT_EQ(raids[0].LevelStatus, LevelStatus::None) << "the game was closed in the middle of it";
    EXPECT_EQ(raids[1].LevelStatus, LevelStatus::Complete);
    loaded.IncrementalUpdateSkinData();
    EXPECT_TRUE(loaded.GetZombieSkinSpriteConfig(zombie)) << "without a skin nobody would see it in battle";
    loaded.ClaimItem(bread, 1);
    EXPECT_TRUE(loaded.HasItem(bread));
    loaded.AddCurrency(CurrencyType::Money, 5);
    loaded.AddCurrency(CurrencyType::Money, 5);
    EXPECT_GE(loaded.GetCurrencyValue(CurrencyType::Money), 5);
}

TEST(SaveMigration, GivesOldPlayersWhatLaterVersionsBrought) {
    UserData& player = NewPlayer();
    // Bare entries are enough here: the levels need only be listed as completed.
    player.CompleteLevelDetailDic[11] = {};
    player.CompleteLevelDetailDic[1009] = {};
    player.CompleteLevelDetailDic[26] = {};
    // This item is owned before the migration and must not be given again, so its count stays 1.
    // Items 3 and 10 are missing and have to be brought.
    player.ClaimItem(4, 1);
    player.CurrentChapterIndex = 3;
    MigrateSave(player, 0);
    EXPECT_EQ(player.GetItemCount(4), 1);
    EXPECT_EQ(player.GetItemCount(3), 1);
    EXPECT_EQ(player.MotherBaseAreaEnableList, std::vector{MotherBaseAreaSwitchType::EnergyBuilding});
    EXPECT_EQ(player.GetItemCount(10), 1);
    EXPECT_TRUE(player.SoulResearchs.contains(DrawIdeaPerson::Robot));
    EXPECT_FALSE(player.MotherBaseFreePersonChatDic.at(77).Guids.empty()) << "he has nothing to say";
    const size_t levels = player.UnlockLevelIds.size();
    // A second run from a later version must not add to the unlocked levels again.
    MigrateSave(player, 16);
    EXPECT_EQ(player.UnlockLevelIds.size(), levels);
}

// Bytes that pass every check of the file: from a forger, or from a version with other ideas. Seconds from
// FUZZ_SECONDS, else a short while.
TEST(UserData, ForgedOnesAreRefusedOrCanPlay) {
    NewPlayer().ClaimItem(7, 2);
    const std::string whole = WriteGraph(UserData::Instance());
    const char* wanted = std::getenv("FUZZ_SECONDS");
    const double seconds = wanted ? std::atof(wanted) : 0.3;
    // A new seed on each run tries other damage, and a failure prints it so that the same bytes
    // can be made again.
    const uint32_t seed = std::random_device{}();
    Random random(seed);
    EngineLog::SetEnabled(false);
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    int played = 0;
    while (std::chrono::steady_clock::now() < end) {
        std::string bytes = whole;
        // One to four bytes are overwritten in a fresh copy, so damage doesn't pile up from round
        // to round.
        for (int changes = random.Int(1, 4); changes > 0; --changes)
            bytes[random.Next() % bytes.size()] = static_cast<char>(random.Next());
        // A std::runtime_error counts as a refusal and the next round begins. Anything else that
        // is thrown leaves the loop and fails the test.
        try {
            auto player = ReadGraph<UserData>(bytes);
            // The version to start from is drawn too, so that different migration steps meet
            // damaged data.
            MigrateSave(*player, random.Int(0, KorvaneFramework::Runtime::SaveFile::SaveFileSubVersion));
            UserData::Load(std::move(player));
            UserData& forged = UserData::Instance();
            // What was not refused has to get through the steps of a new player, the look-up of
            // team and skins, and being written again.
            forged.InitData();
            forged.Update();
            forged.IncrementalUpdateSkinData();
            forged.InitNormalLevelDifficultyDic();
            forged.GetSelectTeam();
            for (const auto& [id, zombie] : forged.ZombieDetailDic) forged.GetZombieSkinSpriteConfig(id);
            WriteGraph(forged);
            // The next round starts without this player.
            forged.Dispose();
            ++played;
        } catch (const std::runtime_error&) {
        }
    }
    EngineLog::SetEnabled(true);
    // If every round were refused, the steps after loading would have been tried by nobody.
    EXPECT_GT(played, 0) << "seed " << seed;
}

} // namespace
} // namespace Dusktide
