/*
 * Fills the collection book from the tables and keeps track of what the player has found in it.
 * GenerateBook adds the missing entries and brings the pages, which group entries by id, in line
 * with their table. A find goes through CompletePictorialBook, which marks the entry, then
 * completes the pages that are now full, and raises OnTip for each success. Entries have to be in
 * their map before that, since an unknown id is refused.
 */
#include "playerdata/UserData.h"
#include "playerdata/phone/Achievement.h"
#include "playerdata/phone/PictorialBookDatabase.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

#include <algorithm>

// The collection book.

namespace Dusktide {
namespace {

// Leaves an entry that is already there alone, so its status and date outlast a new run of
// GenerateBook. The lookup by index creates an empty pointer for a new id, which is filled right
// away.
template <class Entry> void AddEntry(Achievement::BookEntries& entries, int id) {
    std::shared_ptr<PictorialBookBasicItem>& entry = entries[id];
    if (entry) return;
    entry = std::make_shared<Entry>();
    entry->Id = id;
}

std::shared_ptr<PictorialBookBaseCollection> MakePage(PictorialBookType type) {
    switch (type) {
    case PictorialBookType::Weapon:
        return std::make_shared<WeaponPictorialBookCollection>();
    case PictorialBookType::Unit:
        return std::make_shared<UnitPictorialBookCollection>();
    case PictorialBookType::Level:
        return std::make_shared<LevelPictorialBookCollection>();
    }
    throw std::out_of_range("type");
}

} // namespace

Achievement::BookEntries& Achievement::EntriesOf(PictorialBookType type) {
    switch (type) {
    case PictorialBookType::Weapon:
        return WeaponPictorialBookDic;
    case PictorialBookType::Unit:
        return UnitPictorialBookDic;
    case PictorialBookType::Level:
        return LevelPictorialBookDic;
    }
    throw std::out_of_range("type");
}
// Casting const away is harmless here because the other overload only picks a map and changes
// nothing.
const Achievement::BookEntries& Achievement::EntriesOf(PictorialBookType type) const {
    return const_cast<Achievement*>(this)->EntriesOf(type);
}

Achievement::BookCollections& Achievement::CollectionsOf(PictorialBookType type) {
    switch (type) {
    case PictorialBookType::Weapon:
        return WeaponPictorialBookCollections;
    case PictorialBookType::Unit:
        return UnitPictorialBookCollections;
    case PictorialBookType::Level:
        return LevelPictorialBookCollections;
    }
    throw std::out_of_range("type");
}
const Achievement::BookCollections& Achievement::CollectionsOf(PictorialBookType type) const {
    return const_cast<Achievement*>(this)->CollectionsOf(type);
}

// Entries come before pages, as ProgressOf counts completed entries to judge a page.
void Achievement::GenerateBook() {
    for (const WeaponDataConfig& weapon : ConfigComponent::Get<WeaponDatabase>()->Configs)
        if (weapon.AddToPictorialBook) AddEntry<WeaponPictorialBookItem>(WeaponPictorialBookDic, weapon.Id);
    for (const UnitDataConfig& unit : ConfigComponent::Get<UnitDatabase>()->HumanUnitDataConfigs)
        if (unit.AddToPictorialBook) AddEntry<UnitPictorialBookItem>(UnitPictorialBookDic, unit.UnitId);
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels) {
            if (!level.AddToPictorialBook) continue;
            AddEntry<LevelPictorialBookItem>(LevelPictorialBookDic, level.Id);
            RememberPlace(level);
        }

    for (const PictorialBookType type : EnumValues<PictorialBookType>())
        for (const auto& config : ConfigComponent::Get<PictorialBookDatabase>()->ValuesOf(type)) {
            std::shared_ptr<PictorialBookBaseCollection>& page = CollectionsOf(type)[config.Id];
            if (!page) page = MakePage(type);
            // Id and SubItem are taken from the table each time, also for a page that existed
            // before, so a changed table reaches it.
            page->Id = config.Id;
            page->SubItem = config.SubItem;
            // A page that was complete with 4 of 4 opens again when the table gives it a fifth
            // member that the player lacks. A page that is still full keeps its status.
            if (!ProgressOf(*page).IsComplete()) page->Status = PictorialBookItemStatus::NotComplete;
        }
}

