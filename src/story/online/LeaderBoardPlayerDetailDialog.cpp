/*
 * Shows one ranked player in detail: his rank, title, score and honour level, and the units,
 * skills and upgrade levels of his battle config. Init gets all of it in one
 * LeaderBoardPlayerDetailData and asks the server for nothing; ShowBattleConfig then looks up
 * units and skills by their ids. What isn't known is hidden or left without a number, so that it
 * can't be taken for a real zero.
 */
#include "story/online/LeaderBoardPlayerDetailDialog.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/NumericalSetup.h"
#include "tables/Words.h"
#include "tables/player/CharacterSkillDatabase.h"
#include "tables/units/UnitDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* PlayerNameKey = "[LeaderBoardPlayerDetailDialog.602918f27f3b3169706656305bd2b2b9]";
constexpr const char* HonorLevelKey = "[LeaderBoardPlayerDetailDialog.b7465e4e412b19a73009013bbf5558dd]";

// Gives -1 past the end, so a list may be shorter than the slots it fills: with ids {7, 9}, place
// 1 gives 9 and place 2 gives -1. Callers hide the slot when the lookup finds nothing.
int At(const std::vector<int>& ids, size_t place) { return place < ids.size() ? ids[place] : -1; }

void ShowSkill(Image& image, int id) {
    const auto* skill = ConfigComponent::Get<CharacterSkillDatabase>()->GetCharacterSkillConfig(id);
    image.Owner().SetActive(skill);
    if (skill) image.Sprite = SpriteAtlas::Find(skill->Icon);
}

} // namespace

void LeaderBoardPlayerDetailDialog::Init(const std::any& userData) {
    const auto& detail = std::any_cast<const LeaderBoardPlayerDetailData&>(userData);
    CloseBackground->Clicked.Add(this, [this] { Dispose(); });
    RankBackground->Sprite = SpriteAtlas::Find(LeaderBoard::GetLeaderBoardRankSpriteName(detail.Rank));
    // The size is taken from the sprite, so the sprite has to be set first.
    RankBackground->SetNativeSize();
    Rank->Content = std::to_string(detail.Rank + 1);
    LeaderBoardName->Content = detail.LeaderBoardName;
    Title->Content = detail.Title;
    Name->Content = Format(Words(PlayerNameKey), detail.PlayerName);
    Avatar->Init(detail.Avatar);
    // With unknown points the label is hidden; the text is still written below, for 0 points, but
    // isn't seen.
    HonorLevel->Owner().SetActive(detail.HonorPoints.has_value());
    HonorLevel->Content =
        Format(Words(HonorLevelKey), NumericalSetup::GetHonorLevel(detail.HonorPoints.value_or(0)).Level);
    Score->Content = LeaderBoard::GetLeaderBoardRankScore(detail.Type, detail.Score);
    // A missing config is replaced with a default one, so that the slots are still brought up to
    // date. Its levels would look like real figures, so they are cut back to a bare "Lv."
    // afterwards; the other way round they would be overwritten.
    ShowBattleConfig(detail.BattleConfig.value_or(BattleConfig()));
    if (detail.BattleConfig) return;
    for (const Ref<Text>& level : {AbilitySkillLevel, PhysiqueSkillLevel, BuildingSkillLevel}) level->Content = "Lv.";
}

void LeaderBoardPlayerDetailDialog::ShowBattleConfig(const BattleConfig& config) {
    // The number of slots decides how many units are shown: further ids in TeamConfig are passed
    // over.
    for (size_t i = 0; i < UnitSlots.size(); ++i) {
        const auto* unit = ConfigComponent::Get<UnitDatabase>()->FindUnit(At(config.TeamConfig, i));
        // The parent is switched rather than the picture alone, so that whatever else hangs under
        // it goes too.
        UnitSlots[i]->Owner().Parent()->SetActive(unit);
        if (!unit) continue;
        UnitSlots[i]->Sprite = SpriteAtlas::Find(unit->Sprite);
        UnitSlots[i]->SetNativeSize();
    }
    ShowSkill(*SkillA, At(config.SkillConfig, 0));
    ShowSkill(*SkillB, At(config.SkillConfig, 1));
    AbilitySkillLevel->Content = Format("Lv.{0}", config.AbilitySkillLevel);
    PhysiqueSkillLevel->Content = Format("Lv.{0}", config.PhysiqueSkillLevel);
    BuildingSkillLevel->Content = Format("Lv.{0}", config.BuildingSkillLevel);
}

void LeaderBoardPlayerDetailDialog::OnOpen() {
    FadeIn();
    Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
}
void LeaderBoardPlayerDetailDialog::OnDispose() { Game::Audio->PlayUISound(AudioEnum::UISound_UpgradeBtn); }

} // namespace Dusktide
