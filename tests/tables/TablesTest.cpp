/*
 * Holds the real tables against what the game asks of them: ids that lead to their own row,
 * sprites and sounds that exist, rewards that can be handed out, and quests whose counters are
 * raised somewhere in the source. The fixture loads the tables of one language before each test,
 * and Get then reaches them by type. Rows that point into another table are followed there, so one
 * test often reads several. ASSERT stands where the lines after it would index or dereference what
 * is absent; EXPECT goes on to the next row, so one run tells of many mistakes.
 */
#include "engine/assets/Files.h"
#include "engine/draw/Atlas.h"
#include "engine/reflect/Enum.h"
#include "playerdata/BlackMarket.h"
#include "playerdata/ExpBottleItemConfig.h"
#include "playerdata/UserData.h"
#include "playerdata/phone/AchievementDatabase.h"
#include "playerdata/phone/PictorialBookDatabase.h"
#include "tables/ConfigComponent.h"
#include "tables/ReferenceConstant.h"
#include "tables/VariableDatabase.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/BlindBoxDatabase.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/player/MotherBaseBuildingDatabase.h"
#include "tables/player/QuestDatabase.h"
#include "tables/player/SoulFragmentDatabase.h"
#include "tables/player/StoreDatabase.h"
#include "tables/player/UpgradeDatabase.h"
#include "tables/player/UserDatabase.h"
#include "tables/player/WalletDatabase.h"
#include "tables/sprites/EcsParticleDatabase.h"
#include "tables/sprites/SpriteSheetDatabase.h"
#include "tables/sprites/SpriteSheetParticleValue.h"
#include "tables/units/StaticUnitDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <regex>
#include <set>

// Reads all tables as the game does and looks for rows that would break it.

namespace Dusktide {
namespace {

// The parameter is the language that LoadNow reads. A fixture is made anew for each test and each
// language, so the tables are there from the first line of a test on.
class Tables : public testing::TestWithParam<const char*> {
protected:
    Tables() { ConfigComponent::LoadNow(GetParam()); }