bool Achievement::CompletePictorialBook(PictorialBookType type, int id) {
    const auto found = EntriesOf(type).find(id);
    if (found == EntriesOf(type).end() || found->second->IsComplete()) return false;
    PictorialBookBasicItem& entry = *found->second;
    // Must be set before CheckForPictorialBookCollection, which counts this entry through
    // ProgressOf. It also makes a second call for the same id return false, so the tip comes once.
    entry.Status = PictorialBookItemStatus::Complete;
    entry.IsNew = true;
    entry.CompleteDateTime = DateTime::Now();
    AddToRecently(found->second);
    CheckForPictorialBookCollection(type);
    // Listeners hear of pages filled by this entry before they hear of the entry itself.
    OnTip.Raise(found->second);
    return true;
}

// Can be called again for the same level, since CompletePictorialBook refuses what is complete. A
// level won at Stage 1 counts only if it is a Story level; at Stage 0 or below the type doesn't
// matter.
void Achievement::RememberPlace(const LevelDataConfig& level) {
    const CompleteLevelDetail* won = UserData::Instance().GetCompleteLevelDetail(level.Id);
    if (won && (won->Stage <= 0 || level.LevelType == LevelType::Story))
        CompletePictorialBook(PictorialBookType::Level, level.Id);
}

bool Achievement::HasCompletePictorialBook(PictorialBookType type, int id) const {
    const auto found = EntriesOf(type).find(id);
    return found != EntriesOf(type).end() && found->second->IsComplete();
}

void Achievement::CheckForPictorialBookCollection(PictorialBookType type) {
    for (const auto& page : ListOf(type)) {
        // Pages completed earlier are skipped, so they keep their date and raise no second tip.
        if (page->IsComplete() || !ProgressOf(*page).IsComplete()) continue;
        page->Status = PictorialBookItemStatus::Complete;
        page->CompleteDateTime = DateTime::Now();
        AddToRecently(page);
        OnTip.Raise(page);
    }
}

// SubItem holds ids as text, hence the conversion. The result follows the order of the ids in the
// map, not that of SubItem, and has an entry once even if the page lists it twice.
std::vector<std::shared_ptr<PictorialBookBasicItem>>
Achievement::MembersOf(const PictorialBookBaseCollection& page) const {
    std::vector<std::shared_ptr<PictorialBookBasicItem>> members;
    for (const auto& [id, entry] : EntriesOf(page.GetType()))
        if (std::ranges::count(page.SubItem, std::to_string(id))) members.push_back(entry);
    return members;
}

Progress Achievement::ProgressOf(const PictorialBookBaseCollection& page) const {
    const auto members = MembersOf(page);
    const auto known = std::ranges::count_if(members, [](const auto& entry) { return entry->IsComplete(); });
    // The total is the length of SubItem, not the number of members found. With SubItem 1, 2, 9
    // and no entry for 9, a page stands at 2 of 3 at best.
    return {static_cast<int>(known), static_cast<int>(page.SubItem.size())};
}

std::vector<std::shared_ptr<PictorialBookBaseCollection>> Achievement::ListOf(PictorialBookType type) const {
    std::vector<std::shared_ptr<PictorialBookBaseCollection>> list;
    for (const auto& config : ConfigComponent::Get<PictorialBookDatabase>()->ValuesOf(type))
        if (const auto found = CollectionsOf(type).find(config.Id); found != CollectionsOf(type).end())
            list.push_back(found->second);
    return list;
}

Achievement::Counts Achievement::CountsOf(PictorialBookType type) const {
    Counts counts;
    // The truth values count as 0 or 1, so an entry that is complete and still news adds 1, 1, 1
    // and an unknown one 0, 1, 0. Entries are counted from the map, pages only if their table
    // still has them.
    for (const auto& [id, entry] : EntriesOf(type)) counts.Add({entry->IsComplete(), 1, entry->IsNews()});
    for (const auto& page : ListOf(type)) counts.Add({page->IsComplete(), 1, page->IsNews()});
    return counts;
}

} // namespace Dusktide
