#include "levels/SceneComponent.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "levels/LevelStory.h"
#include "playerdata/PlayerSave.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

using namespace KorvaneFramework::Runtime;

void SceneComponent::OnEnterMap() {
    UserData& player = UserData::Instance();
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterStories;
    const size_t next = static_cast<size_t>(player.CurrentChapterIndex) + 1;
    if (GetCurrentChapterIsFinish() && next < chapters.size() && chapters[next].Enable) {
        const EventList& events = chapters[next - 1].OnMainStoriesComplete;
        player.CurrentChapterIndex = static_cast<int>(next);
        player.AnalyzeData.EventKey(Format("CompleteChapter{0}", next), true);
        LevelStory::Tell(events, [] { PlayerSave::SaveGame(); });
    }
    KorvaneGame::Game::Audio->PlaySound(SoundModuleType::Music, AudioEnum::Music_MotherBase);
    KorvaneGame::Game::HUD->Loading->DelayHide(LoadingStageType::Map, 0.1f);
}

bool SceneComponent::AreOffersOpen() {
    return UserData::HasInstance() && UserData::Instance().IsBuildingConstructionComplete(MotherBaseBuildingType::Blood);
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
    return !last || !last->NotUnlock;
}

} // namespace Dusktide