    // Throws where ConfigComponent gives null, so that a missing table ends the test with its name
    // instead of a crash.
    template <class T> static const T& Get() {
        const T* table = ConfigComponent::Get<T>();
        if (!table) throw std::runtime_error("the table " + TypeOf<T>().Name + " is missing");
        return *table;
    }
    // Looks in the battle atlas alone; a sprite that is only in another one fails here. The atlas
    // is loaded at the first question and kept for the whole run. IsPortrait names no atlas and
    // leaves the search to SpriteAtlas.
    static bool IsBattleSprite(const std::string& name) {
        static const auto atlas = SpriteAtlas::Load("battle");
        return atlas->GetSprite(name) != nullptr;
    }
    static bool IsPortrait(const std::string& name) { return SpriteAtlas::Find(name) != nullptr; }
    // Having no effect is fine. One that is given must lead to a particle.
    static bool IsEffect(const std::optional<EffectDeployConfig>& effect) {
        return !effect || effect->GetParticleId() != NoParticle;
    }
    // Type and Para are set apart from each other in the tables, so they may disagree. get_if
    // gives null when Para holds another kind than the type needs: UnlockZombie with a
    // CurrencyReward is refused before any lookup. Counts must be above zero and ids must be
    // found. A type without a case here counts as not grantable, so a new one needs its own.
    static bool CanBeGranted(const GoalReward& reward) {
        switch (reward.Type) {
        case GoalRewardType::Currency: {
            const auto* currency = std::get_if<CurrencyReward>(&reward.Para);
            return currency && currency->Count > 0 && currency->Type != CurrencyType::BlindBoxCoupon; // has no label
        }
        case GoalRewardType::UnlockZombie: {
            const int* id = std::get_if<int>(&reward.Para);
            return id && Get<UnitDatabase>().FindUnit(*id);
        }
        case GoalRewardType::Item: {
            const int* id = std::get_if<int>(&reward.Para);
            return id && Get<ItemDatabase>().FindItemConfig(*id);
        }
        case GoalRewardType::Skill: {
            const int* id = std::get_if<int>(&reward.Para);
            return id && Get<CharacterSkillDatabase>().GetCharacterSkillConfig(*id);
        }
        // Two lookups in a row: the zombie must have skins at all, and this skin must be among
        // them. Each step passes null on when the one before found nothing.
        case GoalRewardType::ZombieSkin: {
            const auto* skin = std::get_if<ZombieSkinReward>(&reward.Para);
            const auto* looks = skin ? Get<UnitSkinDatabase>().FindUnitSkin(skin->ZombieId) : nullptr;
            return looks && looks->FindSkinSpriteConfig(skin->SkinId);
        }
        case GoalRewardType::SoulFragment: {
            const auto* soul = std::get_if<SoulFragmentReward>(&reward.Para);
            return soul && soul->Count > 0 && Get<SoulFragmentDatabase>().FindSoulFragmentConfig(soul->Type);
        }
        case GoalRewardType::ZombieExp: {
            const auto* exp = std::get_if<ZombieExpReward>(&reward.Para);
            return exp && exp->Value > 0 && Get<UnitDatabase>().FindUnit(exp->ZombieId);
        }
        }
        return false;
    }
    // An empty list is refused first, as all_of would be true for it. The lambda picks the
    // overload for a single reward, which the bare name could not.
    static bool CanBeGranted(const std::vector<GoalReward>& rewards) {
        return !rewards.empty() && std::ranges::all_of(rewards, [](const GoalReward& r) { return CanBeGranted(r); });
    }
    // Quests and achievements hear different calls.
    static constexpr const char *ForQuests = "CountDeed|CountEarnings|Record|Event",
                                *ForAchievements = "EventKey|CountDeed|Record";
    // Somewhere the game counts this deed, or sets this flag.
    static bool IsRaised(const std::string& what, const char* calls) {
        // All .cpp files below the src folder beside the authored content, joined into one text.
        // Reading them takes a while, so it is done once per run. Headers are not read: a deed
        // that is counted only in a header would not be found.
        static const std::string code = [] {
            std::string all;
            const auto source = Files::AuthoredFolder().parent_path() / "src";
            for (const auto& entry : std::filesystem::recursive_directory_iterator(source))
                if (entry.path().extension() == ".cpp") all += Files::Read(entry.path()).value();
            return all;
        }();
        // The code may build such names with a format string, so a digit at the end is looked up
        // as its placeholder: CompleteChapter3 is searched as "CompleteChapter{0}". One digit is
        // replaced, and a name without one stays as it is.
        const std::string pattern = std::regex_replace(what, std::regex("[0-9]$"), "\\{0\\}"); // CompleteChapter{0}
        // The quoted name must follow one of the calls on the same line and before a semicolon. A
        // call that is broken over two lines ahead of the name is therefore not seen. The word
        // boundary keeps longer function names that merely end in Record or Event from counting.
        return std::regex_search(code, std::regex("\\b(" + std::string(calls) + ")\\([^;\\n]*\"" + pattern + "\""));
    }
    // The type is written a second time beside the weapon's id, and the two must agree. Carrying
    // nothing is allowed.
    static bool FitsWeapon(const std::optional<EquipWeapon>& equip) {
        if (!equip) return true;
        const WeaponDataConfig* weapon = Get<WeaponDatabase>().FindWeapon(equip->DefaultWeaponId);
        return weapon && weapon->Type == equip->Type;
    }
};
// The language becomes part of the test's name. Googletest takes only letters, digits and
// underscores there, and these names have nothing else.
INSTANTIATE_TEST_SUITE_P(In, Tables, testing::Values("English", "ChineseSimplified"),
                         [](const auto& language) { return language.param; });

// Files directly in Config that end in .json are tables; everything else, in subfolders above all,
// is a part that a table must name by its path relative to Config. The quotes around the path
// belong to the search, so a path can't pass as the tail of a longer one: "A/B.json" is not found
// in "X/A/B.json".
TEST(TableFiles, EachBelongsToATable) {
    const auto folder = Files::AuthoredFolder() / "Config";
    std::string tables;
    std::vector<std::string> parts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const auto& file = entry.path();
        if (file.parent_path() == folder && file.extension() == ".json")
            tables += Files::Read(file).value();
        else if (entry.is_regular_file())
            parts.push_back(std::filesystem::relative(file, folder).string());
    }
    EXPECT_FALSE(parts.empty());
    for (const std::string& part : parts)
        EXPECT_TRUE(tables.find('"' + part + '"') != tables.npos) << part << " is named by no table";
}

// One map holds the sounds of all three lists, so a skill may not sound like a zombie or a
// building either. try_emplace leaves the first owner in place, and the message can name it. The
// unit with the id in heap is left out and may share a sound.
TEST_P(Tables, ZombiesSkillsAndBuildingsAreToldByEar) {
    std::map<KorvaneFramework::Runtime::AudioEnum, std::string> owners;
    const auto hear = [&](auto sound, const std::string& name) {
        EXPECT_NE(sound, KorvaneFramework::Runtime::AudioEnum::None) << name << " is silent";
        const auto [owner, isNew] = owners.try_emplace(sound, name);
        EXPECT_TRUE(isNew) << name << " sounds like " << owner->second;
    };
    constexpr int heap = 10015; // a huddle that has grown
    for (const UnitDataConfig& unit : Get<UnitDatabase>().ZombieUnitDataConfigs)
        if (unit.UnitId != heap) hear(unit.AudioAsset, unit.Name);
    for (const CharacterSkillConfig& skill : Get<CharacterSkillDatabase>().Configs) hear(skill.AudioAsset, skill.Name);
    for (const auto& [type, building] : Get<MotherBaseBuildingDatabase>().Tables)
        hear(building.AudioAsset, building.Name);
}

TEST_P(Tables, EveryWeaponCanBeCarriedAndUsed) {
    // The names are bound by position, so this follows the order of the members in WeaponDatabase:
    // first the weapons, then the libraries. The same holds for the other tables taken apart like
    // this below.
    const auto& [weapons, libraries] = Get<WeaponDatabase>();
    ASSERT_GE(weapons.size(), 50u);
    for (size_t i = 0; i < weapons.size(); ++i) {
        const WeaponDataConfig& weapon = weapons[i];
        SCOPED_TRACE(weapon.Name);
        // A weapon's id is its place in the list. A row put in the middle would shift all that
        // follow, so new ones belong at the end.
        EXPECT_EQ(weapon.Id, static_cast<int>(i));
        EXPECT_FALSE(weapon.Name.empty() || weapon.Desc.empty());
        EXPECT_TRUE(IsBattleSprite(weapon.Sprite));
        EXPECT_GT(weapon.Attack, 0);
        EXPECT_GT(weapon.AttackInterval, 0);
        EXPECT_GT(weapon.AttackDistance, 0);
        // What follows concerns bullets and magazines, which the other types do without.
        if (weapon.Type != WeaponType::Gun) continue;
        EXPECT_TRUE(IsBattleSprite(weapon.BulletSprite));
        EXPECT_GE(weapon.MaxMagazineBulletCount, 1);
        EXPECT_GT(weapon.BulletSpeed, 0);
        EXPECT_FALSE(weapon.BulletDataConfig.Detail.empty());
        EXPECT_TRUE(weapon.OpenFireParticle.EffectName.empty() || IsEffect(weapon.OpenFireParticle));
    }
    // The row is named by number here; the check for 50 weapons above makes sure that it exists.
    EXPECT_TRUE(weapons[49].BulletDataConfig.Detail.at(0).IsTrack); // the metal torrent carries it on its back

    for (const auto& [name, library] : libraries) {
        SCOPED_TRACE(name);
        // The weights of a library are added up, and something must remain to draw from. A library
        // that is empty, or has nothing but zeros, fails.
        int weight = 0;
        for (const WeaponDetail& detail : library) {
            EXPECT_LT(detail.Id, static_cast<int>(weapons.size()));
            weight += detail.Weight;
        }
        EXPECT_GT(weight, 0);
    }
}

// Covers both sides in one loop: the unit itself, its upgrade steps, and the skins it has in
// another table. The two units asserted first are asked for by fixed ids.
TEST_P(Tables, EveryUnitCanFightAndBeSeen) {
    const auto& table = Get<UnitDatabase>();
    const auto& animators = Get<SpriteSheetDatabase>();
    ASSERT_TRUE(table.FindUnit(0) && table.FindUnit(Constant::DefaultZombieUnitId));
    for (const auto* side : {&table.HumanUnitDataConfigs, &table.ZombieUnitDataConfigs})
        for (const UnitDataConfig& unit : *side) {
            SCOPED_TRACE(unit.Name);
            // Compared by address. When two rows share an id, FindUnit gives one of them and the
            // other fails here; a row on the wrong side is not found at all.
            EXPECT_EQ(table.FindUnit(unit.UnitId), &unit) << "another unit has its id, or it is on the wrong side";
            EXPECT_EQ(unit.UnitType == UnitType::Zombie, side == &table.ZombieUnitDataConfigs);
            EXPECT_FALSE(unit.Name.empty() || unit.Desc.empty());
            EXPECT_TRUE(IsPortrait(unit.Sprite));
            EXPECT_GT(unit.Hp, 0);
            EXPECT_GT(unit.Speed, 0);
            EXPECT_GT(unit.AttackInterval, 0);
            EXPECT_TRUE(IsEffect(unit.EffectOnSpawn) && IsEffect(unit.EffectOnDestroy));

            // Units are asked for a step at level 0 already, so the first step must begin there or
            // below. The order matters because a step holds until the next one: the search counts
            // on rising levels.
            EXPECT_TRUE(unit.GetUpgradeConfig(0));
            EXPECT_TRUE(std::ranges::is_sorted(unit.UpgradeConfigs, {}, &UpgradeConfig::Level));
            for (const UpgradeConfig& step : unit.UpgradeConfigs) {
                EXPECT_TRUE(FitsWeapon(step.EquipWeapon) && FitsWeapon(step.SecondaryEquipWeapon));
                // -1 stands for no switch; any other number must be a unit.
                EXPECT_TRUE(step.SwitchUnitId == -1 || table.FindUnit(step.SwitchUnitId));
            }

            const UnitSkinDataConfig* skins = Get<UnitSkinDatabase>().FindUnitSkin(unit.UnitId);
            ASSERT_TRUE(skins);
            // Fails for a unit without skins too, as any_of is false for an empty list. So each
            // unit has at least one skin of the style InitGet.
            EXPECT_TRUE(std::ranges::any_of(skins->UnitSkinSpriteConfigs, [](const UnitSkinSpriteConfig& skin) {
                return skin.SkinGetStyle == SkinGetStyle::InitGet;
            }));
            for (const UnitSkinSpriteConfig& skin : skins->UnitSkinSpriteConfigs) {
                EXPECT_TRUE(std::ranges::all_of(skin.UnitSprites, IsPortrait));
                EXPECT_FALSE(skin.SpriteSheetAnimator.empty());
                // Both lists name animators, and each name must be found. Company may be empty,
                // the skin's own list may not.
                for (const auto* names : {&skin.SpriteSheetAnimator, &skin.Company})
                    for (const std::string& name : *names) EXPECT_TRUE(animators.FindAnimator(name)) << name;
            }
        }
}

TEST_P(Tables, StaticUnitsLeaveRemainsThatExist) {
    // Shared by all kinds, since Find is given a guid and no kind. A guid used twice would leave
    // one of the two out of reach.
    std::set<std::string> guids;
    for (const auto& [kind, rows] : Get<StaticUnitDatabase>().GetFolderConfig())
        for (const StaticUnitDataConfig& thing : *rows) {
            SCOPED_TRACE(thing.StaticUnitGuid);
            EXPECT_TRUE(guids.insert(thing.StaticUnitGuid).second);
            EXPECT_TRUE(IsBattleSprite(thing.Sprite));
            // Something without health passes only when it is flat.
            EXPECT_TRUE(thing.Hp > 0 || thing.IsFlat);
            EXPECT_TRUE(IsEffect(thing.EffectOnDestroy));
            EXPECT_TRUE(thing.BrokenStaticUnitGuid.empty() ||
                        Get<StaticUnitDatabase>().Find(thing.BrokenStaticUnitGuid));
        }
}

TEST_P(Tables, BakedRowsStandAtTheirNumbers) {
    const auto& animators = Get<SpriteSheetDatabase>().SpriteSheetAnimators;
    for (size_t i = 0; i < animators.size(); ++i) {
        // Ids are places in the list here as well. The number of animations has a lower and an
        // upper bound, 4 and 10.
        EXPECT_EQ(animators[i].Id, static_cast<int>(i));
        EXPECT_GE(animators[i].Animations.size(), 4u) << animators[i].Name;
        EXPECT_LE(animators[i].Animations.size(), 10u) << animators[i].Name;
    }
    const auto& particles = Get<EcsParticleDatabase>().SpriteSheetParticle;
    // The enum's value is the index of its row, so the sizes must agree before the loop reads by
    // it. A new value needs a new row in the same place, with the enumerator's name as its label.
    ASSERT_EQ(particles.size(), EnumValues<SpriteSheetParticleValue>().size());
    for (const SpriteSheetParticleValue value : EnumValues<SpriteSheetParticleValue>()) {
        const auto& particle = particles[static_cast<size_t>(value)];
        EXPECT_EQ(particle.Label, EnumName(value));
        EXPECT_EQ(particle.Id, static_cast<int>(value));
        EXPECT_GT(particle.Interval, 0);
    }

    const auto& [machete, spear] = Get<AnimationDatabase>();
    EXPECT_GE(machete.Rotation.size(), 1u);
    EXPECT_GE(spear.Rotation.size(), 1u);
    // The two lists of the spear belong together index by index, so one may not be longer than the
    // other. For the machete there is a rotation alone.
    EXPECT_EQ(spear.Rotation.size(), spear.Position.size());
}

// As with weapons, the id is the place in the list, and new upgrades go to the end. Both formulas
// are checked for null before they are used.
TEST_P(Tables, UpgradesStandAtTheirIdsAndCostMoreEachTime) {
    const auto& upgrades = Get<UpgradeDatabase>().UpgradeEffectConfigs;
    ASSERT_GE(upgrades.size(), 43u);
    for (size_t i = 0; i < upgrades.size(); ++i) {
        const UpgradeEffectConfig& upgrade = upgrades[i];
        SCOPED_TRACE(upgrade.Title);
        EXPECT_EQ(upgrade.Id, static_cast<int>(i));
        EXPECT_FALSE(upgrade.Title.empty() || upgrade.Label.empty());
        EXPECT_TRUE(SpriteAtlas::Find(upgrade.Icon));
        EXPECT_GT(upgrade.MaxLevel, 0);
        ASSERT_TRUE(upgrade.UpgradeFormula && upgrade.UpgradeCostFormula);
        EXPECT_NE(upgrade.UpgradeFormula->GetComputeValue(1, 1), 0);
        const auto cost = [&](int level) { return upgrade.UpgradeCostFormula->GetComputeValue(1, level); };
        EXPECT_GT(cost(1), 0);
        // The first and the last level are compared, not the steps between. The comparison is
        // strict, so an upgrade with a MaxLevel of 1 fails it.
        EXPECT_GT(cost(upgrade.MaxLevel), cost(1));
    }
}

// Each StatType needs a default. The loop names the ones that are missing, while at() further down
// would throw at the first and end the test. The two values whose names end in Times must be
// exactly 1; the limits, the rates and SkillColdDown must be above zero.
TEST_P(Tables, StatisticsHaveDefaultsThatABattleSurvives) {
    const auto& defaults = Get<VariableDatabase>().DefaultStatValue;
    for (const StatType stat : EnumValues<StatType>()) EXPECT_TRUE(defaults.contains(stat)) << EnumName(stat);
    using enum StatType;
    for (const StatType stat : {HumanBasicAttributesTimes, ZombieBasicAttributesTimes}) EXPECT_EQ(defaults.at(stat), 1);
    for (const StatType stat : {EnergyMaxLimit, BloodMaxLimit, BrainMaxLimit, EnergyIncreasePerSecond,
                                BloodIncreasePerSecond, BrainIncreasePerSecond, SkillColdDown})
        EXPECT_GT(defaults.at(stat), 0) << EnumName(stat);
    // There must be as many rows as there are BoneType values, so a new bone needs its row too.
    EXPECT_EQ(Get<VariableDatabase>().BoneDataConfigs.size(), EnumValues<BoneType>().size());
    EXPECT_FALSE(Get<VariableDatabase>().IdleEmojis.empty());
}

TEST_P(Tables, EverySkillCanBeUsedAndRaised) {
    for (const CharacterSkillConfig& skill : Get<CharacterSkillDatabase>().Configs) {
        SCOPED_TRACE(skill.Name);
        EXPECT_TRUE(IsPortrait(skill.Icon));
        EXPECT_TRUE(AssetStore::Load(skill.SkillLogicReference));
        // IsPromptUse must be set for this one prefab and for no other. Another skill that is used
        // without choosing a place has to be added here.
        const bool needsNoPlace = skill.SkillLogicReference == "Skill/AddEnergy.prefab";
        EXPECT_EQ(skill.IsPromptUse, needsNoPlace);
        // Compared by the order of the enum: Money and the values before it may be the cost, the
        // later ones not.
        EXPECT_LE(skill.CostCurrencyType, CurrencyType::Money);
        EXPECT_TRUE(std::ranges::is_sorted(skill.SkillUpgradeConfigs, {}, &SkillUpgradeConfig::Level));
        // Unlike units, a skill has no step at level 0, so its first step must begin at 1 for the
        // loop below to find one.
        EXPECT_FALSE(skill.GetUpgradeConfig(0));
        for (int level = 1; level <= skill.MaxLevel; ++level) {
            const SkillUpgradeConfig* step = skill.GetUpgradeConfig(level);
            ASSERT_TRUE(step && step->Para);
            EXPECT_GT(step->ColdDown, 0);
            // Asks for one level more than the skill has: at MaxLevel the cost of the next level
            // must still come out, and higher.
            EXPECT_GT(skill.GetUpgradeCost(level + 1), skill.GetUpgradeCost(level));
            // A brace that is left in the text is a placeholder that nothing was put into.
            for (const std::string& text : {skill.GetUpgradeDesc(level), skill.GetDesc(skill.Detail, level)})
                EXPECT_TRUE(!text.empty() && text.find('{') == text.npos) << text;
        }
    }
}

// The search must lead back to the same object, which finds ids used twice. The two items at the
// end are asked for by constants in the code, so their rows must keep their ids and also their
// kind.
TEST_P(Tables, ItemsCanBeSeenAndTheCodeFindsItsOwn) {
    const auto& items = Get<ItemDatabase>();
    for (const auto& item : items.ItemConfigs) {
        SCOPED_TRACE(item->Name);
        EXPECT_EQ(items.FindItemConfig(item->Id), item.get()) << "another item has its id";
        EXPECT_FALSE(item->Name.empty() || item->Desc.empty() || item->Source.empty());
        EXPECT_TRUE(SpriteAtlas::Find(item->Icon));
    }
    // The class counts, not just the id. The cast gives null for another class and for a missing
    // item alike, so both fail.
    EXPECT_TRUE(dynamic_cast<const ExpBottleItemConfig*>(items.FindItemConfig(Constant::ExpBottleId)));
    EXPECT_TRUE(items.FindItemConfig(Constant::BuildingUpgradeApplyId)->IsForUse());
}

// Goes by the enum and not by the table, so a building that was forgotten is noticed. Items to
// build with and upgrades it offers are looked up in their own tables.
TEST_P(Tables, EveryBuildingCanBeBuiltAndRaised) {
    const auto& table = Get<MotherBaseBuildingDatabase>();
    const auto& upgrades = Get<UpgradeDatabase>().UpgradeEffectConfigs;
    for (const MotherBaseBuildingType type : EnumValues<MotherBaseBuildingType>()) {
        SCOPED_TRACE(EnumName(type));
        const MotherBaseBuildingConfig* building = table.Find(type);
        ASSERT_TRUE(building);
        EXPECT_FALSE(building->Name.empty() || building->Desc.empty());
        EXPECT_TRUE(SpriteAtlas::Find(building->Icon));
        for (const ItemPara& item : building->ItemRequires)
            EXPECT_TRUE(Get<ItemDatabase>().FindItemConfig(item.ItemId));
        int level = 0;
        for (const MotherBaseBuildingUpgradeConfig& step : building->UpgradeConfigs) {
            // Levels count 1, 2, 3 without a gap. The comparison below it works both ways: the
            // first level must cost no currency, and each later one must cost some.
            EXPECT_EQ(step.Level, ++level);
            EXPECT_EQ(step.UpgradeCurrencyCost.empty(), level == 1);
            for (const int id : step.UpgradeItem)
                EXPECT_TRUE(std::ranges::count(upgrades, id, &UpgradeEffectConfig::Id));
        }
    }
}

TEST_P(Tables, UsersAndTitlesCanBeDrawn) {
    const auto& users = Get<UserDatabase>();
    // All three lists of words need something to draw, and an empty word in one of them would
    // leave a hole in the name.
    for (const auto* words : {&users.FirstName, &users.SecondName, &users.ThirdName}) {
        EXPECT_FALSE(words->empty());
        EXPECT_TRUE(std::ranges::none_of(*words, &std::string::empty));
    }
    for (const AvatarConfig& avatar : users.AvatarConfigs) EXPECT_TRUE(SpriteAtlas::Find(avatar.Value));
    for (const AvatarBackgroundConfig& background : users.AvatarBackgroundConfigs)
        EXPECT_TRUE(SpriteAtlas::Find(background.Value));
}

// Follows each quest in three directions: to its picture and texts, to the place in the source
// that counts for it, and to the rewards it names by guid.
TEST_P(Tables, ADayOfQuestsCanBeDrawnAndRewarded) {
    const auto& [groups, rewards] = Get<QuestDatabase>();
    ASSERT_GE(groups.size(), 6u) << "one for the whole day and five more";
    for (const QuestGroupConfig& group : groups) {
        SCOPED_TRACE(group.Label);
        EXPECT_TRUE(SpriteAtlas::Find(group.Icon)) << group.Icon;
        // The first group is excepted; each of the others needs a quest of difficulty 1. The
        // member pointer reaches through the shared pointers, so no lambda is needed.
        EXPECT_TRUE(&group == &groups[0] || std::ranges::count(group.QuestConfigs, 1, &QuestConfigBase::Difficult))
            << "the day begins with something small";
        for (const auto& quest : group.QuestConfigs) {
            EXPECT_FALSE(quest->Title.empty() || quest->Desc.empty() || quest->RewardList.empty());
            // The class of the row tells how the quest is met. One that counts needs a counter
            // that the code raises and a number above zero; the other kind waits for a key, and
            // "Login" is the one it may have.
            const auto* count = dynamic_cast<const CountQuestConfig*>(quest.get());
            const auto* key = dynamic_cast<const KeyQuestConfig*>(quest.get());
            if (count)
                EXPECT_TRUE(IsRaised(count->CountQuestType, ForQuests)) << quest->Guid;
            else
                EXPECT_EQ(key->Key, "Login") << quest->Guid << ": no other key is ever told to a quest";
            EXPECT_TRUE(!count || count->RequireCount > 0) << quest->Guid;
            for (const std::string& reward : quest->RewardList)
                EXPECT_TRUE(std::ranges::count(rewards, reward, &QuestRewardConfig::Guid)) << reward;
        }
    }
    // Runs over all rewards, also those that no quest names.
    for (const QuestRewardConfig& reward : rewards) EXPECT_TRUE(CanBeGranted(reward.GoalRewards)) << reward.Label;
}

// Guids must be unique within one type of achievement; the set starts anew for the next. At the
// end it shows whether the type has any at all.
TEST_P(Tables, EveryAchievementCanBeReachedAndPays) {
    for (const AchievementType type : EnumValues<AchievementType>()) {
        std::set<std::string> guids;
        for (const auto& config : AchievementConfigsOf(type)) {
            SCOPED_TRACE(config->Guid);
            EXPECT_TRUE(guids.insert(config->Guid).second);
            EXPECT_FALSE(config->Title.empty() || config->Desc.empty());
            EXPECT_TRUE(CanBeGranted(config->RewardList));
            // There are three kinds: counted, met by a key, or met by owning items. The last cast
            // is to a reference and throws for any other class, so a fourth kind can't slip by
            // unchecked.
            if (const auto* count = dynamic_cast<const CountAchievementConfig*>(config.get()))
                EXPECT_TRUE(IsRaised(count->CountQuestType, ForAchievements) && count->RequireCount > 0);
            else if (const auto* key = dynamic_cast<const KeyAchievementConfig*>(config.get()))
                EXPECT_TRUE(IsRaised(key->Key, ForAchievements));
            else
                for (const int id : dynamic_cast<const ItemAchievementConfig&>(*config).ItemIds)
                    EXPECT_TRUE(Get<ItemDatabase>().FindItemConfig(id));
        }
        EXPECT_FALSE(guids.empty());
    }
}

TEST_P(Tables, EveryPageOfTheBookCanBeFilledAndPays) {
    // UserData is one object for the whole process. It is emptied first, so that nothing from an
    // earlier test is in the book, and again at the end for the tests that follow.
    UserData::Instance().Dispose();
    Achievement& book = UserData::Instance().UserWorld.Achievement;
    book.GenerateData();
    for (const PictorialBookType type : EnumValues<PictorialBookType>()) {
        for (const auto& [id, entry] : book.EntriesOf(type)) {
            // Pages keep their members' ids as text, so the number is turned into text before it
            // is compared.
            const auto hasIt = [&](const auto& page) {
                return std::ranges::count(page->SubItem, std::to_string(id)) > 0;
            };
            EXPECT_EQ(std::ranges::count_if(book.ListOf(type), hasIt), 1)
                << entry->GetName() << " is on no page, or two";
            EXPECT_FALSE(entry->GetName().empty() || entry->GetDesc().empty()) << id;
            EXPECT_TRUE(SpriteAtlas::Find(entry->GetIcon())) << entry->GetName();
        }
        for (const auto& page : book.ListOf(type)) {
            SCOPED_TRACE(page->GetName());
            // SubItem is what the table says, MembersOf what the book could find of it. Equal
            // sizes mean that each id was known and none was lost.
            EXPECT_EQ(book.MembersOf(*page).size(), page->SubItem.size()) << "some are unknown, or there twice";
            EXPECT_LE(page->SubItem.size(), 4u) << "it would stay hidden after two finds";
            EXPECT_FALSE(page->SubItem.empty() || page->Config()->Desc.empty());
            EXPECT_TRUE(SpriteAtlas::Find(page->GetIcon()) && CanBeGranted(page->Config()->RewardList));
        }
    }
    UserData::Instance().Dispose();
}

// Both calendars, the one for beginners and the one that repeats, need exactly seven days. The
// persons are taken from the enum, so one without a config ends the test.
TEST_P(Tables, EveryDayOfTheCalendarAndEveryIdeaPersonGivesSomething) {
    const auto& wallet = Get<WalletDatabase>();
    for (const auto* week : {&wallet.BeginnerAttendanceRewardConfigs, &wallet.LoopAttendanceRewardConfigs}) {
        EXPECT_EQ(week->size(), 7u);
        for (const AttendanceRewardConfig& day : *week) {
            EXPECT_TRUE(CanBeGranted(day.GoalRewards)) << day.Name;
            EXPECT_TRUE(SpriteAtlas::Find(day.Icon)) << day.Icon;
        }
    }
    for (const DrawIdeaPerson person : EnumValues<DrawIdeaPerson>()) {
        const SoulFragmentConfig* config = Get<SoulFragmentDatabase>().FindSoulFragmentConfig(person);
        ASSERT_TRUE(config);
        for (const SoulGoalReward& award : config->SoulAwards) EXPECT_TRUE(CanBeGranted(award.Award)) << award.Desc;
    }
}

TEST_P(Tables, EverythingForSaleHasAPriceAndBringsSomething) {
    const auto& store = Get<StoreDatabase>();
    // Filled by all the calls below, so a guid must be unique over the whole store and the coin
    // exchange together, not just in its own list.
    std::set<std::string> guids;
    // The lists hold different types of rows; auto takes any of them and the loop sees each as a
    // ProductBaseConfig. A limit of at least 1 is asked for, except for ExchangeCoins, which may
    // have 0.
    const auto expectGoods = [&](const auto& products, int leastLimit = 1) {
        EXPECT_FALSE(products.empty());
        for (const ProductBaseConfig& product : products) {
            EXPECT_TRUE(product.Cost.Count > 0 && !product.Goods().empty()) << product.Name;
            EXPECT_GE(product.BuyLimit, leastLimit) << product.Name;
            for (const Good& good : product.Goods()) {
                const auto* currency = std::get_if<CurrencyReward>(&good.Reward.Para);
                // CanBeGranted refuses coupons because they have no label. In the store the
                // product's own name tells what they are, so they are let through here.
                const bool isCoupon =
                    currency && currency->Type == CurrencyType::BlindBoxCoupon; // named by the product
                EXPECT_TRUE(isCoupon || CanBeGranted(good.Reward)) << product.Name;
            }
            EXPECT_TRUE(guids.insert(product.Guid).second) << product.Guid << " is counted twice";
            EXPECT_TRUE(SpriteAtlas::Find(product.Icon)) << product.Icon;
        }
    };
    expectGoods(store.LimitedTimeSpecialPriceProdcuts);
    expectGoods(store.PermissionProdcuts);
    expectGoods(store.SuppliesProdcuts);
    expectGoods(store.ItemProdcuts);
    expectGoods(store.GiftPackProdcuts);
    expectGoods(Get<WalletDatabase>().ExchangeCoins, 0);
    // Stands last, when the set holds the guids of all lists. The code asks for this product by
    // its guid.
    EXPECT_TRUE(guids.contains(std::string(ReferenceConstant::ExpBottleProductGuid)));
}

TEST_P(Tables, EveryCapsuleCanBeDrawnAndEveryCoinBuysSomething) {
    const auto& table = Get<BlindBoxDatabase>();
    EXPECT_FALSE(table.BlindBoxConfigList.empty());
    for (const BlindBoxConfig& box : table.BlindBoxConfigList) {
        SCOPED_TRACE(box.Guid);
        EXPECT_TRUE(box.CanBeDrawn() && box.Cost.Count > 0 && SpriteAtlas::Find(box.CoverZombie));
        // The icon's name is the stem of four sprites: for "egg" there must be egg, egg_back,
        // egg_front and egg_lid.
        for (const char* part : {"", "_back", "_front", "_lid"})
            EXPECT_TRUE(SpriteAtlas::Find(box.Icon + part)) << part;
        for (const BlindBoxReward& tier : box.BlindBoxRewards)
            for (const GoalReward& find : tier.GoalRewards) {
                EXPECT_TRUE(CanBeGranted(find)) << EnumName(tier.BlindBoxRewardType);
                // A skin can be owned once. Drawn again it has to turn into coins, so a tier with
                // a skin must give some.
                EXPECT_TRUE(find.Type != GoalRewardType::ZombieSkin || tier.BlindBoxCoin > 0)
                    << "nothing for the second";
            }
    }
    for (const auto* pool : {&table.BlindBoxCoinChangeRandomPool, &table.BlindBoxCoinChangeFixedPool})
        for (const BlindBoxCoinChangeConfig& offer : *pool)
            EXPECT_TRUE(offer.Cost.Count > 0 && CanBeGranted(offer.GoalReward)) << offer.Desc;
}

// Both lists of goods are held against ItemDatabase: the item must exist, and price and limit must
// be above zero. An item marked Only may be offered just once.
TEST_P(Tables, EverythingThatShipsCarryExistsAndHasAPrice) {
    const auto& market = Get<MarketDatabase>();
    for (const auto* hold : {&market.MarketItemConfigs, &market.DefaultBlackMarketItemConfigs})
        for (const auto& article : *hold) {
            SCOPED_TRACE(article->ItemId);
            const ItemConfig* item = Get<ItemDatabase>().FindItemConfig(article->ItemId);
            ASSERT_TRUE(item);
            EXPECT_TRUE(article->Price > 0 && article->BuyLimit > 0);
            EXPECT_TRUE(!item->Only || article->BuyLimit == 1) << "nobody can have two";
        }
}

class Levels : public Tables {
protected:
    // The base class is constructed first and loads the tables, so Get finds the chapters when
    // this member is set. The reference stays good for the test because nothing is loaded again.
    const ChapterDatabase& Chapters = Get<ChapterDatabase>();

