/*
 * Looks up the words and pictures of collection entries and pages in the config tables, anew at
 * each call and from nothing but the stored id. A getter finds its row and passes it to TextOf
 * with the column it wants, so an id that the table no longer has ends as an empty text. GetPlace
 * walks the chapters instead, and a page searches the list that fits its GetType().
 */
#include "playerdata/phone/PictorialBook.h"

#include "playerdata/phone/PictorialBookDatabase.h"
#include "tables/ConfigComponent.h"
#include "tables/levels/ChapterDatabase.h"
#include "tables/units/UnitDatabase.h"
#include "tables/units/WeaponDatabase.h"

#include <algorithm>

namespace Dusktide {
namespace {

const WeaponDataConfig* WeaponOf(int id) { return ConfigComponent::Get<WeaponDatabase>()->FindWeapon(id); }
const UnitDataConfig* PersonOf(int id) { return ConfigComponent::Get<UnitDatabase>()->FindUnit(id); }
const LevelDataConfig* PlaceOf(int id) { return ConfigComponent::Get<ChapterDatabase>()->FindLevelDataConfig(id); }

template <class Config> std::string TextOf(const Config* config, std::string Config::*text) {
    return config ? config->*text : "";
}

} // namespace

std::string PictorialBookBasicItem::GetPlace() const {
    const auto isRaid = [](const LevelDataConfig& level) { return level.LevelType == LevelType::TimeLimit; };
    // Pairs compare the raid flag first, and false sorts before true: a normal level of Order 90
    // is (false, 90) and beats a raid of Order 3, which is (true, 3). Order decides only between
    // two of the same sort.
    const auto rank = [&](const LevelDataConfig& level) { return std::pair(isRaid(level), level.Order); };
    const LevelDataConfig* first = nullptr;
    for (const ChapterConfig& chapter : ConfigComponent::Get<ChapterDatabase>()->ChapterConfigs)
        for (const LevelDataConfig& level : chapter.Levels) {
            if (level.LevelType == LevelType::Story) continue; // played once
            const bool isThere = std::ranges::any_of(level.EnemyInfoConfigs, [this](const EnemyInfoConfig& enemy) {
                // Level entries override GetPlace, so whatever isn't a weapon here is a unit.
                return (GetType() == PictorialBookType::Weapon ? enemy.WeaponId : enemy.UnitId) == Id;
            });
            // The comparison is strict, so of two equal ranks the one that stands earlier in the
            // table stays.
            if (isThere && (!first || rank(level) < rank(*first))) first = &level;
        }
    return TextOf(first, &LevelDataConfig::Name);
}

std::string WeaponPictorialBookItem::GetIcon() const { return TextOf(WeaponOf(Id), &WeaponDataConfig::Sprite); }
std::string WeaponPictorialBookItem::GetName() const { return TextOf(WeaponOf(Id), &WeaponDataConfig::Name); }
std::string WeaponPictorialBookItem::GetDesc() const { return TextOf(WeaponOf(Id), &WeaponDataConfig::Desc); }

std::string UnitPictorialBookItem::GetIcon() const { return TextOf(PersonOf(Id), &UnitDataConfig::Sprite); }
std::string UnitPictorialBookItem::GetName() const { return TextOf(PersonOf(Id), &UnitDataConfig::Name); }
std::string UnitPictorialBookItem::GetDesc() const { return TextOf(PersonOf(Id), &UnitDataConfig::Desc); }

std::string LevelPictorialBookItem::GetIcon() const { return TextOf(PlaceOf(Id), &LevelDataConfig::Thumbnail); }
std::string LevelPictorialBookItem::GetName() const { return TextOf(PlaceOf(Id), &LevelDataConfig::Name); }
std::string LevelPictorialBookItem::GetDesc() const { return TextOf(PlaceOf(Id), &LevelDataConfig::PictorialBookDesc); }

const PictorialBookCollectionConfigBase* PictorialBookBaseCollection::Config() const {
    const auto& rows = ConfigComponent::Get<PictorialBookDatabase>()->ValuesOf(GetType());
    const auto found = std::ranges::find(rows, Id, &PictorialBookCollectionConfigBase::Id);
    // Points into the table's own rows; valid only as long as that list isn't changed.
    return found == rows.end() ? nullptr : &*found;
}

std::string PictorialBookBaseCollection::GetIcon() const {
    return TextOf(Config(), &PictorialBookCollectionConfigBase::Icon);
}
std::string PictorialBookBaseCollection::GetName() const {
    return TextOf(Config(), &PictorialBookCollectionConfigBase::Name);
}

} // namespace Dusktide
