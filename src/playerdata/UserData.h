#pragma once

#include "framework/core/Singleton.h"
#include "playerdata/AnalyzeData.h"
#include "playerdata/CompleteLevelDetail.h"
#include "playerdata/Evening.h"
#include "playerdata/Item.h"
#include "playerdata/SavedRecords.h"
#include "playerdata/Team.h"
#include "playerdata/UserTitle.h"
#include "playerdata/UserWorld.h"
#include "playerdata/ZombieDetailData.h"
#include "tables/player/Currency.h"
#include "tables/player/MotherBaseBuildingDatabase.h"
#include "tables/player/StatType.h"
#include "tables/player/UpgradeDatabase.h"

#include <map>
#include <set>

namespace Dusktide {

struct LevelDataConfig;
struct UnitSkinSpriteConfig;

// All that is saved of a player. There is one; it is replaced when another one is loaded, so ask for Instance() each
// time. Saved whole by PlayerSave::SaveGame, and only then.
class UserData : public KorvaneFramework::Runtime::Singleton<UserData>, public Engine::Tracked {
public:
    std::string PlayerId; // names the save file
    int PlayerAge = 0;
    std::string PlayerName;
    Engine::DateTime LastSaveTime;   // network time, in UTC like the next two
    Engine::DateTime LeftAt;         // until the player is welcomed home; later saves don't move it on
    Engine::DateTime OfflineSince;   // while income waits to be claimed; later saves don't take it away
    Engine::DateTime CloudSaveTimes; // the device's time
    Engine::DateTime StartGameTime;
    Dusktide::AvatarData AvatarData;
    Dusktide::UserTitle UserTitle;
    Dusktide::AnalyzeData AnalyzeData;
    Dusktide::UserWorld UserWorld;

    std::map<CurrencyType, Currency> Currencies;
    std::map<CurrencyType, double> PromisedCurrencies; // the player's, but still on their way on the screen
    float EnergyIncreasePerSecond = 0, BloodIncreasePerSecond = 0, BrainIncreasePerSecond = 0;
    std::map<StatType, float> StatValueDic;
    std::map<int, int> UpgradeLevelDic; // by upgrade
    std::map<UpgradeType, int> UpgradeTypeTotalLevel;
    std::vector<int> UnlockUpgradeList;

    std::map<int, ZombieDetailData> ZombieDetailDic;
    std::map<int, UnitSkinData> ZombiesSkinDataDic, HumansSkinDataDic; // by unit
    int SelectTeamIndex = 0;
    std::vector<Team> Teams;
    std::vector<std::shared_ptr<Dusktide::Item>> Item;
    std::map<int, CharacterSkill> CharacterSkills;
    Dusktide::EquipCharacterSkill EquipCharacterSkill;

    int MaxLevelOrder = 0;
    std::vector<int> UnlockLevelIds{0};
    std::map<int, std::vector<int>> UnlockLimitLevelDic; // by chapter
    std::map<int, CompleteLevelDetail> CompleteLevelDetailDic;
    std::map<int, std::set<TriggerTime>> LevelEventTriggerRecordsDic;
    std::map<int, int> LevelDifficultyDic;
    std::map<int, float> LevelNormalDifficultyDic;
    std::set<std::string> CompleteGoalHashSet; // "2/gate": levels name their goals alike

    int CurrentChapterIndex = 0;
    std::map<std::string, MainStoryDetail> MainStoryDetails;
    Float3 LevelMapCameraPos{-11, 5, 0};
    float LevelMapCameraOrthographicSize = 10;
    std::vector<std::string> LevelSceneUnlockKeys{"BlackCloudMask"};
    std::set<std::string> TagList;
    Dusktide::Evening Evening;
    bool HasSawOpening = false, HasArisingLimitLevel = false, HasTipBaseGuardLevel = false;
    bool IsFirstInToHardModeLevel = false, IsFirstUseSwitchGameSpeed = false;
    float DoubleSpeedRemaining = 0; // seconds in battle
    bool Rds = false;               // rewarded offers pay without a video
    bool ClaimReservationReward = false;

