/*
 * Plays out what waits for the player at the base, one step after another. Welcome asks its
 * finders in a fixed order; each looks at the player's data and gives back either nothing or a
 * step to run, and once that step has ended the asking starts again from the top. Stories made of
 * several events go through NextOf, which picks the next untold one, and Tell, which runs it and
 * notes its place. What they share is the Evening: gifts still to be introduced, the places told
 * of each story, and the kinds of event already had.
 */
#include "story/ComingHome.h"

#include "framework/net/ServerComponent.h"
#include "framework/utility/Coroutine.h"
#include "home/MotherBaseController.h"
#include "home/NewBuildingDialog.h"
#include "home/offers/OfflineRewardAdDialog.h"
#include "levels/SceneComponent.h"
#include "levels/dialogs/ZombieExpFull.h"
#include "playerdata/save/PlayerSave.h"
#include "shops/ReservationRewardDialog.h"
#include "shops/WalletPanel.h"
#include "story/guides/Lessons.h"
#include "story/phone/RegisterAccountDialog.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/levels/ChapterDatabase.h"
#include "ui/StoryLock.h"
#include "ui/TipDialog.h"
#include "ui/TopTip.h"
#include "ui/announcements/AnnounceEvents.h"

namespace Dusktide {

using KorvaneFramework::Runtime::Utility::Coroutine;
namespace {

bool IsLeftAlone() { return MotherBaseController::Current() && TopTip::HasRoomForNotice(); }

Evening& Tonight() { return UserData::Instance().Evening; }

// The order of the values in EventKind matters here: a kind up to Notice is not entered in Had, so
// any number of those can follow one another, while a later kind blocks its like in NextOf and
// Lesson.
void CountAsHad(EventKind kind) {
    if (kind > EventKind::Notice) Tonight().Had.insert(kind);
}

Routine Tell(std::string story, int place, std::shared_ptr<Event> event) {
    // Who doesn't know her yet gets to know her instead, and she calls again another evening.
    const bool isIntroduction = event->Kind() == EventKind::Call && !RegisterAccountDialog::HasBeenGreeted();
    const RoutineHandle telling = Coroutine::Run(event->Invoke());
    // Noted only after the end, so a game closed in the middle of an event tells it again. An
    // introduction counts as a call had, but its place stays untold, and NextOf finds the same
    // call again later.
    co_await Ended(telling);
    CountAsHad(event->Kind());
    if (!isIntroduction) Tonight().Told[story].insert(place);
    PlayerSave::SaveGame();
}

// What comes next of a story, if it may come tonight. Deeds wait for nobody: the way on may hang on them.
std::function<Routine()> NextOf(const std::string& story, const EventList& events, const std::function<void()>& end) {
    std::set<int>& told = Tonight().Told[story];
    bool hasChanged = false;
    // NextOf is asked anew in round after round, so insert lets each deed run only the first time.
    // Of a notice, a deed and a call, the deed at place 1 runs at once, though the notice at place
    // 0 is still untold; then the notice is handed out, and after it the call.
    for (int i = 0; i < std::ssize(events); ++i)
        if (events[i] && events[i]->Kind() == EventKind::Deed && told.insert(i).second) {
            Coroutine::Run(events[i]->Invoke());
            hasChanged = true;
        }
    // An event that is not due is passed over and does not hold up those behind it. When nothing
    // due is left untold, the loop falls through and the story ends.
    for (int i = 0; i < std::ssize(events); ++i) {
        const std::shared_ptr<Event> event = events[i];
        if (told.contains(i) || !event || !event->IsDue()) continue;
        if (hasChanged) PlayerSave::SaveGame();
        // A kind already had holds back the whole story, so that no later event overtakes this
        // one.
        if (Tonight().Had.contains(event->Kind())) return {};
        return [=] { return Tell(story, i, event); };
    }
    // The caller's list has to let go of the story before its places are forgotten, or the next
    // round would begin it again from place 0. One save then covers both.
    end();
    Tonight().Told.erase(story);
    PlayerSave::SaveGame();
    PlayerSave::UploadSave();
    return {};
}

std::shared_ptr<Event> Introduction(const Evening::Gift& gift) {
    switch (gift.Type) {
    case GoalRewardType::UnlockZombie:
        return std::make_shared<UnlockZombie>(gift.Id);
    case GoalRewardType::Skill:
        return std::make_shared<UnlockSkill>(gift.Id);
    case GoalRewardType::Item:
        return std::make_shared<UnlockItem>(gift.Id);
    case GoalRewardType::ZombieExp:
        return std::make_shared<ZombieExpFull>(gift.Id);
    default:
        return nullptr; // what can be counted needs none
    }
}

// Until it is there, the player could leave, and would never see it.
Routine Introduce(Evening::Gift gift) {
    const StoryLock lock;
    if (const auto event = Introduction(gift)) {
        const RoutineHandle card = Coroutine::Run(event->Invoke());
        co_await Ended(card);
    }
    // A gift without a card leaves the list here too, otherwise Gift would hand it out for ever.
    // Equal gifts go together, so a double one is introduced once.
    std::erase(Tonight().Gifts, gift);
    PlayerSave::SaveGame();
}

Routine WaitFor(DialogHandle dialog) {
    const StoryLock lock;
    co_await Closed(dialog);
}

// The tag is set only when the news has been closed, so whoever leaves before that is shown it
// again.
Routine Read(std::string tag, DialogHandle news) {
    const RoutineHandle reading = Coroutine::Run(WaitFor(news));
    co_await Ended(reading);
    UserData::Instance().TagList.insert(tag);
    PlayerSave::SaveGame();
}

// Who has plans of his own isn't held up by it.
Routine ShowCalendar() {
    constexpr float politeness = 3;
    co_await Seconds(politeness);
    // Asked a second time, since three seconds are enough for the player to open something.
    if (IsLeftAlone() && RegisterAccountDialog::HasBeenGreeted()) AttendancePanel::ShowIfDue();
}

Routine Teach(std::shared_ptr<Dusktide::Lesson> lesson) {
    const RoutineHandle teaching = Coroutine::Run(lesson->Invoke());
    co_await Ended(teaching);
    UserData::Instance().TagList.insert(lesson->Flowchart);
    CountAsHad(lesson->Kind());
    PlayerSave::SaveGame();
}

} // namespace

Routine ComingHome::Welcome() {
    while (true) {
        co_await Until(&IsLeftAlone);
        Step next;
        // Once a step is found, the finders behind it must not even be called: Reservation,
        // HardMode and Income open their dialog while being asked, and Calendar uses up its only
        // chance.
        for (const auto find :
             {&ComingHome::Gift, &ComingHome::Building, &ComingHome::Reservation, &ComingHome::Victory,
              &ComingHome::HardMode, &ComingHome::Income, &ComingHome::Calendar, &ComingHome::Lesson})
            if (!next) next = (this->*find)();
        if (!next) continue;
        // The lambdas only call a coroutine that takes its arguments by value, so a running step
        // does not depend on next staying alive.
        const RoutineHandle step = Coroutine::Run("LevelEvent", next());
        co_await Ended(step);
    }
}

ComingHome::Step ComingHome::Gift() {
    if (Tonight().Gifts.empty()) return {};
    return [gift = Tonight().Gifts.front()] { return Introduce(gift); };
}

ComingHome::Step ComingHome::Building() {
    // A copy, because end erases from the real list while this loop is still walking.
    const auto waiting = UserData::Instance().UnannouncedBuildings;
    for (const MotherBaseBuildingType building : waiting) {
        // The announcement is place 0 and the configured events follow from place 1. Told keeps
        // these numbers, so reordering the events of a story half told would skip or repeat some.
        EventList story{std::make_shared<AnnounceBuilding>(building)};
        if (const auto* config = ConfigComponent::Get<MotherBaseBuildingDatabase>()->Find(building))
            story.insert(story.end(), config->OnConstructCompleteEvents.begin(),
                         config->OnConstructCompleteEvents.end());
        const auto end = [building] { std::erase(UserData::Instance().UnannouncedBuildings, building); };
        if (const Step next = NextOf(std::string(EnumName(building)), story, end)) return next;
    }
    return {};
}

ComingHome::Step ComingHome::Reservation() {
    const DialogHandle dialog = ReservationRewardDialog::Offer();
    if (!dialog.IsOpen) return {};
    return [dialog] { return WaitFor(dialog); };
}

ComingHome::Step ComingHome::Victory() {
    constexpr TriggerTime home = TriggerTime::OnLevelCompleteExit;
    UserData& player = UserData::Instance();
    std::vector<const LevelDataConfig*> levels;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels)
            if (!level.OnLevelCompleteExitEvents.empty() && player.GetCompleteLevelDetail(level.Id) &&
                !player.LevelEventHasTrigger(level.Id, home))
                levels.push_back(&level);
    std::ranges::stable_sort(levels, {}, &LevelDataConfig::Order);
    for (const LevelDataConfig* level : levels) {
        // Capturing by reference is enough, as NextOf calls end before it returns or not at all.
        const auto end = [&] { player.LevelEventCompleteTrigger(level->Id, home); };
        if (const Step next = NextOf("Level" + std::to_string(level->Id), level->OnLevelCompleteExitEvents, end))
            return next;
    }
    return {};
}

