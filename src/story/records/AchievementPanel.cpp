/*
 * Shows how much of the player's records is complete, as a total and for each of three groups,
 * together with cards of recent ones, and opens the list of a group. Init ties each button to its
 * list; the way back runs through Show, so the numbers are read again after a list has been looked
 * at.
 */
#include "story/records/AchievementPanel.h"

#include "engine/core/Format.h"
#include "framework/audio/AudioComponent.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;

constexpr const char* OutOfKey = "[AchievementPanel.d5c1b23d776491286b089629a4159d7a]";

void AchievementPanel::Init() {
    ApplicationPanel::Init();
    // Generic, so the lists needn't share a type: UpdateData, Owner and Return are what it asks of
    // them.
    const auto bind = [this](Button& open, auto& list) {
        open.Clicked.Add(this, [&list] {
            list.UpdateData();
            list.Owner().SetActive(true);
            Game::Audio->PlayUISound(AudioEnum::UISound_TapPhone);
        });
        list.Return->Clicked.Add(this, [this, &list] {
            list.Owner().SetActive(false);
            Show();
            Game::Audio->PlayUISound(AudioEnum::UISound_OpenTrend);
        });
    };
    bind(*MemorialDayButton, *MemorialDayPanel);
    bind(*CollectionButton, *CollectionPanel);
    bind(*PictorialBookButton, *PictorialBookPanel);
}

void AchievementPanel::Show() {
    const Achievement& records = Data();
    const Achievement::Counts all = records.AllCounts();
    ShowCounts(*MemorialDayButton, records.CountsOf(AchievementType::MemorialDay));
    ShowCounts(*CollectionButton, records.CountsOf(AchievementType::Collection));
    Achievement::Counts book;
    // The book is spread over several types, whose counts are gathered first so that its button
    // can show a single pair of numbers.
    for (const PictorialBookType type : EnumValues<PictorialBookType>()) book.Add(records.CountsOf(type));
    ShowCounts(*PictorialBookButton, book);
    TotalFill->FillAmount = all.Ratio();
    TotalProgress->Content = Format(Words(OutOfKey), all.Complete, all.Total);

    const auto& recent = records.RecentlyMemorials;
    NothingYet->SetActive(recent.empty());
    for (size_t i = 0; i < AchievementRecentlyItems.size(); ++i) {
        Object& card = *AchievementRecentlyItems[i];
        card.SetActive(i < recent.size());
        // Also keeps recent[i] within its bounds. With five cards and two records, cards 0 and 1
        // are filled and the others hidden; records beyond the last card aren't shown.
        if (i >= recent.size()) continue;
        card.Find<Image>("Icon")->Sprite = SpriteAtlas::Find(recent[i]->GetIcon());
        card.Find<Text>("Title")->Content = recent[i]->GetName();
        card.Find<Text>("CompleteDateTime")->Content = recent[i]->CompleteDateTime.ToString("yyyy.MM.dd");
    }
}

void AchievementPanel::ShowCounts(Button& button, const Achievement::Counts& counts) {
    button.Owner().Find<Text>("Count")->Content = Format("{0} / {1}", counts.Complete, counts.Total);
    button.Owner().Find("HasNew")->SetActive(counts.News > 0);
}

} // namespace Dusktide
