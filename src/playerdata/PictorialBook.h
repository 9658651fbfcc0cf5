#pragma once

#include "playerdata/Memorial.h"

namespace Dusktide {

enum class PictorialBookType { Weapon, Unit, Level };
ENUM_NAMES(PictorialBookType, Weapon, Unit, Level)

enum class PictorialBookItemStatus { NotComplete, Complete, Claim };
ENUM_NAMES(PictorialBookItemStatus, NotComplete, Complete, Claim)

// An entry of the collection book. Its picture and words stand in the table of its kind.
struct PictorialBookBasicItem : IMemorial {
    int Id = 0; // of the weapon, unit or level
    PictorialBookItemStatus Status = PictorialBookItemStatus::NotComplete;
    bool IsNew = false;

protected:
    PictorialBookBasicItem() = default; // only its kinds exist
};
REFLECT_DERIVED(PictorialBookBasicItem, IMemorial, Id, Status, IsNew)

struct WeaponPictorialBookItem final : PictorialBookBasicItem {};
struct UnitPictorialBookItem final : PictorialBookBasicItem {};
struct LevelPictorialBookItem final : PictorialBookBasicItem {};
REFLECT_DERIVED(WeaponPictorialBookItem, PictorialBookBasicItem)
REFLECT_DERIVED(UnitPictorialBookItem, PictorialBookBasicItem)
REFLECT_DERIVED(LevelPictorialBookItem, PictorialBookBasicItem)

// Entries that belong together and pay when all are there.
struct PictorialBookBaseCollection : IMemorial {
    std::string Id;
    PictorialBookItemStatus Status = PictorialBookItemStatus::NotComplete;
    bool IsNew = false;
    std::vector<std::string> SubItem; // ids of its entries

protected:
    PictorialBookBaseCollection() = default; // only its kinds exist
};
REFLECT_DERIVED(PictorialBookBaseCollection, IMemorial, Id, Status, IsNew, SubItem)

struct WeaponPictorialBookCollection final : PictorialBookBaseCollection {};
struct UnitPictorialBookCollection final : PictorialBookBaseCollection {};
struct LevelPictorialBookCollection final : PictorialBookBaseCollection {};
REFLECT_DERIVED(WeaponPictorialBookCollection, PictorialBookBaseCollection)
REFLECT_DERIVED(UnitPictorialBookCollection, PictorialBookBaseCollection)
REFLECT_DERIVED(LevelPictorialBookCollection, PictorialBookBaseCollection)

} // namespace Dusktide
