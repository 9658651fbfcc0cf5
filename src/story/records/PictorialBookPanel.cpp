/*
 * Shows the collection book, one type of entry per tab. Switching a tab on runs UpdateData, which
 * builds the pages that are far enough along, then gathers the remaining complete entries in a
 * last group. RefreshNavTip counts over all types, for the marks on the tabs and the total
 * progress; it runs after each rebuild and whenever a page reports a claim.
 */
#include "story/records/PictorialBookPanel.h"

#include "engine/ui/LayoutGroup.h"
#include "framework/audio/AudioComponent.h"
#include "playerdata/UserData.h"
#include "story/records/MemorialDayPanel.h"
#include "story/records/PictorialBookItem.h"
#include "story/records/PictorialBookPage.h"
#include "tables/Game.h"

#include <set>

namespace Dusktide {

using KorvaneFramework::Runtime::AudioEnum;
namespace {

Achievement& Book() { return UserData::Instance().UserWorld.Achievement; }

} // namespace

void PictorialBookPanel::OnCreate() {
    for (const Ref<Toggle>& tab : Tabs)
        tab->Changed.Add(this, [this](bool isOn) {
            // Changed also tells of a tab going off; only the one switched on should rebuild the
            // list.
            if (!isOn) return;
            UpdateData();
            Game::Audio->PlayUISound(AudioEnum::UISound_PaperBtn);
        });
}

PictorialBookType PictorialBookPanel::CurrentType() const {
    const auto on = std::ranges::find_if(Tabs, [](const Ref<Toggle>& tab) { return tab->IsOn; });
    // The position of the tab is used as the type's value, so Tabs has to follow the order of the
    // enum. One tab must be on, or the result lies one past the last tab.
    return static_cast<PictorialBookType>(on - Tabs.begin());
}

void PictorialBookPanel::UpdateData() {
    const PictorialBookType type = CurrentType();
    Object& content = ScrollRect->Content()->Owner();
    content.DestroyChildren();
    std::set<int> onPages;
    for (const auto& page : Book().ListOf(type)) {
        // A page with 3 of 8 entries (0.375) is left out, one with 4 of 8 (0.5) is shown. The
        // entries of a page left out don't get into onPages, so the complete ones among them can
        // still appear in the last group.
        if (!page->IsComplete() && Book().ProgressOf(*page).Ratio() < 0.5f) continue;
        Object& row = Page->Clone(content);
        row.SetActive(true);
        row.Get<PictorialBookPage>()->Init(page);
        row.Get<PictorialBookPage>()->OnClick.Add(this, [this] { RefreshNavTip(); });
        auto members = Book().MembersOf(*page);
        // Complete entries move to the front; within both halves the order stays as it was.
        std::ranges::stable_partition(members, &PictorialBookBasicItem::IsComplete);
        for (const auto& entry : members) {
            AddItem(*row.Find("Members"), entry);
            onPages.insert(entry->Id);
        }
    }

    Object& singles = Singles->Clone(content);
    for (const auto& [id, entry] : Book().EntriesOf(type))
        if (entry->IsComplete() && !onPages.contains(id)) AddItem(*singles.Find("Members"), entry);
    singles.SetActive(!singles.Find("Members")->Children().empty());
    Nothing->SetActive(onPages.empty() && !singles.IsActive());
    ScrollRect->SetNormalizedPosition({0, 1});
    // Comes after the items are built, since PictorialBookItem::Init clears their IsNew flags and
    // the counts should be taken after that.
    RefreshNavTip();
}

void PictorialBookPanel::AddItem(Object& place, const std::shared_ptr<PictorialBookBasicItem>& entry) const {
    const bool isPlace = entry->GetType() == PictorialBookType::Level;
    if (isPlace) {
        auto& grid = *place.Get<LayoutGroup>();
        grid.Columns = 2;
        grid.CellSize = PlaceItem->Rectangle->Size();
    }
    Object& item = (isPlace ? PlaceItem : Item)->Clone(place);
    item.SetActive(true);
    item.Get<PictorialBookItem>()->Init(entry);
}

void PictorialBookPanel::RefreshNavTip() {
    Achievement::Counts all;
    for (const PictorialBookType type : EnumValues<PictorialBookType>()) {
        const Achievement::Counts counts = Book().CountsOf(type);
        Tabs.at(static_cast<size_t>(type))->Owner().Find("HasNew")->SetActive(counts.News > 0);
        all.Add(counts);
    }
    Progress->Content = ProgressText(all);
}

} // namespace Dusktide