// The end of a chapter opens it.
ComingHome::Step ComingHome::HardMode() {
    // Chapters count from 0, so those with index 0 to 3 have a label. Each has its own tag, such
    // as HardMode2 for index 2, and is announced once.
    constexpr int labelled = 4;
    UserData& player = UserData::Instance();
    const int chapter = player.CurrentChapterIndex;
    if (chapter >= labelled || !SceneComponent::GetCurrentChapterIsFinish()) return {};
    const std::string tag = "HardMode" + std::to_string(chapter);
    if (player.TagList.contains(tag)) return {};
    const TipParaData news(TipType::Tip, EnumLabel::GetChapterUnLockHardModeLabel(chapter));
    return [tag, tip = Dialog::OpenDialog<TipDialog>(news)] { return Read(tag, tip); };
}

ComingHome::Step ComingHome::Income() {
    const DialogHandle dialog = OfflineRewardAdDialog::Offer();
    if (!dialog.IsOpen) return {};
    return [dialog] { return WaitFor(dialog); };
}

// Once each time that the game is started.
ComingHome::Step ComingHome::Calendar() {
    if (m_HasSeenCalendar || !Game::Server->HasSynchronizeWebTime()) return {};
    // Set when the step is handed out, not when the calendar is seen: if the player turns out to
    // be busy after the pause, this component does not offer it again.
    m_HasSeenCalendar = true;
    return &ShowCalendar;
}

ComingHome::Step ComingHome::Lesson() {
    if (Tonight().Had.contains(EventKind::Lesson)) return {};
    // Other kinds of event in this list are ignored. The first lesson that is due and has no tag
    // yet wins, so the order of the table is the order of teaching.
    for (const auto& event : ConfigComponent::Get<ChapterDatabase>()->OnReturnHome)
        if (const auto lesson = std::dynamic_pointer_cast<Dusktide::Lesson>(event))
            if (lesson->IsDue() && !UserData::Instance().TagList.contains(lesson->Flowchart))
                return [lesson] { return Teach(lesson); };
    return {};
}

} // namespace Dusktide
