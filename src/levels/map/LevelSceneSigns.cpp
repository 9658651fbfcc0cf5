#include "engine/core/Format.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "levels/LevelStory.h"
#include "levels/map/LevelScene.h"
#include "levels/touch/SpawnQuad.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/ResourceComponent.h"
#include "ui/StoryLock.h"

#include <stdexcept>

// The signs of the map, and what happens when one is seen for the first time.

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

constexpr int BaseGuardLevel = 2016;

const char* PictureOf(LevelType type) {
    switch (type) {
    case LevelType::Main:
        return "sign1";
    case LevelType::TimeLimit:
        return "sign8";
    case LevelType::Special:
        return "sign3";
    case LevelType::Challenge:
        return "sign4";
    case LevelType::Story:
        return "sign5";
    case LevelType::Boss:
        return "sign7";
    case LevelType::EndLess:
        break;
    }
    throw std::out_of_range("Such levels have no sign on the map");
}

void ShowBadge(Object& sign, const LevelDataConfig& level) {
    if (level.LevelType == LevelType::TimeLimit) {
        auto* icon = sign.Find<Image>("CurrencyType");
        icon->Sprite = ResourceComponent::GetLimitLevelIcon(level.LimitLevelType);
        icon->Owner().SetActive(true);
    } else if (const CompleteLevelDetail* won = UserData::Instance().GetCompleteLevelDetail(level.Id)) {
        const bool isHard = CompleteLevelDetail::IsHard(won->Stage);
        auto* frame = sign.Find<Image>("LevelStage");
        auto* medal = frame->Owner().Find<Image>("Icon");
        frame->Sprite = SpriteAtlas::Find(isHard ? "levelScore2" : "levelScore");
        frame->Owner().SetActive(true);
        medal->Sprite = ResourceComponent::GetStageSprite(CompleteLevelDetail::MedalOf(won->Stage), true);
        medal->SetEnabled(medal->Sprite != nullptr);
    }
}

} // namespace

AssetHandle LevelScene::GenerateSign(const LevelDataConfig& level, bool isDebug) {
    return GenerateSign(level, level.Position, {}, isDebug);
}

AssetHandle LevelScene::GenerateSign(const LevelDataConfig& level, Float3 position, std::function<void(Sign&)> onLoad,
                                     bool isDebug) {
    return Place("Scene/Level/MapPoint.prefab", [=, this, &level](Object& point) {
        auto* sign = point.Find<Sign>("Sign");
        sign->LevelDataConfig = &level;
        sign->Get<Image>()->Sprite = SpriteAtlas::Find(PictureOf(level.LevelType));
        ShowBadge(sign->Owner(), level);
        if (!isDebug) LevelStory::TellOnce(level, TriggerTime::OnEnterMap);
        ShowFirst(level, position);
        point.Find<Text>("NameBackground/Name")->Content = level.Name;
        point.Name = Format("Level{0}", level.Id);
        point.LocalPosition = {position.X, position.Y, position.Y / 100}; // lower ones stand in front
        if (onLoad) onLoad(*sign);
        SignDictionary.try_emplace(level.Id, &point);
    });
}

// Some kinds of levels are explained when they appear for the first time: the camera goes there by itself. That is the
// lesson of this evening. Raids wait for another one if it had its lesson; whoever comes for the base doesn't wait.
void LevelScene::ShowFirst(const LevelDataConfig& level, Float3 position) {
    UserData& player = UserData::Instance();
    const bool isLimited = level.LevelType == LevelType::TimeLimit;
    if (!isLimited && (level.Id != BaseGuardLevel || player.GetCompleteLevelDetail(level.Id))) return;
    if (isLimited && player.Evening.Had.contains(EventKind::Lesson)) return;
    if (std::exchange(isLimited ? player.HasArisingLimitLevel : player.HasTipBaseGuardLevel, true)) return;

    player.Evening.Had.insert(EventKind::Lesson);

    constexpr float speed = 20;
    KillTweens(&SpawnQuad::Instance());
    // Until it ends or a sign is touched. The lesson is for the map: nobody may have left it meanwhile.
    const auto journey = std::make_shared<StoryLock>(StoryLock::Hud | StoryLock::Touch);
    const ChapterDatabase& table = *ConfigComponent::Get<ChapterDatabase>();
    const EventList& story = isLimited ? table.OnFirstLimitLevel : table.OnFirstBaseGuardLevel;
    SpawnQuad::Instance().MoveTargetToWithSpeed(position, speed).OnComplete([this, &story, journey] {
        LevelStory::Tell(story, Bind(this, [this] {
                             PlayerSave::SaveGame(); // it is told once
                             ShowNews();
                         }));
    });
}

} // namespace Dusktide
