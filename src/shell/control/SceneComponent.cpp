#include "shell/control/SceneComponent.h"

#include "playerdata/UserData.h"
#include "shell/config/ChapterDatabase.h"
#include "shell/config/ConfigComponent.h"

namespace Dusktide {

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