    std::vector<MotherBaseAreaSwitchType> MotherBaseAreaEnableList;
    std::map<MotherBaseBuildingType, int> MotherBaseBuildingLevelDic;
    std::vector<MotherBaseBuildingType> UnannouncedBuildings;            // finished, but their story hasn't been told
    std::vector<MotherBaseBuildingType> EmptyBaseNewTip;                 // sites whose sign has been seen
    std::map<int, MotherBaseFreePersonData> MotherBaseFreePersonChatDic; // by unit
    std::map<DrawIdeaPerson, int> DrawIdeaFragments;
    std::map<DrawIdeaPerson, SoulResearchData> SoulResearchs;
    DrawIdeaPerson CurrentUnLockDrawPerson = DrawIdeaPerson::Girl; // shown by the academy
    bool HasPlayConceptGame = false;

    // Not saved.
    Signal<const UpgradeEffectConfig&> OnUnlockUpgrade;
    Signal<int> OnGetItem; // the item's id

    static void Load(std::unique_ptr<UserData> player); // without one the present player stays

    // Currencies
    Currency& GetCurrency(CurrencyType currencyType);
    const Currency& GetCurrency(CurrencyType currencyType) const;
    double GetCurrencyValue(CurrencyType currency) const { return GetCurrency(currency).Value; }
    double GetCurrencyMaxValue(CurrencyType currency) const { return GetCurrency(currency).MaxLimitValue; }
    bool CanAfford(CurrencyType currency, double cost) const { return GetCurrency(currency).CanAfford(cost); }
    void Afford(CurrencyType currency, double cost) { GetCurrency(currency).Modify(-cost); }
    void AddCurrency(CurrencyType currency, double amount) { GetCurrency(currency).Modify(amount); }
    void AddCurrencyWithOutMaxValue(CurrencyType currency, double amount) {
        GetCurrency(currency).ModifyWithOutMaxValue(amount);
    }
    // Between the two it is saved apart, and a game that ends meanwhile loses nothing.
    void PromiseCurrency(CurrencyType currency, double amount) { PromisedCurrencies[currency] += amount; }
    void RedeemCurrency(CurrencyType currency, double amount, bool isLimited = false);
    void SetCurrencyValue(CurrencyType currency, double value);
    int64_t GetCurrencyAdsValue(CurrencyType currency) const; // what a rewarded video pays

    // Statistics and upgrades
    void Update(); // rebuilds the statistics and what follows from them
    void InitData();
    float GetStatValue(StatType stat) const;
    void ModifyStatValue(StatType stat, float delta) { StatValueDic[stat] += delta; }
    void InitStatValue(); // to their defaults
    void UpdateStatValue();
    int GetUpgradeLevel(int id) const;
    int CalcUpgradeTotalLevel() const; // all that he has ever bought
    void Upgrade(int id);
    bool UnlockUpgrade(int id);
    bool IsUnlockUpgrade(int id) const;
    void CheckUnlockUpgrade(UpgradeType type);

    // Zombies, their levels and looks
    bool UnlockZombie(int unitId);
    bool HasUnlockZombie(int unitId) const { return ZombieDetailDic.contains(unitId); }
    ZombieDetailData* GetZombieDetailData(int unitId);
    void UpgradeZombie(int unitId);
    void IncrementalUpdateSkinData(); // gives the player the skins that everybody has, and those of his levels
    void UnLockZombieSkin(int zombieId, int skinId);
    bool IsZombieSkinUnLock(int zombieId, int skinId) const;
    // After a level: unlocks and names them. Those of its company come along without a word.
    std::vector<int> CheckZombieHasSkinCanUnLock(int zombieId);
    // The skin in use; nothing for units without one.
    const UnitSkinSpriteConfig* GetZombieSkinSpriteConfig(int unitId) const;
    const UnitSkinSpriteConfig* GetHumanSkinSpriteConfig(int unitId) const;
    std::string GetZombieUsingSkinSprite(int unitId) const; // its picture's name

