#pragma once

#include "engine/core/Signal.h"
#include "playerdata/phone/AchievementBase.h"
#include "playerdata/phone/ApplicationData.h"
#include "playerdata/phone/PictorialBook.h"

#include <map>
#include <memory>

namespace Dusktide {

struct LevelDataConfig;

// All that the player has to remember: what he did, what he found, and whom he met (the collection book).
struct Achievement final : IApplicationData {
    using BookEntries = std::map<int, std::shared_ptr<PictorialBookBasicItem>>;
    using BookCollections = std::map<std::string, std::shared_ptr<PictorialBookBaseCollection>>;

    std::vector<std::shared_ptr<IMemorial>> RecentlyMemorials; // two at most, newest first, from the maps that follow
    std::map<std::string, std::shared_ptr<AchievementBase>> CollectionBaseDic, MemorialDayDic;
    BookEntries WeaponPictorialBookDic, UnitPictorialBookDic, LevelPictorialBookDic;
    BookCollections WeaponPictorialBookCollections, UnitPictorialBookCollections, LevelPictorialBookCollections;

    // The player should hear of this success; not saved.
    static inline Engine::Signal<const std::shared_ptr<const IMemorial>&> OnTip;

    void GenerateData(); // after each load: what the tables have, and how far the player is with it

    struct Counts {
        int Complete = 0, Total = 0;
        int News = 0; // to be claimed or looked at

        float Ratio() const { return Progress{Complete, Total}.Ratio(); }
        void Add(const Counts& others);
    };
    Counts CountsOf(AchievementType type) const;
    Counts CountsOf(PictorialBookType type) const;
    Counts AllCounts() const;
    int NotificationCount() const override { return AllCounts().News; }
    void UpdateData() override; // some things come to the player without a word, as those from a shop

    // In the order of their table; what it has forgotten is left out.
    std::vector<std::shared_ptr<AchievementBase>> ListOf(AchievementType type) const;
    std::vector<std::shared_ptr<PictorialBookBaseCollection>> ListOf(PictorialBookType type) const;

    // The book. An entry that is there already, or unknown, isn't completed.
    BookEntries& EntriesOf(PictorialBookType type);
    BookCollections& CollectionsOf(PictorialBookType type);
    const BookEntries& EntriesOf(PictorialBookType type) const;
    const BookCollections& CollectionsOf(PictorialBookType type) const;
    bool CompletePictorialBook(PictorialBookType type, int id);
    void RememberPlace(const LevelDataConfig& level); // won at gold, or at all where there is only one try
    bool HasCompletePictorialBook(PictorialBookType type, int id) const;
    std::vector<std::shared_ptr<PictorialBookBasicItem>> MembersOf(const PictorialBookBaseCollection& page) const;
    Progress ProgressOf(const PictorialBookBaseCollection& page) const;

private:
    void GenerateAchievements(AchievementType type);
    void GenerateBook();
    void CheckOpen(const std::shared_ptr<AchievementBase>& achievement);
    void CompleteAchievement(const std::shared_ptr<AchievementBase>& achievement);
    void CheckForPictorialBookCollection(PictorialBookType type);
    void AddToRecently(const std::shared_ptr<IMemorial>& memorial);
};
REFLECT_DERIVED(Achievement, IApplicationData, RecentlyMemorials, CollectionBaseDic, MemorialDayDic,
                WeaponPictorialBookDic, UnitPictorialBookDic, LevelPictorialBookDic, WeaponPictorialBookCollections,
                UnitPictorialBookCollections, LevelPictorialBookCollections)

} // namespace Dusktide
