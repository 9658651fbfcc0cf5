/*
 * Fills the debug console with buttons that change the running game: spawning, killing, gifts,
 * unlocks and jumps to levels. Install does nothing without a console; with one it makes a
 * DataHelper, then AddCheats and AddJumps register labels with their actions. The actions run
 * later, at a click, so they fetch the player through Player() at that moment, and what they
 * capture must still exist: small values are copied, table entries and the helper are referred to.
 */
#include "game/cheats/Cheats.h"

#include "battle/combat/DamageEvent.h"
#include "battle/map/MapSystem.h"
#include "battle/units/UnitData.h"
#include "battle/units/UnitFactory.h"
#include "battle/world/TimeSystem.h"
#include "engine/app/Application.h"
#include "engine/core/Format.h"
#include "framework/debug/DebugComponent.h"
#include "framework/debug/Log.h"
#include "framework/ui/DialogComponent.h"
#include "framework/utility/Math.h"
#include "game/cheats/DataHelper.h"
#include "game/cheats/LevelJump.h"
#include "game/login/AuthenticationDialog.h"
#include "game/login/InputAgeDialog.h"
#include "levels/hud/Main.h"
#include "levels/map/LevelScene.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/phone/PictorialBookDatabase.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/GameUtility.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/UnitSkinDatabase.h"

