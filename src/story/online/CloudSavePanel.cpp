/*
 * Asks the server for the player's saved copy and lays out its main figures, or says that there is
 * none. Show and the retry button both start CheckCloudSaveData, which clears the panel and lets
 * the answer reach Refresh; a null copy there means nothing to show. A failed request puts the
 * error on the card and opens a dialog whose first button asks again.
 */
#include "story/online/CloudSavePanel.h"

#include "engine/core/Format.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/TipDialog.h"

namespace Dusktide {

constexpr const char* LeaveKey = "[CenterControlComponent.c3992269b4bced00356095dc9c5be6d2]";

void CloudSavePanel::Init() {
    ApplicationPanel::Init();
    Offline->Retry->Clicked.Add(this, [this] { CheckCloudSaveData(); });
}

void CloudSavePanel::CheckCloudSaveData() {
    // This hides the old figures but also puts the "Nothing" text on the card, so the asking text
    // has to be said after it.
    Refresh(nullptr);
    Offline->Say("[CloudSavePanel.Asking]", false);
    const auto show = [this](const SavedPlayer& copy) { Refresh(copy.Object.get()); };
    const auto fail = [this] {
        Offline->Say("[CloudSave.NetworkErrorContent]");
        const auto again = Bind(this, [this] { CheckCloudSaveData(); });
        TipDialog::Show({TipType::Warning,
                         Words("[CloudSave.NetworkErrorContent]"),
                         {{Words(TryAgainKey), again}, {Words(LeaveKey), {}}}});
    };
    PlayerSave::CheckCloudSaveData(UserData::Instance().PlayerId, this, show, fail);
}

std::string CloudSavePanel::ChapterOf(const UserData& player) {
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs;
    const int chapter = player.CurrentChapterIndex;
    // The index comes with the copy and may lie outside this game's table. With 10 chapters, index
    // 9 is written as chapter 10 and index 10 gives an empty string.
    if (chapter < 0 || chapter >= static_cast<int>(chapters.size())) return {};
    return Format(Words("[CloudSavePanel.LevelProgress]"), chapter + 1, chapters[static_cast<size_t>(chapter)].Name);
}

void CloudSavePanel::Refresh(const UserData* copy) {
    Copy->SetActive(copy);
    if (!copy) return Offline->Say("[CloudSavePanel.Nothing]");
    Offline->Hide();
    // Without a name the title is left out too, so it doesn't stand there alone.
    Account->Content = copy->PlayerName.empty() ? "" : Format("{0} {1}", copy->UserTitle.GetValue(), copy->PlayerName);
    SaveDateTime->Content =
        Format(Words("[CloudSavePanel.SaveTime]"), copy->CloudSaveTimes.ToString("yyyy/MM/dd H:mm"));
    LevelProgress->Content = ChapterOf(*copy);
    // AppendContent only adds; without emptying the text first, each refresh would repeat the
    // lines of the one before.
    Content->Content.clear();
    AppendContent(Format(Words("[CloudSavePanel.UnlockZombie]"), copy->ZombieDetailDic.size()));
    AppendContent(Format(Words("[CloudSavePanel.UnlockSkill]"), copy->CharacterSkills.size()));
    AppendContent(
        Format(Words("[CloudSavePanel.UnlockMotherBaseFreePerson]"), copy->MotherBaseFreePersonChatDic.size()));
    // An upgrade type that the copy has no entry for is shown as "Lv.0".
    const auto showLevel = [&](const char* path, UpgradeType type) {
        const auto level = copy->UpgradeTypeTotalLevel.find(type);
        UpgradeInfo->Find<Text>(path)->Content =
            Format("Lv.{0}", level == copy->UpgradeTypeTotalLevel.end() ? 0 : level->second);
    };
    showLevel("Ability/SkillLevel", UpgradeType::Ability);
    showLevel("Body/SkillLevel", UpgradeType::Physique);
    showLevel("Building/SkillLevel", UpgradeType::Building);
    HasRemoveAds->Content = Words(copy->Rds ? "[CloudSavePanel.RemoveAds]" : "[CloudSavePanel.NotRemoveAds]");
}

} // namespace Dusktide
