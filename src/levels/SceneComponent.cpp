/*
 * When the player comes to the map, this moves him into the next chapter if the current one is
 * finished and the next one enabled, tells the end of the chapter he has left, and then starts the
 * music and hides the loading screen. The move has to come before the telling, because the telling
 * goes by the chapter index that is current by then. The check for a finished chapter and the one
 * for offers read data and change nothing.
 */
#include "levels/SceneComponent.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "framework/core/MessageComponent.h"
#include "levels/LevelStory.h"
#include "levels/map/LevelScene.h"
#include "playerdata/UserData.h"
#include "playerdata/save/PlayerSave.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/RewardVideo.h"
#include "ui/hud/HUDComponent.h"

#include <algorithm>

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

namespace {

// The end of a chapter leads to the next one: its title, its first level. If the game is closed meanwhile, it does so
// again.
void BeginChapter() {
    // Static, so that it outlives the call: a second visit to the map while the story is still
    // being told finds it running and doesn't start another.
    static RoutineHandle beginning;
    UserData& player = UserData::Instance();
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    const int index = player.CurrentChapterIndex;
    // The key has the index of the chapter that begins, but the story told belongs to the one
    // before: index 3 sets CompleteChapter3 and tells the end of chapters[2]. Index 0 has nothing
    // before it.
    const std::string isToldKey = Format("CompleteChapter{0}", index);
    if (index <= 0 || index >= std::ssize(chapters) || player.AnalyzeData.GetBool(isToldKey)) return;
    if (beginning.IsRunning()) return;
    beginning = LevelStory::Tell(chapters[static_cast<size_t>(index) - 1].OnMainStoriesComplete, [isToldKey] {
        UserData::Instance().AnalyzeData.EventKey(isToldKey, true);
        PlayerSave::SaveGame();
        LevelScene::OpenLand();
    });
}

} // namespace

void SceneComponent::OnEnterMap() {
    UserData& player = UserData::Instance();
    const auto& database = *ConfigComponent::Get<ChapterDatabase>();
    const auto& chapters = database.ChapterStories;
    const size_t next = static_cast<size_t>(player.CurrentChapterIndex) + 1;
    if (GetCurrentChapterIsFinish() && next < chapters.size() && chapters[next].Enable) {
        player.CurrentChapterIndex = static_cast<int>(next);
        Game::Message->SendUIMessage("RefreshChapterStory");
    }
    BeginChapter();
    const auto last = std::ssize(database.ChapterConfigs) - 1;
    // An index beyond the configs plays the last one's music: with 5 configs, 7 becomes 4.
    const auto chapter = static_cast<size_t>(std::clamp<ptrdiff_t>(player.CurrentChapterIndex, 0, last));
    Game::Audio->PlaySound(SoundModuleType::Music, database.ChapterConfigs[chapter].MapMusic);
    Game::HUD->Loading->DelayHide(LoadingStageType::Map, 0.1f);
}

bool SceneComponent::AreOffersOpen() {
    return AreFilmsShown() && UserData::HasInstance() &&
           UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Blood);
}

bool SceneComponent::GetCurrentChapterIsFinish() {
    const UserData& player = UserData::Instance();
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    if (player.CurrentChapterIndex < 0 || player.CurrentChapterIndex >= std::ssize(chapters)) return false;
    const MainStoryDetail* last = nullptr;
    for (const MainStory& story : chapters[player.CurrentChapterIndex].MainStories) {
        // A story without a record counts as not told. A chapter without stories leaves last null
        // and counts as finished.
        last = player.GetMainStoryDetail(story.Id);
        if (!last || !last->IsComplete) return false;
    }
    return !last || !last->NotUnlock;
}

} // namespace Dusktide
