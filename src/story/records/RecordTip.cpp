/*
 * Turns completed quests and new records into short notices that wait in the HUD's queue. TellAll
 * subscribes to both sources, and Create loads a tip and gives it two functions: one makes its
 * sentence, the other says whether it is still news. Both are called late, when the tip's turn
 * comes, so they reflect the state at that moment. RunFlowchart then slides the tip in, gives way
 * when there is no room, and disposes of it.
 */
#include "story/records/RecordTip.h"

#include "engine/assets/Assets.h"
#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/ui/TweenUi.h"
#include "framework/audio/AudioComponent.h"
#include "levels/hud/Main.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/EnumLabel.h"
#include "tables/Game.h"
#include "tables/Words.h"
#include "tables/player/QuestDatabase.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

constexpr const char* BookEntryKey = "[PictorialBookTip.d0ccf73da7fc64380f29abe1f57ccc43]";
constexpr const char* BookPageKey = "[PictorialBookCollectionTip.e38acffaaa7875bd3cb53b299f8d1d96]";
constexpr const char* CollectionKey = "[AchievementTip.d5079f4fc8ec3f7635b534503cec3821]";
constexpr const char* AchievementKey = "[AchievementTip.9dce3270bb92556233f60982c74ca467]";
constexpr const char* QuestDoneKey = "[DailyQuestTip.a843b08cdc78ed752f832077147bb117]";

constexpr float ReadingTime = 3.5f;

std::string Sentence(const char* key, const std::string& name) { return Format(Words(key), name); }

std::string Sentence(const IMemorial& memorial) {
    const auto ofBook = [&](const char* key, PictorialBookType type) {
        return Format(Words(key), EnumLabel::GetPictorialBookTypeLabel(type), memorial.GetName());
    };
    if (const auto* entry = dynamic_cast<const PictorialBookBasicItem*>(&memorial))
        return ofBook(BookEntryKey, entry->GetType());
    if (const auto* page = dynamic_cast<const PictorialBookBaseCollection*>(&memorial))
        return ofBook(BookPageKey, page->GetType());
    // Whatever is neither an entry nor a page ends here. If this cast fails too, the plain
    // achievement sentence is used.
    const auto* achievement = dynamic_cast<const AchievementBase*>(&memorial);
    return Sentence(achievement && achievement->Type == AchievementType::Collection ? CollectionKey : AchievementKey,
                    memorial.GetName());
}

} // namespace

void RecordTip::TellAll(const Tracked* owner) {
    DailyQuest::Completed.Add(owner, [](const std::shared_ptr<const QuestBase>& quest) {
        const QuestDatabase& table = *ConfigComponent::Get<QuestDatabase>();
        if (!table.FindQuestConfigBase(*quest)) return;
        // Held weakly, so a waiting tip doesn't keep a quest alive that has been dropped; isNews
        // then returns false and the tip isn't shown.
        const std::weak_ptr today = quest;
        const auto sentence = [today] {
            // The lock isn't tested here because RunFlowchart asks isNews right before it calls
            // Show, and that is false once the quest is gone.
            const auto* config = ConfigComponent::Get<QuestDatabase>()->FindQuestConfigBase(*today.lock());
            return Sentence(QuestDoneKey, config->Title);
        };
        const auto isNews = [today] {
            const auto quest = today.lock();
            return quest && quest->Status == QuestStatus::Complete;
        };
        Create(table.FindGroup(*quest)->Icon, sentence, isNews);
    });
    Achievement::OnTip.Add(owner, [](const std::shared_ptr<const IMemorial>& memorial) {
        Create(
            memorial->GetIcon(), [memorial] { return Sentence(*memorial); }, [memorial] { return memorial->IsNews(); });
    });
}

// What is known before the player is in shows on the phone.
void RecordTip::Create(std::string icon, std::function<std::string()> sentence, std::function<bool()> isNews) {
    if (!Game::MainHUD) return;
    TopTip* queue = Game::MainHUD->TopTip.Get();
    // Loading may end after Create has returned, so the lambda holds copies of the icon name and
    // both functions. If no instance comes of it, the tip is dropped.
    Assets::Instantiate("Item/RecordTip.prefab", queue->Owner()).OnComplete(queue, [=](const AssetHandle& load) {
        auto* tip = load.Instance() ? load.Instance()->Get<RecordTip>() : nullptr;
        if (!tip) return;
        tip->Icon->Sprite = SpriteAtlas::Find(icon);
        tip->m_Sentence = sentence;
        tip->m_IsNews = isNews;
        queue->AddUIObjectBase(*tip);
    });
}

void RecordTip::MoveTo(float x, float seconds) {
    RectTransform& rectangle = *Owner().Rectangle;
    TweenField(rectangle, &RectTransform::AnchoredPosition, {x, rectangle.AnchoredPosition.Y}, seconds);
}

void RecordTip::Show() {
    Content->Content = m_Sentence(); // not before: the language may have changed meanwhile
    MoveTo(-30, 0.5f);
    Game::Audio->PlayUISound(AudioEnum::UISound_AchievementTip);
}

void RecordTip::Hide() { MoveTo(500, 0.5f); }

Routine RecordTip::RunFlowchart() {
    // The tip may have waited behind others, and the player may have claimed or seen the thing
    // meanwhile.
    if (!m_IsNews()) {
        Dispose();
        co_return;
    }
    bool isSeen = false;
    Get<Button>()->Clicked.Add(this, [&isSeen] { isSeen = true; });
    Show();
    // Time spent waiting for room isn't taken off the reading time. A tip pushed aside after 1
    // second has 2.5 left, hides, and comes back for the rest; after 2 seconds only 1.5 are left,
    // less than half of 3.5, so it ends there.
    for (float left = ReadingTime; left > 0 && !isSeen; left -= Time::Delta()) {
        co_await NextFrame();
        if (TopTip::HasRoomForNotice()) continue;
        Hide();
        if (left < ReadingTime / 2) break; // it has been read; the others have waited long enough
        while (!TopTip::HasRoomForNotice()) co_await NextFrame();
        // Asked again because the wait may have been long enough for the news to be claimed.
        if (!m_IsNews()) break;
        Show();
    }
    // The click handler refers to isSeen, a local of this routine, so it has to be removed before
    // the routine ends.
    Get<Button>()->Clicked.RemoveAll();
    Hide();
    // Leaves the slide of half a second time to finish before the tip is disposed of.
    co_await Seconds(1);
    Dispose();
}

} // namespace Dusktide
