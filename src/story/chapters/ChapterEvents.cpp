/*
 * Carries out the events that move the main story on. Two of them change the state of a line in
 * the player's data and then tell the list on the main screen to refresh; the other two put
 * something on the screen.
 */
#include "story/chapters/ChapterEvents.h"

#include "framework/core/MessageComponent.h"
#include "framework/debug/Log.h"
#include "playerdata/UserData.h"
#include "story/chapters/ChapterNoticeDialog.h"
#include "story/chapters/ChapterTitle.h"
#include "tables/ConfigComponent.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/StoryLock.h"
#include "ui/hud/HUDComponent.h"

namespace Dusktide {

namespace {

bool IsKnown(const std::string& story) { return ConfigComponent::Get<ChapterDatabase>()->FindMainStory(story); }

void RefreshList() {
    if (Game::Message) Game::Message->SendUIMessage("RefreshChapterStory");
}

} // namespace

Routine UnlockMainStory::Invoke() const {
    if (!IsKnown(MainStoryId)) co_return;
    UserData::Instance().UnlockMainStory(MainStoryId);
    RefreshList();
}

Routine CompleteMainStory::Invoke() const {
    if (!IsKnown(MainStoryId)) co_return;
    UserData::Instance().CompleteMainStory(MainStoryId);
    RefreshList();
}

Routine NewChapter::Invoke() const {
    const auto& chapters = ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs;
    // Index counts from 0. A wrong one is logged and the event simply ends, so the story it
    // belongs to can go on.
    if (Index < 0 || Index >= std::ssize(chapters)) {
        KorvaneFramework::Log::Error("There is no chapter {0} to announce.", Index);
        co_return;
    }
    // Lives as long as the coroutine, so the lock holds until the title has closed.
    const StoryLock lock;
    const ChapterConfig& chapter = chapters[static_cast<size_t>(Index)];
    const auto show = [index = Index, &chapter](ChapterTitle& title) { title.Show(index, chapter.Name); };
    const DialogHandle title = Dialog::OpenDialog<ChapterTitle>(*Game::HUD->StoryRoot, {}, show);
    co_await Closed(title);
}

Routine ShowChapterNoticeDialog::Invoke() const {
    // Not waited for: the event is over while the dialog still stands open.
    Dialog::OpenDialog<ChapterNoticeDialog>();
    co_return;
}

} // namespace Dusktide