namespace Dusktide {

using KorvaneFramework::Log;
namespace {

UserData& Player() { return UserData::Instance(); }

// Draws random cells and keeps the walkable ones. The limit of 100 draws a unit, 10,000 for 100
// units, ends the search on a map with hardly any open ground. A cell may be drawn twice, so units
// can start on the same spot.
void DebugSpawnUnit(int count, int teamId, int unitId) {
    if (!MapSystem::DataValid) return;
    const auto& grid = MapSystem::PathFindingGrid;
    std::vector<Float3> places;
    for (int draws = 100 * count; draws > 0 && std::ssize(places) < count; --draws) {
        const Int2 cell{Random::Shared().Int(0, grid.Width), Random::Shared().Int(0, grid.Height)};
        if (!grid.GetGridObject(cell).IsWalkable) continue;
        const Float2 at = grid.GetCenter(cell);
        places.push_back({at.X, at.Y, 0});
    }
    if (std::ssize(places) < count) Log::Warning("There is room for {0} of {1} only.", places.size(), count);
    // Spawns as many as found a place, not count: with 37 places for 100 units, 37 come after the
    // warning.
    UnitFactory::SpawnUnitEntities(teamId, unitId, static_cast<int>(places.size()), places);
}

// Nothing is removed here. An entity that has a TeamId and a damage buffer gets one event of
// MaxDamage if isMeant accepts its team; the effect comes when the battle works through that
// buffer.
template <class Choose> void Kill(const Choose& isMeant) {
    const DamageEvent end{.Damage = static_cast<float>(Constant::MaxDamage)};
    World::Current().ForEachInOrder([&](const TeamId& team, Buffer<DamageEvent>& damage) {
        if (isMeant(team.Value)) damage.Add(end);
    });
}

void GiveTo(CurrencyType currency, int amount) { Player().AddCurrency(currency, amount); }

void UnlockAllZombies() {
    for (const UnitDataConfig& zombie : ConfigComponent::Get<UnitDatabase>()->ZombieUnitDataConfigs)
        Player().UnlockZombie(zombie.UnitId);
}

void UnlockAllSkills() {
    for (const CharacterSkillConfig& skill : ConfigComponent::Get<CharacterSkillDatabase>()->Configs)
        Player().UnlockSkill(skill.Id);
}

void UnlockAllItems() {
    for (const auto& item : ConfigComponent::Get<ItemDatabase>()->ItemConfigs) Player().ClaimItem(item->Id, 1);
}

void UnlockAllSkins() {
    for (const UnitSkinDataConfig& unit : ConfigComponent::Get<UnitSkinDatabase>()->ZombieUnitSkinDataConfigs)
        for (const UnitSkinSpriteConfig& skin : unit.UnitSkinSpriteConfigs)
            Player().UnLockZombieSkin(unit.UnitId, skin.SKinId);
}

// What a player has who has just come through the third chapter.
void GivePowerOfThirdChapter() {
    UserData& player = Player();
    using Bought = std::pair<int, int>; // an upgrade and its level
    // The listed levels replace what the player had, up or down; upgrades not listed keep their
    // level.
    for (const auto& [id, level] :
         {Bought(0, 11), Bought(1, 8), Bought(2, 7), Bought(3, 8), Bought(4, 8), Bought(7, 11), Bought(14, 12),
          Bought(15, 5), Bought(16, 0), Bought(22, 4), Bought(23, 5), Bought(25, 3), Bought(26, 5), Bought(28, 0),
          Bought(29, 4), Bought(30, 5), Bought(34, 4)})
        player.UpgradeLevelDic[id] = level;
    for (const int skill : {0, 1}) player.UnlockSkill(skill);
    for (const auto area : EnumValues<MotherBaseAreaSwitchType>()) player.EnableArea(area);
    player.MotherBaseBuildingLevelDic[MotherBaseBuildingType::Blood] = 2;
    player.MotherBaseBuildingLevelDic[MotherBaseBuildingType::Brain] = 3;
    player.MotherBaseBuildingLevelDic[MotherBaseBuildingType::Energy] = 3;
    // The levels above are written straight into the dictionary, so the totals are set by hand.
    // They belong together: 37 + 37 + 0 + 26 is 100, the sum of the seventeen levels above. Change
    // one side and the other must follow.
    player.UpgradeTypeTotalLevel[UpgradeType::Ability] = 37;
    player.UpgradeTypeTotalLevel[UpgradeType::Physique] = 37;
    player.UpgradeTypeTotalLevel[UpgradeType::Skill] = 0;
    player.UpgradeTypeTotalLevel[UpgradeType::Building] = 26;
    // Last, so that it sees all the new levels at once.
    player.Update();
}

void CompleteAllCollections() {
    using enum PictorialBookType;
    // SubItem holds ids as text; std::stoi throws on one that does not start with a number, which
    // would end the loops there.
    for (const PictorialBookType type : {Level, Unit, Weapon})
        for (const auto& collection : ConfigComponent::Get<PictorialBookDatabase>()->ValuesOf(type))
            for (const std::string& id : collection.SubItem)
                Player().UserWorld.Achievement.CompletePictorialBook(type, std::stoi(id));
}

void DeleteSave() {
    using enum KorvaneFramework::Runtime::DialogResult;
    const auto answer = [](auto result) {
        // Cancel, or any other answer than OK, leaves the uploaded save alone.
        if (result != OK) return;
        PlayerSave::DeleteUploadedSave([](bool isDeleted) { Log::Debug(isDeleted ? "删除成功" : "删除失败"); });
    };
    Game::Dialog->Show("删除存档", "云端存档将无法恢复。", OK | Cancel, answer, {"删除", "取消"});
}

void AddCheats(DataHelper& helper) {
    using namespace Constant;
    using enum CurrencyType;
    const auto add = [](const std::string& label, std::function<void()> action) {
        Game::Debugger->AddDebugButton(label, std::move(action));
    };
    // Called with 0 to 3, so the table needs at least four chapters: at() throws otherwise. The
    // index is copied into the action, while the name goes into the label at once.
    const auto addChapter = [&](int index) {
        const std::string& name = ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs.at(index).Name;
        add("解锁" + name, [index] { Player().CurrentChapterIndex = index; });
    };
    add("删除存档", DeleteSave);
    add("切换横竖屏", [] { Application::IsLandscape = !Application::IsLandscape; });
    add("隐藏战斗力显示", [] { Game::MainHUD->BattlePowerText->Owner().SetActive(false); });
    add("获取测试设备SSID", [] { Log::Debug("获取AB设备Id\n"); }); // this build takes part in no test
    add("打开实名认证", [] { Dialog::OpenDialog<AuthenticationDialog>(); });
    add("打开年龄输入", [] { Dialog::OpenDialog<InputAgeDialog>(); });
    add("AB测试", [] { Log::Debug("手动触发AB测试"); });
    add("召唤100人类", [] { DebugSpawnUnit(100, HumanTeamId, 0); });
    add("召唤100丧尸", [] { DebugSpawnUnit(100, PlayerZombieTeamId, DefaultZombieUnitId); });
    add("召唤1000人类", [] { DebugSpawnUnit(1000, HumanTeamId, 0); });
    add("召唤1000丧尸", [] { DebugSpawnUnit(1000, PlayerZombieTeamId, DefaultZombieUnitId); });
    add("击杀所有人", [] { Kill([](int) { return true; }); }); // and whatever else can be broken
    add("击杀所有敌人", [] { Kill(GameUtility::IsPlayerEnemy); });
    add("给予10K能量", [] { GiveTo(Energy, 10'000); });
    add("给予10K大脑", [] { GiveTo(Brain, 10'000); });
    add("给予10K血液", [] { GiveTo(Blood, 10'000); });
    add("给予1k生物材料", [] { GiveTo(BiologicalMaterial, 1000); });
    add("给予1k建筑材料", [] { GiveTo(BuildingMaterial, 1000); });
    add("给予300星尘材料", [] { GiveTo(Stardust, 300); });
    add("给予300灵感", [] { GiveTo(Inspiration, 300); });
    add("给予1M金币", [] { GiveTo(Money, 1'000'000); });
    add("给予1K钻石", [] { GiveTo(Diamond, 1000); });
    add("给予1K盲盒币", [] { GiveTo(BlindBoxCoin, 1000); });
    add("给予10盲盒券", [] { GiveTo(BlindBoxCoupon, 10); });
    add("给予100记忆", [] {
        for (const DrawIdeaPerson person : EnumValues<DrawIdeaPerson>()) Player().DrawIdeaFragments[person] += 100;
    });
    // A switch: a second press brings the cost back. The three locks below work likewise.
    add("免除能量消耗", [] { SpawnQuad::ExemptEnergyCost = !SpawnQuad::ExemptEnergyCost; });
    add("锁住能量", [&helper] { helper.LockEnergy = !helper.LockEnergy; });
    add("锁住血液", [&helper] { helper.LockBlood = !helper.LockBlood; });
    add("锁住大脑", [&helper] { helper.LockBrain = !helper.LockBrain; });
    add("解锁全部丧尸", UnlockAllZombies);
    add("升级全部丧尸", [] {
        // Adds one level to each zombie in the dictionary at each press, with no look at the
        // maximum.
        for (auto& [id, zombie] : Player().ZombieDetailDic) ++zombie.Level;
    });
    add("解锁等级上限", [] { Player().ModifyStatValue(StatType::ZombieMaxLevel, 10); });
    add("解锁全部技能", UnlockAllSkills);
    add("解锁全部道具", UnlockAllItems);
    add("显示所有关卡", [] {
        // The map has to be visible before LevelScene::Current is used.
        if (LevelScene::IsLevelMapVisible()) LevelScene::Current->ShowAllLevels();
    });
    add("清除事件记录", [] { Player().LevelEventTriggerRecordsDic.clear(); });
    for (const int chapter : {0, 1, 2}) addChapter(chapter);
    add("解锁全部漫画关卡", [] { Player().UserWorld.QvComics.OfferAll(); });
    add("解锁全部丧尸皮肤", UnlockAllSkins);
    addChapter(3);
    add("刷新限时关卡", [] { Player().UserWorld.HandleRefreshLimitLevel(); });
    add("刷新黑市", [] {
        BlackMarket& market = Player().UserWorld.BlackMarket;
        market.NextProbability = 100;
        market.HandleBlackMarket();
    });
    add("第三章结束战力", GivePowerOfThirdChapter);
    add("完成所有图集", CompleteAllCollections);
    add("完成每日任务", [] {
        // Sets the status alone; no quest event is sent from here.
        for (const auto& quest : Player().UserWorld.DailyQuest.Quests) quest->Status = QuestStatus::Complete;
    });
}

void AddJumps() {
    const auto add = [](const LevelDataConfig& level, const char* page, std::function<void()> jump) {
        Game::Debugger->AddDebugButton(Format("{0} {1}", level.Id, level.Name), std::move(jump), page);
    };
    // Keyed by Order, so the buttons are registered in that order however the chapters list their
    // levels; of two levels with the same Order the later one stays.
    std::map<int, const LevelDataConfig*> levels; // in the order of the story
    std::vector<const LevelDataConfig*> beside;   // raids, and what only the story opens
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (level.Order > 0 && level.IsOfCampaign())
                levels[level.Order] = &level;
            else
                beside.push_back(&level);
    // Orders 1 and 2 get no home button, only one for the battle; 3 and up can have both.
    constexpr int firstAtHome = 3;
    const auto addBattle = [&](const LevelDataConfig& level) {
        // A level without a scene gets no battle button. The action refers to the entry in the
        // chapter table and makes no copy, so the table must stay loaded.
        if (!level.Scene.empty()) add(level, "关卡", [&level] { LevelJump::Play(level); });
    };
    for (const auto& [order, level] : levels) {
        // The init-capture copies the pointer, because the map that holds it is gone by the time
        // of the click.
        if (order >= firstAtHome) add(*level, "基地", [level = level] { LevelJump::GoHomeBefore(*level); });
        addBattle(*level);
    }
    for (const LevelDataConfig* level : beside) addBattle(*level);
    // Comics do not go through addBattle because they start with the style of their group, which
    // is copied into the action.
    for (const ChallengeLevelGroupConfig& comics : ConfigComponent::Get<ChallengeLevelDatabase>()->Values)
        for (const ChallengeLevelData& comic : comics.LevelDatas)
            add(comic.LevelConfig, "关卡",
                [&comic, style = comics.LevelStyle] { LevelJump::PlayComic(comic.LevelConfig, style); });
}

} // namespace

void Cheats::DebugNumber(double value) { Log::Debug(KorvaneFramework::Runtime::Utility::Math::ClassicNotation(value)); }

void Cheats::Install() {
    auto* console = Game::Debugger->Console.Get();
    if (!console) return;
    // The slider's listener is registered with the helper, and the lock buttons hold a reference
    // to it, so it must last as long as they do; that is why it hangs under the root.
    auto& helper = Object::Root().AddChild("DataHelper").Add<DataHelper>();
    console->TimeScaleSlider->Changed.Add(&helper, [](float scale) { TimeSystem::DefaultTimeSpeed = scale; });
    AddCheats(helper);
    AddJumps();
}

} // namespace Dusktide
