/*
 * Fills the list with the achievements of one kind and writes how many of them are complete.
 * UpdateData throws away the old cells and builds new ones, so it can be called again after the
 * records change.
 */
#include "story/records/MemorialDayPanel.h"

#include "engine/core/Format.h"
#include "playerdata/UserData.h"
#include "story/records/MemorialDayCell.h"
#include "tables/Game.h"
#include "tables/Words.h"

namespace Dusktide {

constexpr const char* ProgressKey = "[MemorialDayPanel.572c4a21123cb37d2b005d5e1fb300e3]";

std::string ProgressText(const Achievement::Counts& counts) {
    return Format(Words(ProgressKey), FormatValue(counts.Ratio()).ToString("P0"), counts.Complete, counts.Total);
}

void MemorialDayPanel::UpdateData() {
    const Achievement& records = UserData::Instance().UserWorld.Achievement;
    const Achievement::Counts counts = records.CountsOf(Kind);
    Progress->Content = ProgressText(counts);

    const auto place = [](const auto& achievement) {
        // The status is the index, so the enum has to keep this order. Complete gets 0 and comes
        // first.
        constexpr int places[] = {1, 0, 2}; // not complete, complete, claimed
        return places[static_cast<size_t>(achievement->Status)];
    };
    auto list = records.ListOf(Kind);
    // A stable sort keeps achievements of equal status in the order ListOf gave them.
    std::ranges::stable_sort(list, {}, place);
    Object& content = ScrollView->Content()->Owner();
    content.DestroyChildren();
    for (const auto& achievement : list) {
        Object& cell = Cell->Clone(content);
        cell.SetActive(true);
        cell.Get<MemorialDayCell>()->Init(achievement);
    }
    ScrollView->SetNormalizedPosition({0, 1});
}

} // namespace Dusktide
