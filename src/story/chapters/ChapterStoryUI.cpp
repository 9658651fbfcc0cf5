#include "story/chapters/ChapterStoryUI.h"

#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>

namespace Dusktide {

constexpr float RowWidth = 470;

void ChapterStoryUI::OnStart() {
    More->Clicked.Add(this, [this] {
        IsStoryUIOpen = !IsStoryUIOpen;
        RefreshSize();
    });
    for (const char* change : {"ChangeLanguage", "RefreshChapterStory"})
        RegisterUIMessageReceiver(change, [this] { Refresh(); });
    Refresh();
}

void ChapterStoryUI::Refresh() {
    const UserData& player = UserData::Instance();
    const ChapterDatabase& chapters = *ConfigComponent::Get<ChapterDatabase>();
    const int chapter = player.CurrentChapterIndex;
    if (std::exchange(m_LastChapterIndex, chapter) != chapter) {
        MainStoryRoot->DestroyChildren();
        MainStoryItems.clear();
    }
    if (chapter < 0 || chapter >= std::ssize(chapters.ChapterStories)) return;
    const auto index = static_cast<size_t>(chapter);
    ChapterIndex->Content = Format("Chapter {0}", chapter + 1);
    ChapterName->Content = chapters.ChapterConfigs.at(index).Name;

    std::vector<std::pair<int, Object*>> rows; // what is open comes first, and main lines before others
    for (const MainStory& story : chapters.ChapterStories[index].MainStories) {
        const MainStoryDetail* detail = player.GetMainStoryDetail(story.Id);
        if (!detail || detail->NotUnlock) continue;
        auto& row = MainStoryItems[story.Id];
        if (row) {
            row->UpdateData(*detail);
        } else {
            Object& added = MainStoryItem->Clone(*MainStoryRoot);
            added.SetActive(true);
            row = added.Get<UIObject<MainStoryDetail>>();
            row->Init(*detail);
        }
        rows.emplace_back(2 * detail->IsComplete + !story.IsMainStory, &row->Owner());
    }
    std::ranges::stable_sort(rows, {}, &std::pair<int, Object*>::first);
    for (int i = 0; i < std::ssize(rows); ++i) rows[static_cast<size_t>(i)].second->SetSiblingIndex(i);
    RefreshSize();
}

void ChapterStoryUI::RefreshSize() {
    constexpr float folded = 350, most = 1000;
    const float content = MainStoryRoot->Get<LayoutGroup>()->ContentSize(RowWidth).Y;
    More->Owner().Find("Arrow")->LocalScale = {1, IsStoryUIOpen ? -1.0f : 1.0f, 1};
    More->Owner().SetActive(content > folded);
    KillTweens(ScrollViewLayoutElement.Get());
    TweenField(*ScrollViewLayoutElement, &LayoutElement::PreferredSize,
               {RowWidth, std::min(content, IsStoryUIOpen ? most : folded)}, 0.2f);
}

void MainStoryItem::Init(const MainStoryDetail& value, const std::any& userData) {
    UIObject::Init(value, userData);
    Refresh();
}

void MainStoryItem::UpdateData(const MainStoryDetail& value, const std::any& userData) {
    UIObject::UpdateData(value, userData);
    Refresh();
}

void MainStoryItem::Refresh() {
    constexpr Color main{0.937f, 0.773f, 0.502f, 1};
    const MainStory* story = ConfigComponent::Get<ChapterDatabase>()->FindMainStory(Value.StoryId);
    if (!story) return;
    Content->Content = story->Content;
    if (story->IsMainStory) Content->Color = main;
    if (!Value.IsComplete) return;
    Content->Color.W = 0.6f;
    CompleteLine->SetActive(true);
    CompleteLine->DestroyChildren();
    const Float2 words = Content->PreferredSize(), block = Content->PreferredSize(RowWidth);
    const long lines = std::lround(block.Y / words.Y);
    const float full = std::min(block.X, RowWidth),
                space = words.Y * 0.4f; // of which each line but the last ends with one
    const float last = words.X - static_cast<float>(lines - 1) * (full + space);
    for (long i = 0; i < lines; ++i) {
        Object& stroke = Stroke->Clone(*CompleteLine);
        stroke.SetActive(true);
        RectTransform& place = *stroke.Rectangle;
        place.AnchorMax.X = std::clamp(i + 1 < lines ? full : last, 0.0f, RowWidth) / RowWidth; // as long as the words
        place.AnchorMin.Y = place.AnchorMax.Y = (static_cast<float>(i) + 0.5f) / static_cast<float>(lines);
    }
    KillTweens(CompleteLine.Get(), true);
    PunchScale(*CompleteLine, {0.1f, 0.1f, 0.1f}, 0.4f, 10, 1);
}

} // namespace Dusktide