    void ExpectLevels(const std::vector<int>& ids) const {
        for (const int id : ids) EXPECT_TRUE(Chapters.FindLevelDataConfig(id)) << "there is no level " << id;
    }
    // Lines on the map are followed from level to level.
    void ExpectNoWayBack(const LevelDataConfig& level, std::set<int> passed = {}) const {
        // passed is a copy for each branch, so two lines may meet again: 1 to 2 to 4 and 1 to 3 to
        // 4 is fine. 1 to 2 to 1 fails at the second 1. The ASSERT leaves just this call, which is
        // what ends the recursion on a circle.
        ASSERT_TRUE(passed.insert(level.Id).second) << "the lines from level " << level.Id << " lead back to it";
        for (const int next : level.NextLineLevel)
            if (const LevelDataConfig* config = Chapters.FindLevelDataConfig(next)) ExpectNoWayBack(*config, passed);
    }
};
// The tests under Levels run once, in English. Those declared for Tables are not repeated for this
// class.
INSTANTIATE_TEST_SUITE_P(In, Levels, testing::Values("English"));

// The sizes are asserted first, as the fixed places 0 and 26 are read right after. There must be
// as many entries of stories as chapters.
TEST_P(Levels, TheOnesThatTheCodeNamesAreThere) {
    const auto& chapters = Chapters.ChapterConfigs;
    const auto& stories = Chapters.ChapterStories;
    ASSERT_GE(chapters.size(), 4u);
    ASSERT_EQ(stories.size(), chapters.size());
    ASSERT_GE(chapters[0].Levels.size(), 27u);
    EXPECT_EQ(chapters[0].Levels[0].Id, 0);   // opens the home base
    EXPECT_EQ(chapters[0].Levels[26].Id, 26); // the prologue
    ExpectLevels({0, 2, 4, 10, 11, 26, 1009, 2016, 3000});
    ASSERT_FALSE(stories[0].MainStories.empty());
    for (const std::string_view story :
         {ReferenceConstant::Chapter11MainStory, std::string_view("2b7bbf58-459b-4c92-98dd-172cda1433e5"),
          std::string_view("5d42a0f4-95f6-4d94-8db2-f1035f79662f"),
          std::string_view("eb7581ac-e0a8-4e29-8adf-aae2f32e7148"),
          std::string_view("78d0e8a1-fd5f-46c8-a854-32af384d83c6")})
        EXPECT_TRUE(Chapters.FindMainStory(story)) << story;
}

TEST_P(Levels, EveryIdInThemResolves) {
    std::set<std::string> pictures;
    for (size_t chapter = 0; chapter < Chapters.ChapterConfigs.size(); ++chapter)
        for (const LevelDataConfig& level : Chapters.ChapterConfigs[chapter].Levels) {
            SCOPED_TRACE(level.Name);
            EXPECT_EQ(Chapters.FindLevelDataConfig(level.Id), &level) << "another level has its id";
            // The thousands of an id are the chapter's index: 2016 belongs into chapter 2, and the
            // first chapter has 0 to 999.
            EXPECT_EQ(level.Id / 1000, static_cast<int>(chapter));
            EXPECT_FALSE(level.Name.empty() || level.Desc.empty());
            EXPECT_TRUE(SpriteAtlas::Find(level.Thumbnail)) << "its card is empty";
            // The set lives outside the loops, so no two levels of any chapters may share a
            // picture.
            EXPECT_TRUE(pictures.insert(level.Thumbnail).second) << "another card looks the same";
            ExpectLevels(level.UnlockLevel);
            ExpectLevels(level.NextLineLevel);
            ExpectNoWayBack(level);
            EXPECT_TRUE(level.GoalRewards.empty() || CanBeGranted(level.GoalRewards));
            // A SliverStage needs a CopperStage beside it; a level with neither passes.
            EXPECT_TRUE(level.CopperStage || !level.SliverStage) << "nothing ends the level in time";
            for (const EnemyInfoConfig& enemy : level.EnemyInfoConfigs) {
                EXPECT_TRUE(Get<UnitDatabase>().FindUnit(enemy.UnitId));
                // -1 means that the row names no weapon.
                EXPECT_TRUE(enemy.WeaponId == -1 || Get<WeaponDatabase>().FindWeapon(enemy.WeaponId));
            }

            // All ids of the level are gathered before any reference is checked, because a goal
            // may name one that comes later. Parts must be unique in the whole level, since the
            // conditions are looked up in one set for all goals.
            std::set<std::string> goals, subGoals;
            for (const Goal& goal : level.Goals) {
                EXPECT_TRUE(goals.insert(goal.Id).second) << goal.Id;
                for (const SubGoal& part : goal.SubGoals) EXPECT_TRUE(subGoals.insert(part.Id).second) << part.Id;
            }
            for (const std::string& id : level.DefaultGoal) EXPECT_TRUE(goals.contains(id)) << id;
            for (const Goal& goal : level.Goals) {
                for (const auto* conditions : {&goal.SuccessCondition, &goal.FailedCondition})
                    for (const std::string& id : *conditions) EXPECT_TRUE(subGoals.contains(id)) << id;
                for (const auto* results : {&goal.SuccessfulResult, &goal.FailedResult})
                    for (const GoalResult& result : *results) {
                        // These two results carry the id of a goal in Para; the others are
                        // skipped, as theirs may be something else and std::get would throw.
                        if (result.ResultType != GoalResultType::NextGoal &&
                            result.ResultType != GoalResultType::StopGoal)
                            continue;
                        const std::string& id = std::get<std::string>(result.Para);
                        EXPECT_TRUE(goals.contains(id)) << id;
                        // A goal may stop itself, but one that names itself as the next would go
                        // round for ever.
                        EXPECT_TRUE(id != goal.Id || result.ResultType == GoalResultType::StopGoal)
                            << "it starts itself";
                    }
            }
        }
}

// What is said over the fallen is lost when the game is closed before; what changes the player's world may not be.
TEST_P(Levels, AVictoryChangesNothingByItsLastWords) {
    for (const ChapterConfig& chapter : Chapters.ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            for (const auto& event : level.OnLevelCompleteEvents)
                EXPECT_NE(event->Kind(), EventKind::Deed) << level.Name << " can do it in OnLevelCompleteExitEvents";
}

// Looks at goals that are active from the start and whose success wins the level. At least one
// part that is not about time must be in their SuccessCondition: a goal that asks for Time alone
// fails, Time together with another part passes. A part that exists but isn't named in the
// condition doesn't help.
TEST_P(Levels, NobodyWinsByWaitingAlone) {
    const auto isWon = [](const GoalResult& result) { return result.ResultType == GoalResultType::LevelSuccess; };
    for (const ChapterConfig& chapter : Chapters.ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            for (const Goal& goal : level.Goals) {
                if (!std::ranges::count(level.DefaultGoal, goal.Id)) continue; // what comes later has been worked for
                if (std::ranges::none_of(goal.SuccessfulResult, isWon)) continue;
                EXPECT_TRUE(std::ranges::any_of(goal.SubGoals,
                                                [&](const SubGoal& part) {
                                                    return part.GoalType != GoalType::Time &&
                                                           std::ranges::count(goal.SuccessCondition, part.Id);
                                                }))
                    << level.Name << ": " << goal.Id;
            }
}

} // namespace
} // namespace Dusktide