    // Levels
    void InitNormalLevelDifficultyDic();
    void CompleteLevel(const LevelDataConfig& level, float totalTime, int bestStage);
    void UnlockLevelsAfter(const LevelDataConfig& won);
    const CompleteLevelDetail* GetCompleteLevelDetail(int levelId) const;
    int CalcLevelScore() const { return static_cast<int>(CompleteLevelDetailDic.size()); }
    void CompleteGoal(int levelId, const std::string& goalId) { CompleteGoalHashSet.insert(GoalKey(levelId, goalId)); }
    bool HasCompleteGoal(int levelId, const std::string& goalId) const {
        return CompleteGoalHashSet.contains(GoalKey(levelId, goalId));
    }
    bool LevelEventHasTrigger(int levelId, TriggerTime time) const;
    void LevelEventCompleteTrigger(int levelId, TriggerTime time) { LevelEventTriggerRecordsDic[levelId].insert(time); }
    void AddLevelSceneKey(const std::string& key);
    void RemoveLevelSceneKey(const std::string& key) { std::erase(LevelSceneUnlockKeys, key); }
    Team& GetSelectTeam();
    void EnableArea(MotherBaseAreaSwitchType area);
    void ConstructionComplete(MotherBaseBuildingType building) { MotherBaseBuildingLevelDic.try_emplace(building, 1); }
    std::vector<int> UpgradeBuilding(MotherBaseBuildingType building); // the upgrades that this opens
    bool IsBuildingConstructionComplete(MotherBaseBuildingType building) const {
        return MotherBaseBuildingLevelDic.contains(building);
    }

    // What the player does: for the statistics, with the achievements that build on them, and for today's quests.
    void CountDeed(const std::string& deed, int count = 1) {
        AnalyzeData.EventKey(deed, count);
        UserWorld.DailyQuest.Event(deed, count);
    }

    // Items, skills and the story
    int GetItemCount(int id) const;
    bool HasItem(int id) const { return GetItemCount(id) > 0; }
    bool CanUse(int id) const;
    bool HasUseFor(const ItemConfig& item) const; // for one more of it
    void ClaimItem(int id, int count);
    bool UseItem(int id, int count); // false when the player has none
    int GetSkillLevel(int skillId) const;
    bool UnlockSkill(int skillId);
    void UpgradeSkill(int skillId);
    bool CheckEquipHasSameSkill(int skillId) const;
    void UnlockMainStory(const std::string& storyId);
    void CompleteMainStory(const std::string& storyId); // hidden until it is unlocked too
    const MainStoryDetail* GetMainStoryDetail(const std::string& storyId) const;

private:
    friend KorvaneFramework::Runtime::SingletonCreator;
    friend Engine::Construct;
    UserData(); // a new player
    static std::string GoalKey(int levelId, const std::string& goalId) {
        return std::to_string(levelId) + "/" + goalId;
    }
};
REFLECT(UserData, PlayerId, PlayerAge, PlayerName, LastSaveTime, LeftAt, OfflineSince, CloudSaveTimes, StartGameTime,
        AvatarData, UserTitle, AnalyzeData, UserWorld, Currencies, PromisedCurrencies, EnergyIncreasePerSecond,
        BloodIncreasePerSecond, BrainIncreasePerSecond, StatValueDic, UpgradeLevelDic, UpgradeTypeTotalLevel,
        UnlockUpgradeList, ZombieDetailDic, ZombiesSkinDataDic, HumansSkinDataDic, SelectTeamIndex, Teams, Item,
        CharacterSkills, EquipCharacterSkill, MaxLevelOrder, UnlockLevelIds, UnlockLimitLevelDic,
        CompleteLevelDetailDic, LevelEventTriggerRecordsDic, LevelDifficultyDic, LevelNormalDifficultyDic,
        CompleteGoalHashSet, CurrentChapterIndex, MainStoryDetails, LevelMapCameraPos, LevelMapCameraOrthographicSize,
        LevelSceneUnlockKeys, TagList, Evening, HasSawOpening, HasArisingLimitLevel, HasTipBaseGuardLevel,
        IsFirstInToHardModeLevel, IsFirstUseSwitchGameSpeed, DoubleSpeedRemaining, Rds, ClaimReservationReward,
        MotherBaseAreaEnableList, MotherBaseBuildingLevelDic, UnannouncedBuildings, EmptyBaseNewTip,
        MotherBaseFreePersonChatDic, DrawIdeaFragments, SoulResearchs, CurrentUnLockDrawPerson, HasPlayConceptGame)

} // namespace Dusktide
