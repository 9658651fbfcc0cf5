#pragma once

#include "framework/audio/AudioEnum.h"
#include "tables/levels/Goal.h"

namespace Dusktide {

enum class LevelType { Main, TimeLimit, Special, Challenge, Story, Boss, EndLess };
ENUM_NAMES(LevelType, Main, TimeLimit, Special, Challenge, Story, Boss, EndLess)

enum class LimitLevelType { Money, BiologicalMaterial, BuildingMaterial, LighthouseOrganizationPower };
ENUM_NAMES(LimitLevelType, Money, BiologicalMaterial, BuildingMaterial, LighthouseOrganizationPower)

enum class AreaType { Village, City };
ENUM_NAMES(AreaType, Village, City)

enum class AreaSize { Tiny, Small, Middle, Big, Oversized };
ENUM_NAMES(AreaSize, Tiny, Small, Middle, Big, Oversized)

struct RewardPreview {
    Dusktide::GoalReward GoalReward;
    bool OnlyOnce = false, ForGold = false;
};
REFLECT(RewardPreview, GoalReward, OnlyOnce, ForGold)

struct EnemyInfoConfig {
    int UnitId = 0;
    int WeaponId = -1;
    bool IsDangerous = false;
};
REFLECT(EnemyInfoConfig, UnitId, WeaponId, IsDangerous)

struct LevelDataConfig {
    int Id = 0; // the thousands are the chapter
    int Order = 0;
    std::string Thumbnail;
    std::string Name;
    Dusktide::LevelType LevelType = Dusktide::LevelType::Main;
    int ThreatValue = 0;
    int LevelDifficulty = 0;
    float LevelNormalDifficulty = 0;
    Dusktide::LimitLevelType LimitLevelType = Dusktide::LimitLevelType::Money; // which reward a time-limited one brings
    Int2 ExistDayNum; // days that a time-limited one stays on the map: from X, below Y
    Dusktide::AreaType AreaType = Dusktide::AreaType::Village;
    Dusktide::AreaSize AreaSize = Dusktide::AreaSize::Tiny;
    Float3 Position; // of its sign on the map
    float DefaultAlertValue = 0;
    std::vector<Dusktide::RewardPreview> RewardPreview, HardRewardPreview;
    std::string Desc, Tip;
    std::string MainGoalDesc, BranchGoalDesc, FailedGoalDesc;
    std::string PictorialBookDesc;
    std::string Stamp;       // on its victory, in place of the usual one
    std::string Scene;       // its address
    int ReplaceSceneId = -1; // the level whose sign it takes over
    bool AddToPictorialBook = false;
    std::vector<EnemyInfoConfig> EnemyInfoConfigs; // three on its card; the collection book tells where all are met
    std::optional<MultiStageGoal> GoldStage, SliverStage, CopperStage;
    std::vector<Goal> Goals;
    std::vector<std::string> DefaultGoal; // ids of those that start with the battle
    std::vector<GoalReward> GoalRewards, HardGoalRewards;
    std::vector<int> UnlockLevel;
    std::vector<int> NextLineLevel; // where the lines on the map lead
    bool UseAutoScaleScreenInEnter = true;
    float EnterCameraSize = 14;
    KorvaneFramework::Runtime::AudioEnum Music{}; // its own, in place of its chapter's
    bool IsSilent = false;                        // no music until its boss falls
    bool EndsQuietly = false;                     // its victory is no party
    EventList OnEnterMapEvents, OnSelectLevelEvents;
    EventList OnEnterEvents, OnExitEvents;
    EventList OnLevelCompleteEvents, OnLevelFailEvents;
    EventList OnLevelCompleteExitEvents, OnLevelFailExitEvents;
    EventList OnLevelFirstCompleteEvents, OnLevelCompleteRepeat;

    std::array<const std::optional<MultiStageGoal>*, 3>
    Stages() const { // gold, silver, copper; not every level has all
        return {&GoldStage, &SliverStage, &CopperStage};
    }
    bool IsOfCampaign() const { // the others come and go, or are played for their own sake
        using enum Dusktide::LevelType;
        return LevelType != TimeLimit && LevelType != Challenge && LevelType != EndLess;
    }
};
REFLECT(LevelDataConfig, Id, Order, Thumbnail, Name, LevelType, ThreatValue, LevelDifficulty, LevelNormalDifficulty,
        LimitLevelType, ExistDayNum, AreaType, AreaSize, Position, DefaultAlertValue, RewardPreview, HardRewardPreview,
        Desc, Tip, MainGoalDesc, BranchGoalDesc, FailedGoalDesc, PictorialBookDesc, Stamp, Scene, ReplaceSceneId,
        AddToPictorialBook, EnemyInfoConfigs, GoldStage, SliverStage, CopperStage, Goals, DefaultGoal, GoalRewards,
        HardGoalRewards, UnlockLevel, NextLineLevel, UseAutoScaleScreenInEnter, EnterCameraSize, Music, IsSilent,
        EndsQuietly, OnEnterMapEvents, OnSelectLevelEvents, OnEnterEvents, OnExitEvents, OnLevelCompleteEvents,
        OnLevelFailEvents, OnLevelCompleteExitEvents, OnLevelFailExitEvents, OnLevelFirstCompleteEvents,
        OnLevelCompleteRepeat)

} // namespace Dusktide
