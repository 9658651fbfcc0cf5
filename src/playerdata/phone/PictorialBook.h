#pragma once

#include "playerdata/phone/Memorial.h"
#include "tables/player/Progress.h"

#include <vector>

namespace Dusktide {

struct PictorialBookCollectionConfigBase;

enum class PictorialBookType { Weapon, Unit, Level };
ENUM_NAMES(PictorialBookType, Weapon, Unit, Level)

enum class PictorialBookItemStatus { NotComplete, Complete, Claim };
ENUM_NAMES(PictorialBookItemStatus, NotComplete, Complete, Claim)

// One entry of the collection book.
struct PictorialBookPara {
    PictorialBookType Type;
    int Id = 0;
    friend auto operator<=>(const PictorialBookPara&, const PictorialBookPara&) = default;
};

// An entry of the collection book. Its picture and words stand in the table of its kind.
struct PictorialBookBasicItem : IMemorial {
    int Id = 0; // of the weapon, unit or level
    PictorialBookItemStatus Status = PictorialBookItemStatus::NotComplete;
    bool IsNew = false; // not looked at yet

    bool IsComplete() const { return Status != PictorialBookItemStatus::NotComplete; }
    bool IsNews() const override { return IsNew; }
    virtual PictorialBookType GetType() const = 0;
    virtual std::string GetDesc() const = 0;
    // The first level that shows it and can be played again, a raid only for want of others.
    virtual std::string GetPlace() const;

protected:
    PictorialBookBasicItem() = default; // only its kinds exist
};
REFLECT_DERIVED(PictorialBookBasicItem, IMemorial, Id, Status, IsNew)

struct WeaponPictorialBookItem final : PictorialBookBasicItem {
    PictorialBookType GetType() const override { return PictorialBookType::Weapon; }
    std::string GetIcon() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
};
struct UnitPictorialBookItem final : PictorialBookBasicItem {
    PictorialBookType GetType() const override { return PictorialBookType::Unit; }
    std::string GetIcon() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
};
struct LevelPictorialBookItem final : PictorialBookBasicItem {
    PictorialBookType GetType() const override { return PictorialBookType::Level; }
    std::string GetIcon() const override;
    std::string GetName() const override;
    std::string GetDesc() const override;
    std::string GetPlace() const override { return GetName(); }
};
REFLECT_DERIVED(WeaponPictorialBookItem, PictorialBookBasicItem)
REFLECT_DERIVED(UnitPictorialBookItem, PictorialBookBasicItem)
REFLECT_DERIVED(LevelPictorialBookItem, PictorialBookBasicItem)

// Entries that belong together and pay when all are there: a page of the book.
struct PictorialBookBaseCollection : IMemorial {
    std::string Id;
    PictorialBookItemStatus Status = PictorialBookItemStatus::NotComplete;
    bool IsNew = false;
    std::vector<std::string> SubItem; // ids of its entries

    bool IsComplete() const { return Status != PictorialBookItemStatus::NotComplete; }
    bool IsNews() const override { return IsNew || Status == PictorialBookItemStatus::Complete; }
    virtual PictorialBookType GetType() const = 0;
    const PictorialBookCollectionConfigBase* Config() const; // nothing when its table has forgotten it
    std::string GetIcon() const override;
    std::string GetName() const override;

protected:
    PictorialBookBaseCollection() = default; // only its kinds exist
};
REFLECT_DERIVED(PictorialBookBaseCollection, IMemorial, Id, Status, IsNew, SubItem)

struct WeaponPictorialBookCollection final : PictorialBookBaseCollection {
    PictorialBookType GetType() const override { return PictorialBookType::Weapon; }
};
struct UnitPictorialBookCollection final : PictorialBookBaseCollection {
    PictorialBookType GetType() const override { return PictorialBookType::Unit; }
};
struct LevelPictorialBookCollection final : PictorialBookBaseCollection {
    PictorialBookType GetType() const override { return PictorialBookType::Level; }
};
REFLECT_DERIVED(WeaponPictorialBookCollection, PictorialBookBaseCollection)
REFLECT_DERIVED(UnitPictorialBookCollection, PictorialBookBaseCollection)
REFLECT_DERIVED(LevelPictorialBookCollection, PictorialBookBaseCollection)

} // namespace Dusktide
