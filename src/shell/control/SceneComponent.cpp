/*
 * Moves the player on to the next chapter when they enter the map with the current one finished.
 * OnEnterMap asks GetCurrentChapterIsFinish, advances the index in UserData, runs the finished
 * chapter's events and hides the loading screen in either case.
 */
#include "shell/control/SceneComponent.h"

#include "engine/core/Format.h"
#include "framework/utility/Coroutine.h"
#include "playerdata/UserData.h"
#include "shell/config/ChapterDatabase.h"
#include "shell/config/ConfigComponent.h"
#include "shell/control/CenterControlComponent.h"
#include "shell/control/Game.h"
#include "shell/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void SceneComponent::OnEnterMap() {
    UserData& player = UserData::Instance();
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    const size_t next = static_cast<size_t>(player.CurrentChapterIndex) + 1;
    // The check also guards the index: it is false for a chapter out of range, so next - 1 below
    // is valid. A following chapter that is missing or not enabled keeps the player where they
    // are.
    if (GetCurrentChapterIsFinish() && next < chapters.size() && chapters[next].Enable) {
        // The events are those of the chapter just finished. From index 0, next is 1: chapters[0]
        // supplies the events, the index becomes 1 and the key is "CompleteChapter1".
        const EventList& events = chapters[next - 1].OnMainStoriesComplete;
        player.CurrentChapterIndex = static_cast<int>(next);
        player.AnalyzeData.EventKey(Format("CompleteChapter{0}", next), true);
        // Saving is handed over as the callback of the events, so that it can include what they
        // change.
        Utility::Coroutine::Run("LevelEvent", Event::RunEvent(events, [] { CenterControlComponent::SaveGame(); }));
    }
    KorvaneGame::Game::HUD->Loading->DelayHide(LoadingStageType::Map, 0.1f);
    ShowBattleSceneAdList.clear();
}

bool SceneComponent::GetCurrentChapterIsFinish() {
    const UserData& player = UserData::Instance();
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    if (player.CurrentChapterIndex < 0 || player.CurrentChapterIndex >= std::ssize(chapters)) return false;
    const MainStoryDetail* last = nullptr;
    for (const MainStory& story : chapters[player.CurrentChapterIndex].MainStories) {
        last = player.GetMainStoryDetail(story.Id);
        if (!last || !last->IsComplete) return false;
    }
    // All stories are complete here, yet the last one can still hold the chapter back through
    // NotUnlock. A chapter without stories counts as finished.
    return !last || !last->NotUnlock;
}

} // namespace Dusktide
