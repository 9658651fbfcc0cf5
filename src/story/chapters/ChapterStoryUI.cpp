/*
 * Shows the tasks of the current chapter as a list that folds, and strikes through what is done.
 * Refresh runs at the start and on each message about the language or the story; it matches the
 * rows to the player's data, sorts them, and leaves the height to RefreshSize. Rows are kept by
 * story, so a row that exists is updated in place and can strike itself out, and all are thrown
 * away when the chapter changes.
 */
#include "story/chapters/ChapterStoryUI.h"

#include "engine/app/Screen.h"
#include "engine/core/Format.h"
#include "engine/scene/Tween.h"
#include "levels/SceneComponent.h"
#include "playerdata/UserData.h"
#include "tables/ConfigComponent.h"
#include "tables/Words.h"
#include "tables/levels/ChapterDatabase.h"

#include <algorithm>
#include <ranges>

namespace Dusktide {

// The list is measured at this width and the strokes are computed from it, so both have to use the
// same number.
constexpr float RowWidth = 470;

namespace {

// How far the letters of each line reach, from the first line to the last.
std::vector<float> LineLengths(const Text& text) {
    const Float2 box = text.PreferredSize(RowWidth);
    const TextLayout layout = LayoutText(text.Content, text, {RowWidth, box.Y}, Screen::PixelsPerUnit());
    std::vector<float> lengths(static_cast<size_t>(layout.Lines));
    for (const TextLayout::Quad& letter : layout.Quads) {
        const float below = 1 - letter.Place.Center().Y / box.Y; // as part of the text's height
        const int line = std::clamp(static_cast<int>(below * static_cast<float>(layout.Lines)), 0, layout.Lines - 1);
        float& length = lengths[static_cast<size_t>(line)];
        length = std::max(length, letter.Place.Max().X);
    }
    return lengths;
}

} // namespace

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
    // Done before the range is checked, so a chapter without stories still clears the rows of the
    // last one.
    if (std::exchange(m_LastChapterIndex, chapter) != chapter) {
        MainStoryRoot->DestroyChildren();
        MainStoryItems.clear();
    }
    if (chapter < 0 || chapter >= std::ssize(chapters.ChapterStories)) return;
    const auto index = static_cast<size_t>(chapter);
    ChapterIndex->Content = Format("Chapter {0}", chapter + 1);
    ChapterName->Content = chapters.ChapterConfigs.at(index).Name;

    const bool isFinished = SceneComponent::GetCurrentChapterIsFinish();
    bool isFollowed = isFinished;              // what is done leaves the list when the next task comes
    std::vector<std::pair<int, Object*>> rows; // what is open comes first, and main lines before others
    // Walked from the last story to the first, so that each row knows whether an unlocked one
    // comes after it. With A and B done and C open, only C shows; while C is still locked, B
    // stays, struck through, and A is hidden. In a finished chapter all that is done is hidden.
    for (const MainStory& story : chapters.ChapterStories[index].MainStories | std::views::reverse) {
        const MainStoryDetail* detail = player.GetMainStoryDetail(story.Id);
        if (!detail || detail->NotUnlock) continue;
        // A story seen for the first time gets an empty entry here, which the else branch fills
        // through this reference.
        auto& row = MainStoryItems[story.Id];
        if (row) {
            row->UpdateData(*detail);
        } else {
            Object& added = MainStoryItem->Clone(*MainStoryRoot);
            added.SetActive(true);
            row = added.Get<UIObject<MainStoryDetail>>();
            row->Init(*detail);
        }
        row->Owner().SetActive(!detail->IsComplete || !isFollowed);
        isFollowed = true;
        // The key puts open main lines at 0, other open ones at 1, finished main lines at 2 and
        // other finished ones at 3.
        rows.emplace_back(2 * detail->IsComplete + !story.IsMainStory, &row->Owner());
    }
    // Back into the order of the table, which the stable sort then keeps among rows of equal rank.
    std::ranges::reverse(rows);
    std::ranges::stable_sort(rows, {}, &std::pair<int, Object*>::first);
    for (int i = 0; i < std::ssize(rows); ++i) rows[static_cast<size_t>(i)].second->SetSiblingIndex(i);
    const bool isLast = chapter + 1 == std::ssize(chapters.ChapterStories);
    ShowNext(!isFinished ? "" : isLast ? "[ChapterStoryUI.After]" : "[ChapterStoryUI.Next]");
    RefreshSize();
}

// The next chapter begins on the map, and the game may have been closed since somebody said so.
void ChapterStoryUI::ShowNext(const std::string& key) {
    const bool isShown = !key.empty();
    // Made from the same template as the rows but kept out of MainStoryItems, so the sorting
    // leaves it alone. It is cloned only when first needed, and takes the first place after the
    // rows have theirs.
    if (!m_Next && isShown) m_Next = &MainStoryItem->Clone(*MainStoryRoot);
    if (!m_Next) return;
    if (isShown) m_Next->Find<Text>("Content")->Content = Words(key);
    m_Next->SetActive(isShown);
    m_Next->SetSiblingIndex(0);
}

void ChapterStoryUI::RefreshSize() {
    constexpr float folded = 350, most = 1000;
    const float content = MainStoryRoot->Get<LayoutGroup>()->ContentSize(RowWidth).Y;
    More->Owner().Find("Arrow")->LocalScale = {1, IsStoryUIOpen ? -1.0f : 1.0f, 1};
    More->Owner().SetActive(content > folded);
    // A quick second press would otherwise leave two tweens pulling at the same size. Content 600
    // high is shown at 350 folded and 600 open; at 1400 it stops at 1000 and the rest must be
    // scrolled to.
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
    // Comes after the main colour, which would set the opacity back to 1.
    Content->Color.W = 0.6f;
    CompleteLine->SetActive(true);
    // A finished row may be refreshed again, after a change of language for instance, and the new
    // text can break into other lines. So the strokes are drawn anew from the text just set.
    CompleteLine->DestroyChildren();
    const std::vector<float> lengths = LineLengths(*Content);
    const auto lines = static_cast<float>(lengths.size());
    for (size_t i = 0; i < lengths.size(); ++i) {
        Object& stroke = Stroke->Clone(*CompleteLine);
        stroke.SetActive(true);
        RectTransform& place = *stroke.Rectangle;
        place.AnchorMax.X = std::min(lengths[i] / RowWidth, 1.0f); // as long as the words
        // The middle of each line as a part of the height, from the top: two lines get their
        // strokes at 0.75 and 0.25.
        place.AnchorMin.Y = place.AnchorMax.Y = 1 - (static_cast<float>(i) + 0.5f) / lines;
    }
    KillTweens(CompleteLine.Get(), true);
    PunchScale(*CompleteLine, {0.1f, 0.1f, 0.1f}, 0.4f, 10, 1);
}

} // namespace Dusktide
